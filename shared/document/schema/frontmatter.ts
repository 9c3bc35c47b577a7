import { mergeAttributes, Node } from "@tiptap/core";
import { parseRecord } from "@/shared/plain-values";

/** Skills show their two fields for editing; every other document shows a closed panel. */
export type FrontmatterShape = "skill" | "generic";

/** Marks a change that may replace the frontmatter: one that brings another version of the whole text. */
export const REPLACES_FRONTMATTER = "replacesFrontmatter";

const HIDDEN_FIELDS = "data-hidden-fields";
const SHAPE = "data-shape";

/** The named values at the head of a document: `name` and `description` as fields, all others in `hiddenFields`. */
export const frontmatter = Node.create({
  name: "frontmatter",
  group: "block",
  content: "frontmatter_field*",
  selectable: false,
  defining: true,
  isolating: true,
  addAttributes: () => ({
    hiddenFields: {
      default: {},
      parseHTML: (element) => parseRecord(element.getAttribute(HIDDEN_FIELDS) ?? "") ?? {},
      renderHTML: ({ hiddenFields }) =>
        Object.keys(hiddenFields ?? {}).length > 0 ? { [HIDDEN_FIELDS]: JSON.stringify(hiddenFields) } : {},
    },
    shape: {
      default: "generic" satisfies FrontmatterShape,
      parseHTML: (element): FrontmatterShape =>
        element.getAttribute(SHAPE) === "skill" ? "skill" : "generic",
      renderHTML: ({ shape }) => ({ [SHAPE]: shape }),
    },
    /** The YAML that the values were read from: what nobody changes is written as it was. */
    source: { default: null, rendered: false },
  }),
  parseHTML: () => [{ tag: "div[data-frontmatter]" }],
  renderHTML: ({ HTMLAttributes }) => ["div", mergeAttributes(HTMLAttributes, { "data-frontmatter": "" }), 0],
});

export const frontmatterField = Node.create({
  name: "frontmatter_field",
  content: "text*",
  marks: "",
  defining: true,
  isolating: true,
  addAttributes: () => ({
    key: {
      default: "name",
      parseHTML: (element) => element.getAttribute("data-frontmatter-field"),
      renderHTML: ({ key }) => ({ "data-frontmatter-field": key }),
    },
  }),
  parseHTML: () => [{ tag: "div[data-frontmatter-field]" }],
  renderHTML: ({ HTMLAttributes }) => ["div", HTMLAttributes, 0],
});
