/** A search as single words without case and accents. */
export function searchWords(query: string | undefined): string[] {
  return plainText(query ?? "")
    .split(/\s+/)
    .filter(Boolean);
}

/** Whether each word begins one of the text's words. */
export function hasWords(text: string, words: readonly string[]): boolean {
  if (words.length === 0) return true;
  const own = plainText(text).split(/[^\p{L}\p{N}]+/u);
  return words.every((word) => own.some((each) => each.startsWith(word)));
}

export function plainText(text: string): string {
  return text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();
}
