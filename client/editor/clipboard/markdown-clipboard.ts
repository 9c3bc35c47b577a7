import { type Editor, Extension } from "@tiptap/core";
import { Fragment, type Node, type ResolvedPos, Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { parseMarkdownDocument, serializeDocumentMarkdown } from "@/shared/document/markdown/editor-markdown";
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

/** A single line without the blanks at its edges. */
const LINE = /^([ \t]*)(\S(?:.*\S)?)([ \t]*)$/;

/** Null leaves the text to the editor, which takes it as it is. */
function readPasted(editor: Editor, text: string, $context: ResolvedPos): Slice | null {
  if (!text.trim()) return null;
  const [, before = "", line = text, after = ""] = LINE.exec(text) ?? [];
  const isAtStart = $context.index(0) === 0;
  // Named values belong at the head of a document; elsewhere the lines are text.
  const markdown = keepLines(isAtStart ? line : `\n${line}`);
  const content = parseMarkdownDocument(editor, markdown)?.content;
  if (!content?.firstChild || !content.lastChild) return null;
  if (content.childCount === 1 && content.firstChild.type.name === "paragraph") {
    const words = withBlanks(content.firstChild, before, after);
    return new Slice(Fragment.from(words), 1, 1);
  }
  // What is pasted into a line goes on in it.
  return new Slice(content, openDepth(content.firstChild), openDepth(content.lastChild));
}

/** Markdown has no use for them, but words that are moved bring theirs along. */
function withBlanks(paragraph: Node, before: string, after: string): Node {
  const { schema } = paragraph.type;
  const blanks = (text: string) => Fragment.from(text ? schema.text(text) : null);
  return paragraph.copy(blanks(before).append(paragraph.content).append(blanks(after)));
}

function openDepth(block: Node): number {
  return block.isLeaf ? 0 : 1;
}

function writeCopied(editor: Editor, slice: Slice): string {
  const line = lineOf(slice);
  if (!line) return writeBlocks(editor, slice.content);
  if (line.type.spec.code) return line.textContent;
  const [before = ""] = /^\s*/.exec(line.firstChild?.text ?? "") ?? [];
  if (before.length === line.content.size) return before;
  const [after = ""] = /\s*$/.exec(line.lastChild?.text ?? "") ?? [];
  // At the edge of a block, markdown would have to write a blank as a sign of its own.
  const words = line.cut(before.length, line.content.size - after.length);
  return before + writeBlocks(editor, Fragment.from(words)) + after;
}

function writeBlocks(editor: Editor, content: Fragment): string {
  return serializeDocumentMarkdown(editor, editor.schema.topNodeType.create(null, content));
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
