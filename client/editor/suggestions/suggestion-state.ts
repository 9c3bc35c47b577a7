import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { DecorationSet } from "@tiptap/pm/view";
import { type MarkdownContext, markdownContextAt } from "./markdown-context";
import { splitSuggestionText } from "./split-suggestion";
import { buildStructuralPreview, type StructuralPreview } from "./structural-preview";
import { decorateSuggestion } from "./suggestion-decorations";

/** A suggested text as an editor shows it. */
export interface ShownSuggestion {
  /** "inline" continues the line, "structural" adds blocks as well. */
  readonly mode: "inline" | "structural";
  readonly inlineText: string;
  readonly blockText: string;
  readonly fullText: string;
  readonly insertionFrom: number;
  readonly context: MarkdownContext;
  readonly preview: StructuralPreview | null;
  readonly decorations: DecorationSet;
}

export type InlineSuggestionState =
  ShownSuggestion | { readonly mode: null; readonly decorations: DecorationSet };

export const NO_SUGGESTION: InlineSuggestionState = { mode: null, decorations: DecorationSet.empty };

/** Works out how a text looks at a place. Nothing is shown of a text that can't be inserted there. */
export function showSuggestion(
  editor: Editor,
  document: Node,
  fullText: string,
  insertionFrom: number,
): InlineSuggestionState {
  const context = markdownContextAt(editor, document, insertionFrom);
  if (!context) return NO_SUGGESTION;
  const parts = splitSuggestionText(editor, fullText, document, insertionFrom, context);
  if (!parts.inlineText && !parts.blockText) return NO_SUGGESTION;
  const mode = parts.blockText ? "structural" : "inline";
  const preview = parts.blockText
    ? buildStructuralPreview(editor, document, fullText, context, insertionFrom)
    : null;
  const suggestion = { ...parts, mode, fullText, insertionFrom, context, preview } as const;
  return { ...suggestion, decorations: decorateSuggestion(editor, document, suggestion) };
}

/** The rest of a suggestion after a change of the document: all of it while its line is the same. */
export function followChange(
  editor: Editor,
  shown: ShownSuggestion,
  before: Node,
  { doc, selection }: Editor["state"],
): InlineSuggestionState {
  const $old = before.resolve(shown.insertionFrom);
  const { $from, empty } = selection;
  const isSamePlace = empty && $from.parentOffset === $old.parentOffset && $from.parent.eq($old.parent);
  return isSamePlace ? showSuggestion(editor, doc, shown.fullText, $from.pos) : NO_SUGGESTION;
}
