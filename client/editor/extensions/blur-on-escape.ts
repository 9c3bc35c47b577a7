import { Extension } from "@tiptap/core";

/** Escape leaves the editor, once nothing else has a use for it. */
export const blurOnEscape = Extension.create({
  name: "blurOnEscape",
  priority: 1,
  addKeyboardShortcuts() {
    return { Escape: () => this.editor.commands.blur() };
  },
});
