/** Longer than any book. A window would need minutes to draw more. */
export const LONGEST_TEXT = 2_000_000;
/** Paragraphs, headings, items and cells, each with what stands in it. */
export const MOST_BLOCKS = 20_000;

/**
 * Signs of a block or a piece of its own, and addresses that become links by themselves: many short ones take longer than
 * the same letters in a row.
 */
const BEGINNINGS = /\n+|\|+|[*_`~[<]+|(?<![(<[])https?:\/\//g;

/** Whether a markdown text is more than a document can hold. */
export function isTooMuchText(markdown: string): boolean {
  return markdown.length > LONGEST_TEXT || hasMorePieces(MOST_BLOCKS, markdown);
}

export function hasMorePieces(count: number, markdown: string): boolean {
  // A text with fewer letters needn't be looked through.
  if (markdown.length <= count) return false;
  let pieces = 0;
  for (const _ of markdown.matchAll(BEGINNINGS)) if (++pieces > count) return true;
  return false;
}
