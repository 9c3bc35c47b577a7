import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Transform } from "@tiptap/pm/transform";
import { serializeDocumentMarkdown } from "@/shared/document/markdown/editor-markdown";
import { listContextAt } from "./list-context";

const CURSOR = "|KORVEL_CURSOR|";

/** The markdown on both sides of a place. */
export interface MarkdownContext {
  readonly beforeCursorMarkdown: string;
  readonly afterCursorMarkdown: string;
}

/**
 * The whole document around the caret, for whoever is to continue it. None on an empty line, where nothing tells what
 * should follow; an empty item continues its list.
 */
export function cursorMarkdownContext(editor: Editor): MarkdownContext | null {
  const { doc, selection } = editor.state;
  const { empty, from, $from } = selection;
  const isEmptyLine = $from.parent.isTextblock && $from.parent.content.size === 0;
  // Names and descriptions at the head of a text are no sentences to go on with.
  if ($from.parent.type === doc.type.schema.nodes.frontmatter_field) return null;
  if (!empty || (isEmptyLine && !listContextAt(doc, from).inList)) return null;
  return split(editor, withCursor(doc, from));
}

/**
 * The same for the outermost block around a place. What is written there needs no more to be read as it would be in
 * the whole document, and a long one takes a quarter of a second to read.
 */
export function markdownContextAt(editor: Editor, document: Node, position: number): MarkdownContext | null {
  const marked = withCursor(document, position);
  const block = marked?.maybeChild(document.resolve(position).index(0));
  return split(editor, block && document.type.create(null, block));
}

function withCursor(document: Node, position: number): Node | null {
  const $position = document.resolve(position);
  if (!$position.parent.isTextblock) return null;
  const cursor = document.type.schema.text(CURSOR, $position.marks());
  return new Transform(document).replaceWith(position, position, cursor).doc;
}

function split(editor: Editor, document: Node | null | undefined): MarkdownContext | null {
  if (!document) return null;
  const pieces = serializeDocumentMarkdown(editor, document).split(CURSOR);
  const [beforeCursorMarkdown = "", afterCursorMarkdown = ""] = pieces;
  return pieces.length === 2 ? { beforeCursorMarkdown, afterCursorMarkdown } : null;
}
