import { OTHER_WORDS, PITCHES_HZ, SPOKEN_WORDS, WORD_SECONDS } from "./spoken-words";

export interface HeardWord {
  readonly word: string;
  /** Seconds from the first sample. */
  readonly start: number;
  readonly end: number;
}

/** Hears words in a sound that comes piece by piece. */
export interface Listener {
  /** Answers the words that ended in it. Samples lie between -1 and 1. */
  hear(samples: Float32Array): HeardWord[];
  /** For how many seconds nobody has spoken. */
  silence(): number;
  /** The words that the end of the sound ends. */
  finish(): HeardWord[];
}

/** Whole waves of every pitch fit into it, so that none is taken for another. */
const FRAME_SECONDS = 0.02;
const WORD_FRAMES = WORD_SECONDS / FRAME_SECONDS;
/** Of so many frames the most frequent sound counts: one between two tones is neither of them. */
const COMPARED_FRAMES = 5;
const SILENCE_LOUDNESS = 0.01;
/** How much of a sound is in its loudest pitch, for it to be a tone. */
const TONE_SHARE = 0.6;

/** The place of a tone's word, or what else it is. */
type Sound = number | "talk" | "silence";

export function createListener(sampleRate: number): Listener {
  const frame = new Float32Array(Math.round(sampleRate * FRAME_SECONDS));
  const waves = PITCHES_HZ.map((pitch) => 2 * Math.cos((2 * Math.PI * pitch) / sampleRate));
  const recent: Sound[] = [];
  let filled = 0;
  /** Frames that were understood. */
  let time = 0;
  let lastSoundTime = 0;
  let sound: Sound = "silence";
  /** Frames of the current sound that belong to no word yet; talk goes on after a pause. */
  let toneFrames = 0;
  let talkFrames = 0;
  let otherWords = 0;

  return {
    hear(samples) {
      const words: HeardWord[] = [];
      for (const sample of samples) {
        frame[filled++] = sample;
        if (filled < frame.length) continue;
        filled = 0;
        compare(soundOf(frame, waves), words);
      }
      return words;
    },
    silence: () => (time - lastSoundTime) * FRAME_SECONDS,
    finish() {
      const words: HeardWord[] = [];
      for (let index = 1; index < COMPARED_FRAMES; index++) compare("silence", words);
      if (talkFrames >= WORD_FRAMES / 2) sayOther(words);
      return words;
    },
  };

  function compare(next: Sound, words: HeardWord[]): void {
    recent.push(next);
    if (recent.length < COMPARED_FRAMES) return;
    understand(mostFrequent(recent), words);
    recent.shift();
  }

  function understand(next: Sound, words: HeardWord[]): void {
    if (next !== sound) {
      if (toneFrames >= WORD_FRAMES / 2) sayTone(words);
      toneFrames = 0;
      sound = next;
    }
    time++;
    if (sound !== "silence") lastSoundTime = time;
    if (sound === "talk" && ++talkFrames === WORD_FRAMES) sayOther(words);
    if (typeof sound === "number" && ++toneFrames === WORD_FRAMES) sayTone(words);
  }

  function sayTone(words: HeardWord[]): void {
    words.push(heard(SPOKEN_WORDS[sound as number], toneFrames));
    toneFrames = 0;
  }

  function sayOther(words: HeardWord[]): void {
    words.push(heard(OTHER_WORDS[otherWords++ % OTHER_WORDS.length], talkFrames));
    talkFrames = 0;
  }

  function heard(word = "", frames: number): HeardWord {
    return { word, start: (time - frames) * FRAME_SECONDS, end: time * FRAME_SECONDS };
  }
}

function soundOf(frame: Float32Array, waves: readonly number[]): Sound {
  let energy = 0;
  for (const sample of frame) energy += sample * sample;
  if (Math.sqrt(energy / frame.length) < SILENCE_LOUDNESS) return "silence";
  let loudest = 0;
  let place = 0;
  for (const [index, wave] of waves.entries()) {
    const loudness = loudnessOf(frame, wave);
    if (loudness > loudest) [loudest, place] = [loudness, index];
  }
  return (2 * loudest) / (frame.length * energy) > TONE_SHARE ? place : "talk";
}

/** How much of one pitch is in the frame, by Goertzel's method. */
export function loudnessOf(frame: Float32Array, wave: number): number {
  let last = 0;
  let before = 0;
  for (const sample of frame) {
    const next = sample + wave * last - before;
    before = last;
    last = next;
  }
  return last * last + before * before - wave * last * before;
}

function mostFrequent(sounds: readonly Sound[]): Sound {
  const middle = sounds[Math.floor(sounds.length / 2)] ?? "silence";
  const countOf = (sound: Sound) => sounds.filter((each) => each === sound).length;
  return sounds.reduce((best, sound) => (countOf(sound) > countOf(best) ? sound : best), middle);
}
