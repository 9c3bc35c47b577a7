/*
 * Defines a figure that must hold one quote and one caption, whose text may be empty, and maps the
 * parts to and from HTML.
 */
import { mergeAttributes, Node } from "@tiptap/core";

/** A quote with an optional caption. It stands where other documents have a blockquote. */
export const blockquoteFigure = Node.create({
  name: "blockquoteFigure",
  group: "block",
  content: "quote quoteCaption",
  draggable: true,
  selectable: true,
  defining: true,
  isolating: true,
  parseHTML: () => [{ tag: 'figure[data-type="blockquoteFigure"]' }],
  renderHTML({ HTMLAttributes }) {
    // Both parts go into the inner div; the `data-type` lets the parse rules know the figure
    // again.
    return ["figure", mergeAttributes(HTMLAttributes, { "data-type": this.name }), ["div", {}, 0]];
  },
});

/**
 * Having no group, it fits only where a content expression names it, as the figure's does.
 */
export const quote = Node.create({
  name: "quote",
  content: "paragraph+",
  marks: "",
  defining: true,
  parseHTML: () => [{ tag: "blockquote" }],
  renderHTML: ({ HTMLAttributes }) => [
    "blockquote",
    mergeAttributes(HTMLAttributes, { class: "not-prose" }),
    0,
  ],
});

export const quoteCaption = Node.create({
  name: "quoteCaption",
  group: "block",
  content: "text*",
  defining: true,
  isolating: true,
  // Priority 60 beats the default of 50, so a caption in this figure doesn't become a plain
  // `figcaption`.
  parseHTML: () => [{ tag: 'figure[data-type="blockquoteFigure"] figcaption', priority: 60 }],
  renderHTML: ({ HTMLAttributes }) => ["figcaption", HTMLAttributes, 0],
});

/** Kept for stored documents and pasted markup; nothing admits it as content. */
export const figcaption = Node.create({
  name: "figcaption",
  content: "inline*",
  marks: "link",
  defining: true,
  isolating: true,
  parseHTML: () => [{ tag: "figcaption" }],
  renderHTML: ({ HTMLAttributes }) => ["figcaption", HTMLAttributes, 0],
});
