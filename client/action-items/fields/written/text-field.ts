/*
 * Draws a plain text field and keeps typing, deleting and pasting from breaking it up. The key
 * handlers and the paste hook first ask `fieldOf` whether the selection starts in such a field,
 * and leave everything alone if it doesn't. A handler that returns true ends the key press there;
 * false lets other handlers have it.
 */
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey } from "@tiptap/pm/state";
import { classWriter, fieldView, setData, setTooltip } from "@/client/action-items/fields/field-view";
import { type TextFieldAttributes, textField } from "@/shared/document/schema/action-items/field-nodes";
import { moveBetweenControls } from "./move-between-controls";

/** A plain text in a card, written in place. */
export const textFieldView = textField.extend({
  addNodeView:
    () =>
    ({ node }) => {
      const dom = document.createElement("div");
      const setClasses = classWriter(dom);
      const draw = (next: Node) => {
        const { className, readOnly, placeholder, tooltip } = next.attrs as TextFieldAttributes;
        // Worked out on each draw, since the class for an empty field depends on the content and
        // not on an attribute.
        const isEmpty = next.content.size === 0;
        setClasses(textField.name, readOnly && "readonly", isEmpty && "zr_text-empty", className);
        setData(dom, "placeholder", placeholder);
        setTooltip(dom, { tooltip });
        // Inherited otherwise: whether the whole document can be changed is the editor's word.
        if (readOnly) dom.contentEditable = "false";
        else dom.removeAttribute("contenteditable");
      };
      return fieldView(node, { dom, contentDOM: dom, draw });
    },

  addKeyboardShortcuts() {
    const { editor } = this;
    const breakLine = () => {
      const field = fieldOf(editor.state);
      if (!field) return false;
      // Without line breaks Enter does nothing, yet still counts as handled below, or the default
      // would split the field.
      if (field.attrs.allowLineBreaks)
        editor.view.dispatch(editor.state.tr.insertText("\n").scrollIntoView());
      return true;
    };
    // An empty line would become a block of another kind, and the card would lose its field.
    const stayInField = () => fieldOf(editor.state)?.content.size === 0;
    return {
      Enter: breakLine,
      "Shift-Enter": breakLine,
      "Mod-Enter": () => fieldOf(editor.state) !== null,
      Backspace: stayInField,
      "Mod-Backspace": stayInField,
      Delete: stayInField,
      // Inside a field this is handled even at the last control, so focus doesn't jump out of the
      // editor.
      Tab: () => leaveField(editor, 1),
      "Shift-Tab": () => leaveField(editor, -1),
    };
  },

  addProseMirrorPlugins() {
    const { editor } = this;
    return [
      new Plugin({
        key: new PluginKey("oneLineFields"),
        props: {
          transformPastedText(text) {
            const field = fieldOf(editor.state);
            // For a one-line field " a \n  b " is first trimmed and then becomes "a b": each break
            // goes, with the spaces around it, for a single space.
            return field && !field.attrs.allowLineBreaks ? text.trim().replace(/\s*\n\s*/g, " ") : text;
          },
        },
      }),
    ];
  },
});

function leaveField(editor: Editor, direction: 1 | -1): boolean {
  return fieldOf(editor.state) !== null && moveBetweenControls(editor, direction);
}

/** The field that somebody writes in. */
function fieldOf({ selection }: EditorState): Node | null {
  // Looking at the direct parent is enough for text that stands in the field itself. With no such
  // parent the result is null.
  const { parent } = selection.$from;
  return parent.type.name === textField.name ? parent : null;
}
