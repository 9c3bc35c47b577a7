/*
 * Divides a suggestion into the part that runs on in the caret's line and the blocks beneath. The
 * text is parsed into a slice, which tells what belongs to the line. The blocks are then written
 * as markdown and looked up in a freshly written form of the whole text, and the cut is made where
 * they are found.
 */
import type { Editor } from "@tiptap/core";
import type { Node, Slice } from "@tiptap/pm/model";
import { parseMarkdownDocument, serializeDocumentMarkdown } from "@/shared/document/markdown/editor-markdown";
import { withoutLastNewlines } from "@/shared/document/markdown/trim-newlines";
import { listContextAt, wrapListItems } from "./list-context";
import type { MarkdownContext } from "./markdown-context";
import { buildSuggestionSlice, END, START } from "./suggestion-slice";

export interface SplitSuggestion {
  /** Continues the line; may be empty. */
  readonly inlineText: string;
  /** Forms blocks below it; may be empty. */
  readonly blockText: string;
}

/** Parts a suggested text into what continues the line at a place and what comes below it. */
export function splitSuggestionText(
  editor: Editor,
  text: string,
  document: Node,
  position: number,
  context: MarkdownContext,
): SplitSuggestion {
  const slice = buildSuggestionSlice(editor, text, document, position, context)?.slice;
  const first = slice?.content.firstChild;
  if (!slice || !first) return { inlineText: "", blockText: "" };
  // A slice that isn't open at its start is either inline content or whole blocks, so the text
  // goes undivided to one side.
  if (slice.openStart === 0) {
    return first.isInline ? { inlineText: text, blockText: "" } : { inlineText: "", blockText: text };
  }
  const { line, below } = partSlice(slice);
  const written = line.content.size > 0 ? writtenAnew(editor, text, context) : undefined;
  if (written !== undefined) {
    if (below.length === 0) return { inlineText: written, blockText: "" };
    const list = listContextAt(document, position);
    // For " this:" with a list of "One" and "Two" below, the list is found at 8, behind six
    // characters and two newlines. The line gives up those newlines and `blockText` begins with
    // them, so both parts together still make up `written`.
    const start = written.lastIndexOf(write(editor, document, wrapListItems(below, list)));
    if (start >= 0) {
      const inlineText =
        line.lastChild?.type.name === "hardBreak"
          ? written.slice(0, start)
          : withoutLastNewlines(written.slice(0, start));
      return { inlineText, blockText: written.slice(inlineText.length) };
    }
  }
  // When the line brings nothing, `inlineText` is empty, the search gives 0 and the whole text
  // goes below.
  const inlineText = line.textContent;
  const rest = text.slice(text.indexOf(inlineText) + inlineText.length);
  return { inlineText, blockText: below.length > 0 ? rest : "" };
}

/** The line that a slice continues, and what comes below it. */
function partSlice({ content, openStart }: Slice): { readonly line: Node; readonly below: readonly Node[] } {
  let line = content.child(0);
  const below: Node[] = [];
  // Each level is left through its first child. What follows that child goes below in a copy of
  // its parent, so a nested list stays inside its item.
  for (let depth = 1; depth < openStart; depth++) {
    const rest = line.children.slice(1);
    if (rest.length > 0) below.push(line.copy(line.content.cut(line.child(0).nodeSize)));
    line = line.child(0);
  }
  return { line, below: [...below, ...content.content.slice(1)] };
}

/** The text as this system writes it, so that its blocks can be found in it. */
function writtenAnew(
  editor: Editor,
  text: string,
  { beforeCursorMarkdown }: MarkdownContext,
): string | undefined {
  // Parsed behind the text before the caret, the suggestion is read as it would be there. The two
  // marks then bound its part of the result; if one is lost, the answer is `undefined`.
  const document = parseMarkdownDocument(editor, beforeCursorMarkdown + START + text + END);
  const markdown = document ? serializeDocumentMarkdown(editor, document) : "";
  const [start, end] = [markdown.indexOf(START), markdown.indexOf(END)];
  return start >= 0 && start < end ? markdown.slice(start + START.length, end) : undefined;
}

function write(editor: Editor, { type }: Node, blocks: readonly Node[]): string {
  return serializeDocumentMarkdown(editor, type.create(null, blocks)).trimEnd();
}
