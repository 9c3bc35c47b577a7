const CANVAS_ID = /\bmemo_[a-z0-9]{26}\b/g;

/** Ends what belongs to one word with the id. */
const DELIMITER = /[ \n\t<>"'`()[\]{}]/;
/** An address without its scheme, such as "example.com/files". */
const BARE_ADDRESS = /[^@\s/]+\.[^@\s/]+\/\S+$/;

export interface TextRange {
  readonly start: number;
  readonly end: number;
}

/** Finds canvas ids that stand in a text by themselves. Those within an address are left to the address. */
export function findCanvasIds(text: string): (TextRange & { readonly id: string })[] {
  return Array.from(text.matchAll(CANVAS_ID), ({ 0: id, index: start }) => ({
    id,
    start,
    end: start + id.length,
  })).filter((range) => !isAddress(wordAround(text, range)));
}

function wordAround(text: string, { start, end }: TextRange): string {
  let [from, to] = [start, end];
  while (from > 0 && !DELIMITER.test(text.charAt(from - 1))) from--;
  while (to < text.length && !DELIMITER.test(text.charAt(to))) to++;
  return text.slice(from, to);
}

function isAddress(word: string): boolean {
  return word.includes("://") || word.startsWith("www.") || BARE_ADDRESS.test(word);
}
