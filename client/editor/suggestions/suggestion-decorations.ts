/*
 * Turns a suggestion into ProseMirror decorations, so that it is seen while the document stays as
 * it is. The inline part is a widget at the insertion point, the new blocks are another, and
 * whatever they would push down is hidden where it stands and drawn again in the preview. Content
 * is drawn with the schema's own serializer, so marks and blocks get the elements that the schema
 * defines for them.
 */
import type { Editor } from "@tiptap/core";
import { DOMSerializer, type Fragment, type Node } from "@tiptap/pm/model";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { listContextAt } from "./list-context";
import type { StructuralPreview } from "./structural-preview";
import { buildSuggestionSlice } from "./suggestion-slice";
import type { ShownSuggestion } from "./suggestion-state";

/** Behind the caret, which stays in front of the suggestion. */
const BEHIND = 1;

/** Shows a suggestion without a change of the document: grey text in the line, new blocks below it. */
export function decorateSuggestion(
  editor: Editor,
  document: Node,
  suggestion: Omit<ShownSuggestion, "decorations">,
): DecorationSet {
  const { inlineText, preview } = suggestion;
  return DecorationSet.create(document, [
    ...(inlineText ? [ghostText(editor, document, suggestion)] : []),
    ...(preview ? blockPreview(document, preview) : []),
  ]);
}

function ghostText(
  editor: Editor,
  document: Node,
  { inlineText, insertionFrom, context }: Omit<ShownSuggestion, "decorations">,
): Decoration {
  // The inline part is parsed at its place, so " **again**" is drawn in bold and without its
  // asterisks. If no inline content comes of it, the text is shown as it is.
  const slice = buildSuggestionSlice(editor, inlineText, document, insertionFrom, context)?.slice;
  const draw = () => {
    const text = element("span", "suggestion-preview suggestion-preview--inline");
    if (slice?.content.firstChild?.isInline) text.append(drawn(document, slice.content));
    else text.textContent = inlineText;
    return text;
  };
  // The key lets ProseMirror recognise the widget between redraws, since `draw` is a new function
  // each time.
  return Decoration.widget(insertionFrom, draw, { side: BEHIND, key: `suggestion-inline-${insertionFrom}` });
}

function blockPreview(
  document: Node,
  { newContentSlice, movedContentNodes, movedRanges, affectedRange, widgetPos }: StructuralPreview,
): Decoration[] {
  const draw = () => {
    const preview = element("div", "suggestion-preview suggestion-preview--structural");
    preview.classList.toggle("suggestion-preview--in-list", listContextAt(document, widgetPos).inList);
    const added = element("div", "suggestion-new-content");
    added.append(drawn(document, newContentSlice.content));
    preview.append(added);
    if (movedContentNodes.length > 0) {
      const moved = element("div", "suggestion-moved-content");
      const serializer = DOMSerializer.fromSchema(document.type.schema);
      moved.append(...movedContentNodes.map((node) => serializer.serializeNode(node)));
      preview.append(moved);
    }
    return preview;
  };
  // When "One| two" is to go on with a new paragraph, the range 4 to 8 is hidden, as " two" is
  // drawn in the new block. Each moved range spans exactly one item, as a node decoration
  // requires.
  return [
    ...(affectedRange
      ? [Decoration.inline(affectedRange.from, affectedRange.to, { class: "suggestion-suffix-hidden" })]
      : []),
    ...movedRanges.map(({ from, to }) => Decoration.node(from, to, { class: "suggestion-moving-hidden" })),
    Decoration.widget(widgetPos, draw, { side: BEHIND, key: `suggestion-structural-${widgetPos}` }),
  ];
}

/**
 * Elsewhere here `document` is the edited text, so the page is reached through `window`.
 */
function element(tag: "span" | "div", className: string): HTMLElement {
  const created = window.document.createElement(tag);
  created.className = className;
  return created;
}

function drawn({ type }: Node, content: Fragment): DocumentFragment | HTMLElement {
  return DOMSerializer.fromSchema(type.schema).serializeFragment(content);
}
