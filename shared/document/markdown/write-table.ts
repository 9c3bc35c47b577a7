import type { Node } from "@tiptap/pm/model";
import { writeImage } from "./images";
import { rememberTexts } from "./remember";
import { tableGrid } from "./table-grid";
import { writeCode, writeInline } from "./write-inline";

/** Parts the blocks of one cell: a table's row has to stay on one line. */
export const CELL_BLOCK_SEPARATOR = "\u001f";

const cellText = rememberTexts((cell) =>
  cell.children
    .flatMap(blockTexts)
    .map((text) => text.replace(/\s+/g, " ").trim())
    .join(CELL_BLOCK_SEPARATOR)
    .replaceAll("|", "\\|"),
);

export function writeTable(table: Node): string {
  const rows = tableGrid(table).rows.map((places) => places.map((cell) => (cell ? cellText(cell) : "")));
  const width = Math.max(0, ...rows.map((cells) => cells.length));
  if (width === 0) return "";
  const columns = Array.from({ length: width }, (_, index) => index);
  const line = (cells: readonly string[]) =>
    `| ${columns.map((column) => cells[column] ?? "").join(" | ")} |`;
  const [header = [], ...others] = rows;
  return [line(header), line(columns.map(() => "---")), ...others.map(line)].join("\n");
}

/** Code, lists and other blocks in a cell are told line by line. */
function blockTexts(block: Node): string[] {
  if (block.type.name === "codeBlock") return block.textContent.split("\n").filter(Boolean).map(writeCode);
  if (block.type.name === "image") return [writeImage(block)];
  if (block.isTextblock) return [writeInline(block, true)];
  return block.children.flatMap(blockTexts);
}
