import { Extension } from "@tiptap/core";
import type { EditorState } from "@tiptap/pm/state";
import { markdownField } from "@/shared/document/schema/action-items/field-nodes";
import { moveBetweenControls } from "./move-between-controls";

/** Where no list, table or code uses Tab, it goes on from a formatted text as from a plain one. */
export const tabFromMarkdown = Extension.create({
  name: "tabFromMarkdown",
  priority: 1,
  addKeyboardShortcuts() {
    const { editor } = this;
    const leave = (direction: 1 | -1) => () =>
      isInMarkdown(editor.state) && moveBetweenControls(editor, direction);
    return { Tab: leave(1), "Shift-Tab": leave(-1) };
  },
});

function isInMarkdown({ selection: { $from } }: EditorState): boolean {
  for (let depth = $from.depth; depth > 0; depth--) {
    if ($from.node(depth).type.name === markdownField.name) return true;
  }
  return false;
}
