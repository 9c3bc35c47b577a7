import { type Editor, isTextSelection } from "@tiptap/core";
import { elementAtSelection } from "@/client/editor/menus/panel/element-at-selection";

/** Nodes and marks that have menus of their own, or text that can't be formatted. */
const WITHOUT_TEXT_MENU = [
  "codeBlock",
  "link",
  "figcaption",
  "quoteCaption",
  "tableOfContentsNode",
  "image",
  "imageUploadPlaceholder",
  "horizontalRule",
  "zr_resource_pill",
  "frontmatter",
  "frontmatter_field",
];

/** Whether the selection is text that the text menu can format. */
export function showsTextMenu(editor: Editor): boolean {
  if (editor.isDestroyed || !editor.isEditable) return false;
  const { view, state } = editor;
  const { selection, doc } = state;
  const { empty, from, to } = selection;
  if (empty || view.dragging) return false;
  if (isTextSelection(selection) && doc.textBetween(from, to) === "") return false;
  if (WITHOUT_TEXT_MENU.some((name) => editor.isActive(name))) return false;
  const cell = elementAtSelection(view)?.closest("td, th");
  return !cell?.querySelector("a.grip-column.selected, a.grip-row.selected");
}
