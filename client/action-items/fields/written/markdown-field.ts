/*
 * Draws a formatted text as one `div` that is both the outer element and the place of its content.
 * A read-only field switches editing off for itself; otherwise the attribute is removed rather
 * than set to "true", so that the field follows the editor around it.
 */
import type { Node } from "@tiptap/pm/model";
import { classWriter, fieldView, setTooltip } from "@/client/action-items/fields/field-view";
import {
  type MarkdownFieldAttributes,
  markdownField,
} from "@/shared/document/schema/action-items/field-nodes";

/** A formatted text in a card, written in place. */
export const markdownFieldView = markdownField.extend({
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement("div");
      const setClasses = classWriter(dom);
      const draw = ({ attrs }: Node) => {
        const { className, readOnly, tooltip } = attrs as MarkdownFieldAttributes;
        setClasses(markdownField.name, "prose prose-sm", readOnly && "readonly", className);
        setTooltip(dom, { tooltip });
        if (readOnly) dom.contentEditable = "false";
        else dom.removeAttribute("contenteditable");
      };
      return fieldView(node, { dom, contentDOM: dom, draw });
    },
});
