import { Extension } from "@tiptap/core";

/** Whoever writes stays in the text: Tab does what a block does with it, and nothing where none uses it. */
export const tabInText = Extension.create({
  name: "tabInText",
  priority: 1,
  addKeyboardShortcuts: () => ({ Tab: () => true, "Shift-Tab": () => true }),
});
