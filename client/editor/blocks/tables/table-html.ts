/**
 * The rows of a table from elsewhere, without the captions and column descriptions around them, which a document's
 * table has no place for.
 */
export function tableRowsOf(table: HTMLElement): HTMLElement {
  const rows = table.querySelectorAll(":scope > :is(thead, tbody, tfoot) > tr");
  if (rows.length === 0) return table.querySelector("tr")?.parentElement ?? table;
  const body = document.createElement("tbody");
  body.append(...Array.from(rows, (row) => row.cloneNode(true)));
  return body;
}
