/*
 * Defines an inline atom that carries a list of chosen entries and shows their labels, joined by
 * commas. Each attribute has its own reader and writer, so `HTMLAttributes` already holds the data
 * attributes when the node is rendered. The list travels as JSON, and `readSelection` checks it on
 * the way in.
 */
import { Node } from "@tiptap/core";

export interface ResourcePillSelection {
  readonly key: string;
  readonly label: string;
}

/** Names things of one kind in a connected service, such as channels or teams. */
export const resourcePill = Node.create({
  name: "zr_resource_pill",
  group: "inline",
  inline: true,
  atom: true,
  selectable: true,
  addAttributes: () => ({
    resourceType: {
      default: "",
      parseHTML: (element) => element.dataset.resourceType ?? "",
      renderHTML: ({ resourceType }) => ({ "data-resource-type": resourceType }),
    },
    selectedOptions: {
      default: null as readonly ResourcePillSelection[] | null,
      parseHTML: (element) => readSelection(element.dataset.selectedOptions),
      renderHTML: ({ selectedOptions }) =>
        selectedOptions ? { "data-selected-options": JSON.stringify(selectedOptions) } : {},
    },
  }),
  parseHTML: () => [{ tag: "span[data-resource-type]" }],
  renderHTML: ({ node, HTMLAttributes }) => ["span", HTMLAttributes, pillText(node.attrs.selectedOptions)],
  renderText: ({ node }) => pillText(node.attrs.selectedOptions),
});

function pillText(selection: readonly ResourcePillSelection[] | null): string {
  return (selection ?? []).map(({ label }) => label).join(", ");
}

function readSelection(text: string | undefined): ResourcePillSelection[] | null {
  try {
    // A missing attribute is read as `null`, which is no array; broken JSON throws and ends in
    // null too.
    const value: unknown = JSON.parse(text ?? "null");
    if (!Array.isArray(value)) return null;
    // Entries without a text key are dropped, and a missing label falls back to the key:
    // `[{"key":"a"},null]` becomes one entry with key and label `a`.
    const selection = value.filter((entry) => typeof entry?.key === "string");
    return selection.length > 0
      ? selection.map(({ key, label }) => ({ key, label: typeof label === "string" ? label : key }))
      : null;
  } catch {
    return null;
  }
}
