import { Extension } from "@tiptap/core";

/** With Caps Lock on, the keys that redo would else be taken for those that undo once there is nothing to redo. */
export const redoKeys = Extension.create({
  name: "redoKeys",
  priority: 1100,
  addKeyboardShortcuts() {
    return {
      "Shift-Mod-z": () => {
        this.editor.commands.redo?.();
        return true;
      },
    };
  },
});
