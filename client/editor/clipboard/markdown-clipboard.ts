import { type Editor, Extension } from "@tiptap/core";
import { Fragment, type Node, type ResolvedPos, Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { parseMarkdownDocument, serializeDocumentMarkdown } from "@/client/editor/markdown/editor-markdown";
import { keepLines } from "./keep-lines";

/** Copies as plain text what a document's markdown would say, and reads pasted plain text as markdown. */
export const markdownClipboard = Extension.create({
  name: "markdownClipboard",
  // Before the framework's own text, after that of tables.
  priority: 900,
  addProseMirrorPlugins() {
    const { editor } = this;
    return [
      new Plugin({
        key: new PluginKey("korvelMarkdownClipboard"),
        props: {
          clipboardTextParser: (text, $context) => readPasted(editor, text, $context) as Slice,
          clipboardTextSerializer: (slice) => writeCopied(editor, slice),
        },
      }),
    ];
  },
});

/** Null leaves the text to the editor, which takes it as it is. */
function readPasted(editor: Editor, text: string, $context: ResolvedPos): Slice | null {
  const isAtStart = $context.index(0) === 0;
  // Named values belong at the head of a document; elsewhere the lines are text.
  const markdown = keepLines(isAtStart ? text : `\n${text}`);
  const content = parseMarkdownDocument(editor, markdown)?.content;
  if (!content?.firstChild || !content.lastChild) return null;
  // What is pasted into a line goes on in it.
  return new Slice(content, openDepth(content.firstChild), openDepth(content.lastChild));
}

function openDepth(block: Node): number {
  return block.isLeaf ? 0 : 1;
}

function writeCopied(editor: Editor, slice: Slice): string {
  const { topNodeType } = editor.schema;
  const line = lineOf(slice);
  if (line?.type.spec.code) return line.textContent;
  const content = line ? Fragment.from(line) : slice.content;
  return serializeDocumentMarkdown(editor, topNodeType.create(null, content));
}

/** The one line in which the selection began and ended, without the list or table around it. */
function lineOf({ content, openStart, openEnd }: Slice): Node | null {
  let [node, depth] = [content.firstChild, Math.min(openStart, openEnd)];
  let { childCount } = content;
  while (node && childCount === 1 && depth > 0) {
    if (node.isTextblock) return node;
    childCount = node.childCount;
    node = node.firstChild;
    depth--;
  }
  return null;
}
