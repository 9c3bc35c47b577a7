/*
 * Turns a parsed markdown table into editor nodes: the head and body sections are flattened into
 * one list of rows, and each cell's inline text becomes paragraphs.
 */
import type { Node, Schema } from "@tiptap/pm/model";
import { type Branch, make, textBlocks } from "./build-nodes";
import { markdownSyntax } from "./markdown-syntax";
import { readInline } from "./read-inline";
import { CELL_BLOCK_SEPARATOR } from "./write-table";

export function readTable(schema: Schema, { branches }: Branch): readonly Node[] {
  const rows = branches
    .flatMap((section) => section.branches)
    .flatMap((row) =>
      make(
        schema.nodes.tableRow,
        null,
        row.branches.flatMap((cell) => readCell(schema, cell)),
      ),
    );
  return make(schema.nodes.table, null, rows);
}

function readCell(schema: Schema, { token, branches }: Branch): readonly Node[] {
  const { tableCell, tableHeader, paragraph } = schema.nodes;
  const type = token.tag === "th" ? (tableHeader ?? tableCell) : tableCell;
  const line = branches[0]?.token;
  // The writer joins a cell's blocks with this separator, so "a", separator, "b" gives two
  // paragraphs. The token's children span the whole line, hence each part is parsed anew.
  const lines = line?.content.includes(CELL_BLOCK_SEPARATOR)
    ? line.content.split(CELL_BLOCK_SEPARATOR).map((text) => markdownSyntax.parseInline(text, {})[0])
    : [line];
  if (!paragraph) return [];
  const blocks = lines.flatMap((content) => {
    const read = textBlocks(paragraph, null, readInline(schema, content?.children ?? []));
    // A part that yields no block still gets an empty paragraph, so no cell is left without
    // content.
    return read.length > 0 ? read : [paragraph.create()];
  });
  return make(type, { style: token.attrGet("style") }, blocks);
}
