import type { Editor } from "@tiptap/core";
import { Fragment, type Node, Slice } from "@tiptap/pm/model";
import { Transform } from "@tiptap/pm/transform";
import { parseMarkdownDocument } from "@/shared/document/markdown/editor-markdown";
import { listContextAt } from "./list-context";
import type { MarkdownContext } from "./markdown-context";

/**
 * Stand around the suggested text while it is read. Markdown takes them for text; their quotation marks let a star at
 * their side still begin or end emphasis.
 */
export const START = "«KORVEL_BEGIN»";
export const END = "«KORVEL_FINISH»";

/** A heading, an item, a quote or code, each of which needs a line of its own. */
const BLOCK_SYNTAX = /^\s*(?:#{1,6}[ \t]|[-*+][ \t]|\d+\.[ \t]|>|```)/;

export interface SuggestionSlice {
  readonly slice: Slice;
  /** The range that the slice replaces begins here. */
  readonly from: number;
  readonly to: number;
}

/** Reads a suggested text together with the markdown around it, and cuts out what is to be inserted there. */
export function buildSuggestionSlice(
  editor: Editor,
  text: string,
  document: Node,
  position: number,
  { beforeCursorMarkdown, afterCursorMarkdown }: MarkdownContext,
): SuggestionSlice | null {
  if (!text) return null;
  const $position = document.resolve(position);
  const isEmptyLine = $position.parent.isTextblock && $position.parent.content.size === 0;
  const isLineToReplace = isEmptyLine && !listContextAt(document, position).inList;
  const room = isLineToReplace && BLOCK_SYNTAX.test(text) ? "\n\n" : "";
  const marked = START + room + text + room + END;
  const parsed = parseMarkdownDocument(editor, beforeCursorMarkdown + marked + afterCursorMarkdown);
  const cut = parsed && cutBetweenMarkers(parsed);
  const slice = cut && (room ? withoutEmptyEnds(cut) : cut);
  if (!slice || slice.size === 0) return null;
  const replacesLine = isLineToReplace && slice.openStart === 0 && slice.content.firstChild?.isBlock;
  return replacesLine
    ? { slice, from: $position.before(), to: $position.after() }
    : { slice, from: position, to: position };
}

function cutBetweenMarkers(document: Node): Slice | null {
  const start = findText(document, START);
  const end = findText(document, END);
  if (start === undefined || end === undefined || start + START.length >= end) return null;
  // From behind, so that the first place stays where it is.
  const transform = new Transform(document).delete(end, end + END.length).delete(start, start + START.length);
  return transform.doc.slice(start, end - START.length);
}

function findText(document: Node, text: string): number | undefined {
  let found: number | undefined;
  document.descendants((node, position) => {
    const index = found === undefined && node.isText ? (node.text?.indexOf(text) ?? -1) : -1;
    if (index >= 0) found = position + index;
    return found === undefined;
  });
  return found;
}

/** The lines in which the markers stood by themselves. */
function withoutEmptyEnds({ content, openStart, openEnd }: Slice): Slice {
  const isEmpty = (node: Node | null) => node?.isTextblock && node.content.size === 0;
  const nodes = [...content.content];
  const hasStart = openStart === 1 && nodes.length > 1 && isEmpty(content.firstChild);
  if (hasStart) nodes.shift();
  const hasEnd = openEnd === 1 && nodes.length > 1 && isEmpty(content.lastChild);
  if (hasEnd) nodes.pop();
  return new Slice(Fragment.from(nodes), hasStart ? 0 : openStart, hasEnd ? 0 : openEnd);
}
