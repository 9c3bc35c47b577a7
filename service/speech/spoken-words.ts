/** How long a word lasts, and how long people need for one. */
export const WORD_SECONDS = 0.4;

const FIRST_PITCH_HZ = 400;
const PITCH_STEP_HZ = 100;
const FADE_SECONDS = 0.01;

/** Each word is a tone of its own: the first one of 400 Hz, each further one 100 Hz higher. */
export const SPOKEN_WORDS = (
  "korvel what is it doing please add a line about the next meeting to this canvas and send " +
  "we meet on monday at noon yes no stop thanks"
).split(" ");

export const PITCHES_HZ = SPOKEN_WORDS.map((_, index) => FIRST_PITCH_HZ + index * PITCH_STEP_HZ);

/** What is understood where somebody speaks in any other way: its next words each time. */
export const OTHER_WORDS = (
  "the importer is ready for its first customers and we start with small files before we take on larger ones " +
  "next week we look at the errors together and decide what to do about them"
).split(" ");

/** The words as sound. Words that have no tone are silent. */
export function sayWords(words: readonly string[], sampleRate: number): Float32Array {
  const length = Math.round(WORD_SECONDS * sampleRate);
  const fade = FADE_SECONDS * sampleRate;
  const samples = new Float32Array(words.length * length);
  for (const [place, word] of words.entries()) {
    const pitch = PITCHES_HZ[SPOKEN_WORDS.indexOf(word)] ?? 0;
    for (let index = 0; index < length; index++) {
      const loudness = Math.min(1, index / fade, (length - index) / fade) / 2;
      samples[place * length + index] = loudness * Math.sin((2 * Math.PI * pitch * index) / sampleRate);
    }
  }
  return samples;
}
