/** A search as single words without case and accents. */
export function searchWords(query: string | undefined): string[] {
  return plainText(query ?? "")
    .split(/\s+/)
    .filter(Boolean);
}

/** Most texts hold nothing that could have an accent. */
const PLAIN = /^[\x20-\x7e]*$/;
/** To ask for every script's letters takes much longer: only what isn't plain is asked. */
const RUNS = /[0-9A-Za-z\u0080-\uffff]+/g;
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

/** What of searched words, or of a long text, can begin a word; each once. */
export function wordParts(words: readonly string[]): string[] {
  const runs = new Set(words.flatMap((word) => word.match(RUNS) ?? []));
  return [...runs].flatMap((run) => (PLAIN.test(run) ? run : run.split(BETWEEN_WORDS).filter(Boolean)));
}

export function plainText(text: string): string {
  if (PLAIN.test(text)) return text.toLowerCase();
  return text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();
}
