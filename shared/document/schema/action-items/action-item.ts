import { Node } from "@tiptap/core";

/** The document of action items: today's cards, then those whose form is out of date. */
export const actionItemsDocument = Node.create({
  name: "doc",
  topNode: true,
  content: "zr_action_item* deprecated_action_item_node*",
});

/** One proposed change: the whole record, and the card that shows it as content. */
export const actionItem = Node.create({
  name: "zr_action_item",
  group: "block action_item_node",
  content: "layout+",
  isolating: true,
  defining: true,
  whitespace: "pre",
  addAttributes: () => ({
    actionItem: { rendered: false, isRequired: true },
    actionItemId: { rendered: false, isRequired: true },
    /** Tells what is being done with the item at this moment. */
    loadingText: { default: null, rendered: false },
  }),
  renderHTML: () => ["div", 0],
});

/** Marks a transaction by which a control of a card changes what the card holds, or how it is folded. */
export const actionItemAttrChangeMeta = "actionItemAttrChange";
