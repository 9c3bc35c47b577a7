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
    loadingText: { default: null, rendered: false },
  }),
  renderHTML: () => ["div", 0],
});

/** A line of a card that people read and can't change. */
export const cardText = Node.create({
  name: "zr_card_text",
  group: "layout",
  content: "text*",
  marks: "",
  addAttributes: () => ({ className: { default: "", rendered: false } }),
  renderHTML: () => ["div", 0],
});

/** A change in a form that no card draws any more. It can only be made anew. */
export const deprecatedActionItem = Node.create({
  name: "actionItemBlock",
  group: "block deprecated_action_item_node",
  atom: true,
  isolating: true,
  addAttributes: () => ({
    issue: { rendered: false, isRequired: true },
    isLoading: { default: false, rendered: false },
    loadingText: { default: null, rendered: false },
    id: { rendered: false, isRequired: true },
  }),
  renderHTML: () => ["div", { class: "deprecated_action_item_node" }],
});

const OLD_BLOCKS = [
  "actionItemTypeaheadsRow",
  "actionItemFooter",
  "actionItemMarkdownText",
  "actionItemContent",
  "actionItemComment",
  "actionItemHeader",
];

const OLD_LINES = [
  "actionItemText",
  "actionItemReferenceLink",
  "actionItemButton",
  "actionItemReadOnlyText",
  "assigneeTypeahead",
  "teamTypeahead",
  "priorityTypeahead",
  "stateTypeahead",
  "repoTypeahead",
];

/** Parts of cards in stored documents that nothing makes any more: they load and show nothing. */
export const oldCardNodes = [
  ...OLD_BLOCKS.map((name) => oldCardNode(name, "block*")),
  ...OLD_LINES.map((name) => oldCardNode(name, "inline*")),
];

function oldCardNode(name: string, content: string) {
  return Node.create({
    name,
    group: "block",
    content,
    atom: true,
    isolating: true,
    renderHTML: () => ["div", { contenteditable: "false" }],
  });
}
