import type { HeardWord } from "./listener";

/** Who pauses for so long has ended a sentence. */
const PAUSE_SECONDS = 0.7;

export interface TranscriptWord extends HeardWord {
  readonly punctuated_word: string;
  readonly confidence: number;
}

/** Makes sentences of heard words. The last one ends with them, unless somebody is still speaking. */
export function writeDown(words: readonly HeardWord[], { isOver = true } = {}): TranscriptWord[] {
  return words.map((heard, index) => {
    const { word, start, end } = heard;
    const [before, after] = [words[index - 1], words[index + 1]];
    const isFirst = !before || start - before.end >= PAUSE_SECONDS;
    const isLast = after ? after.start - end >= PAUSE_SECONDS : isOver;
    const written = isFirst ? word.charAt(0).toUpperCase() + word.slice(1) : word;
    return { ...heard, punctuated_word: isLast ? `${written}.` : written, confidence: 0.99 };
  });
}
