import { mergeAttributes, Node } from "@tiptap/core";

/** A block in which a document shows the list of its own headings. */
export const tableOfContentsNode = Node.create({
  name: "tableOfContentsNode",
  group: "block",
  atom: true,
  selectable: true,
  draggable: true,
  parseHTML: () => [{ tag: 'div[data-type="table-of-content"]' }],
  renderHTML: ({ HTMLAttributes }) => [
    "div",
    mergeAttributes(HTMLAttributes, { "data-type": "table-of-content" }),
  ],
});
