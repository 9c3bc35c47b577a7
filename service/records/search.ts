/** A search as single words without case and accents. */
export function searchWords(query: string | undefined): string[] {
  return plainText(query ?? "")
    .split(/\s+/)
    .filter(Boolean);
}

const BETWEEN_WORDS = /[^\p{L}\p{N}]+/u;

/** Whether each word begins one of the text's words. Of "kick-off" both parts do, and of "Q & A" the letters. */
export function hasWords(text: string, words: readonly string[]): boolean {
  if (words.length === 0) return true;
  const own = plainText(text).split(BETWEEN_WORDS);
  const parts = wordParts(words);
  return parts.length > 0 && parts.every((part) => own.some((each) => each.startsWith(part)));
}

/** What of searched words can begin a word of a text. */
export function wordParts(words: readonly string[]): string[] {
  return words.flatMap((word) => word.split(BETWEEN_WORDS)).filter(Boolean);
}

export function plainText(text: string): string {
  return text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();
}
