import { type Editor, Extension } from "@tiptap/core";
import { Fragment, type Node, type Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { serializeDocumentMarkdown } from "@/shared/document/markdown/editor-markdown";
import { CELL_BLOCK_SEPARATOR } from "@/shared/document/markdown/write-table";

/** Copies cells as markdown, one cell as the text in it. What isn't cells is left to the others who write text. */
export const tableClipboardText = Extension.create({
  name: "tableClipboardText",
  priority: 1000,
  addProseMirrorPlugins() {
    return [
      new Plugin({
        key: new PluginKey("tableClipboardText"),
        props: { clipboardTextSerializer: (slice) => textOfCells(this.editor, slice) },
      }),
    ];
  },
});

/** An empty text, which stands for none, lets the next serialiser answer. */
function textOfCells(editor: Editor, slice: Slice): string {
  const rows = copiedRows(slice);
  if (rows.length === 0) return "";
  const [cell, ...others] = rows.flatMap((row) => row.children);
  if (cell && others.length === 0) {
    const texts = cell.children.map((block) => serializeDocumentMarkdown(editor, block).trim());
    return texts.join("\n") || " ";
  }
  const table = editor.schema.nodes.table?.create(null, Fragment.from(rows));
  if (!table) return "";
  return serializeDocumentMarkdown(editor, table).replaceAll(CELL_BLOCK_SEPARATOR, " ").trimEnd();
}

function copiedRows({ content, openStart }: Slice): readonly Node[] {
  const { firstChild, childCount } = content;
  if (firstChild?.type.name === "table" && childCount === 1 && openStart > 0) return firstChild.children;
  const nodes = Array.from({ length: childCount }, (_, index) => content.child(index));
  return nodes.every(({ type }) => type.name === "tableRow") ? nodes : [];
}
