/** A search as single words without case and accents. */
export function searchWords(query: string | undefined): string[] {
  return plainText(query ?? "")
    .split(/\s+/)
    .filter(Boolean);
}

/** Most texts hold nothing that could have an accent. */
const PLAIN = /^[\x20-\x7e]*$/;
const BETWEEN_WORDS = /[^\p{L}\p{N}]+/u;

/** Whether each word begins one of the text's words. Of "kick-off" both parts do, and of "Q & A" the letters. */
export function hasWords(text: string, words: readonly string[]): boolean {
  return wordMatcher(words)(text);
}

/** The same for many texts. */
export function wordMatcher(words: readonly string[]): (text: string) => boolean {
  if (words.length === 0) return () => true;
  const parts = wordParts(words);
  if (parts.length === 0) return () => false;
  return (text) => {
    const plain = plainText(text);
    // Few texts have the letters at all.
    if (!parts.every((part) => plain.includes(part))) return false;
    const own = plain.split(BETWEEN_WORDS);
    return parts.every((part) => own.some((each) => each.startsWith(part)));
  };
}

/** What of searched words can begin a word of a text. */
export function wordParts(words: readonly string[]): string[] {
  return words.flatMap((word) => word.split(BETWEEN_WORDS)).filter(Boolean);
}

export function plainText(text: string): string {
  if (PLAIN.test(text)) return text.toLowerCase();
  return text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();
}
