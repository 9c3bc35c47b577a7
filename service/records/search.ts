/** A search as single words without case and accents. */
export function searchWords(query: string | undefined): string[] {
  return plainText(query ?? "")
    .split(/\s+/)
    .filter(Boolean);
}

const BETWEEN_WORDS = /[^\p{L}\p{N}]+/u;

/** Whether each word begins one of the text's words. Of "kick-off" both parts do. */
export function hasWords(text: string, words: readonly string[]): boolean {
  if (words.length === 0) return true;
  const own = plainText(text).split(BETWEEN_WORDS);
  return words.every((word) => {
    const parts = word.split(BETWEEN_WORDS).filter(Boolean);
    return parts.length > 0 && parts.every((part) => own.some((each) => each.startsWith(part)));
  });
}

export function plainText(text: string): string {
  return text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();
}
