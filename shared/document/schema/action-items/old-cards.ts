import { Node } from "@tiptap/core";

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
