import { PITCHES_HZ, SPOKEN_WORDS, sayWords, WORD_SECONDS } from "../speech/spoken-words";
import { TELEPHONE_RATE } from "./telephone-sound";

/** Too low for the tone of any word. */
const MURMUR_HZ = (PITCHES_HZ[0] ?? 0) / 2;
const SYLLABLES_A_SECOND = 10;
const LOUDNESS = 0.1;

/** Says words one after the other, a short piece at a time. */
export class Speaker {
  #words: readonly string[] = [];
  #sound: Float32Array = new Float32Array();
  #onWord = (_: string | undefined) => {};

  /** Tells of each word as it begins, and of nothing when all was said. */
  say(text: string, onWord: (word: string | undefined) => void): void {
    this.#words = text.split(/\s+/).filter((word) => word !== "");
    this.#sound = new Float32Array();
    this.#onWord = onWord;
  }

  hush(): void {
    this.say("", () => {});
  }

  /** What is heard next; silence while there is nothing to say. */
  next(length: number): Float32Array {
    if (this.#sound.length === 0) {
      const [word, ...rest] = this.#words;
      const tell = this.#onWord;
      if (word === undefined) this.#onWord = () => {};
      this.#words = rest;
      tell(word);
      if (word === undefined) return new Float32Array(length);
      this.#sound = soundOf(word);
    }
    const piece = new Float32Array(length);
    piece.set(this.#sound.subarray(0, length));
    this.#sound = this.#sound.subarray(length);
    return piece;
  }
}

/** Words that have no tone are murmured, so that one hears somebody speak. */
function soundOf(written: string): Float32Array {
  const word = written.toLowerCase().replaceAll(/[^a-z]/g, "");
  if (SPOKEN_WORDS.includes(word)) return sayWords([word], TELEPHONE_RATE);
  return Float32Array.from({ length: WORD_SECONDS * TELEPHONE_RATE }, (_, index) => {
    const angle = (Math.PI * index) / TELEPHONE_RATE;
    return LOUDNESS * Math.sin(2 * MURMUR_HZ * angle) * Math.sin(SYLLABLES_A_SECOND * angle) ** 2;
  });
}
