/** No export has nearly as many. */
const MOST_COLUMNS = 10_000;

/** What stands in a cell until something of another meaning comes. */
const PLAIN = /[^",\n\r]+/y;

/**
 * The cells of a CSV text by rows, without empty ones, and no more than one row above `mostRows`; undefined when a quoted
 * cell never ends, or a row hardly does.
 */
export function readTable(text: string, mostRows: number): string[][] | undefined {
  const rows: string[][] = [];
  let row: string[] = [];
  let cell = "";
  let isQuoted = false;
  const endRow = () => {
    row.push(cell);
    if (row.some((value) => value.trim())) rows.push(row);
    row = [];
    cell = "";
  };
  for (let at = 0; at < text.length; at++) {
    const letter = text.charAt(at);
    if (isQuoted) {
      const end = endOfQuoted(text, at);
      if (end < 0) return undefined;
      cell = text.slice(at, end).replaceAll('""', '"');
      at = end;
      isQuoted = false;
    } else if (letter === '"' && cell === "") isQuoted = true;
    else if (letter === "\n") {
      endRow();
      if (rows.length > mostRows) return rows;
    } else if (letter === ",") {
      if (row.push(cell) > MOST_COLUMNS) return undefined;
      cell = "";
    } else if (letter !== "\r") {
      PLAIN.lastIndex = at;
      const [words = letter] = PLAIN.exec(text) ?? [];
      cell += words;
      at += words.length - 1;
    }
  }
  endRow();
  return isQuoted ? undefined : rows;
}

/** The place of the quote that ends a cell: within it each stands twice. */
function endOfQuoted(text: string, start: number): number {
  let end = text.indexOf('"', start);
  while (end >= 0 && text.charAt(end + 1) === '"') end = text.indexOf('"', end + 2);
  return end;
}
