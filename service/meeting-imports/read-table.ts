/** The cells of a CSV text by rows, without empty ones; undefined when a quoted cell never ends. */
export function readTable(text: string): string[][] | undefined {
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
      if (letter !== '"') cell += letter;
      else if (text.charAt(at + 1) !== '"') isQuoted = false;
      else cell += text.charAt(++at);
    } else if (letter === '"' && cell === "") isQuoted = true;
    else if (letter === "\n") endRow();
    else if (letter === ",") {
      row.push(cell);
      cell = "";
    } else if (letter !== "\r") cell += letter;
  }
  endRow();
  return isQuoted ? undefined : rows;
}
