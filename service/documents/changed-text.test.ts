/*
 * Builds small tables whose cells span columns or rows, edits their markdown as plain text and
 * checks what changedText makes of it. Markdown can't say that cells are joined, so the result
 * must take that from the old document. Each case is looked at twice: as cells with their spans,
 * and written as markdown again, which must give the edited text exactly.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import { writeMarkdown } from "@/shared/document/markdown/write-markdown";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { changedText } from "./changed-text";

const { nodes } = canvasSchema;

/** A cell of a table that others may reach around, as "Boat 2x1" for two columns and one row. */
function cell(written: string, isHead: boolean): Node {
  // "Alma 1x2" gives the text "Alma", one column and two rows; "Boat" has no size at its end and
  // falls back to one by one.
  const [, text = "", columns = "1", rows = "1"] = /^(.*?)(?: (\d)x(\d))?$/.exec(written) ?? [];
  // ProseMirror allows no empty text node, so an empty cell gets a paragraph without content.
  const line = nodes.paragraph?.create(null, text ? canvasSchema.text(text) : null);
  const type = isHead ? nodes.tableHeader : nodes.tableCell;
  return type?.create({ colspan: Number(columns), rowspan: Number(rows) }, line) as Node;
}

function tableOf(...rows: string[][]): Node {
  const lines = rows.map((cells, index) =>
    nodes.tableRow?.create(
      null,
      cells.map((written) => cell(written, index === 0)),
    ),
  );
  return nodes.doc?.create(null, nodes.table?.create(null, lines as Node[])) as Node;
}

/** What the cells hold that are there, with what they span. */
const cellsOf = (document: Node) =>
  document
    .child(0)
    .children.map((row) =>
      row.children.map(({ textContent, attrs: { colspan, rowspan } }) =>
        colspan * rowspan > 1 ? `${textContent} ${colspan}x${rowspan}` : textContent,
      ),
    );

/**
 * Rows name just the cells that begin in them: "Tuesday" stands second because Alma reaches down
 * into its row, and "All" covers the first two columns.
 */
const TOURS = tableOf(
  ["Boat", "Day", "Guests"],
  ["Alma 1x2", "Monday", "8"],
  ["Tuesday", "15"],
  ["All 2x1", "23"],
);

const WRITTEN = `| Boat | Day | Guests |
| --- | --- | --- |
| Alma | Monday | 8 |
|  | Tuesday | 15 |
| All |  | 23 |`;

test("what a joined cell covers is written as empty cells, so that all others stand under their headings", () => {
  expect(writeMarkdown(TOURS)).toBe(WRITTEN);
  // The very same node comes back, not an equal copy.
  expect(changedText(TOURS, WRITTEN)).toBe(TOURS);
});

test.each<[string, string, string, string[][]]>([
  [
    "a changed value leaves cells joined",
    "| Tuesday | 15 |",
    "| Tuesday | 16 |",
    [
      ["Boat", "Day", "Guests"],
      ["Alma 1x2", "Monday", "8"],
      ["Tuesday", "16"],
      ["All 2x1", "23"],
    ],
  ],
  [
    "so does a new row below them",
    "| All |",
    "| Freja | Tuesday | 1 |\n| All |",
    [
      ["Boat", "Day", "Guests"],
      ["Alma 1x2", "Monday", "8"],
      ["Tuesday", "15"],
      ["Freja", "Tuesday", "1"],
      ["All 2x1", "23"],
    ],
  ],
  [
    "words where a joined cell reached part it",
    "|  | Tuesday |",
    "| Freja | Tuesday |",
    [
      ["Boat", "Day", "Guests"],
      ["Alma", "Monday", "8"],
      ["Freja", "Tuesday", "15"],
      ["All", "", "23"],
    ],
  ],
  [
    "so does a row that goes from its middle",
    "|  | Tuesday | 15 |\n",
    "",
    [
      ["Boat", "Day", "Guests"],
      ["Alma", "Monday", "8"],
      ["All", "", "23"],
    ],
  ],
  [
    "a value that moves to another column is a change",
    "| All |  | 23 |",
    "| All | 23 |  |",
    [
      ["Boat", "Day", "Guests"],
      ["Alma", "Monday", "8"],
      ["", "Tuesday", "15"],
      ["All", "23", ""],
    ],
  ],
])("%s", (_, before, after, cells) => {
  // With a string to look for, replace changes the first match alone, so `before` has to be found
  // in WRITTEN and be unique enough to hit the intended row.
  const wanted = WRITTEN.replace(before, after);
  const changed = changedText(TOURS, wanted);
  expect(cellsOf(changed)).toEqual(cells);
  expect(writeMarkdown(changed)).toBe(wanted);
});
