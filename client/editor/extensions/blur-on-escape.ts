import { Extension } from "@tiptap/core";

/** Escape leaves the editor, once nothing else has a use for it. Tab then goes on behind the whole text. */
export const blurOnEscape = Extension.create({
  name: "blurOnEscape",
  priority: 1,
  addKeyboardShortcuts() {
    return {
      Escape: () => {
        const text = this.editor.view.dom;
        // The command waits for the next frame, and a quick Tab would still count as text.
        text.blur();
        skipWithNextTab(text);
        return this.editor.commands.blur();
      },
    };
  },
});

/** The browser would look for the next stop where the focus was: among the controls inside the text. */
function skipWithNextTab(text: HTMLElement): void {
  const end = new AbortController();
  const skip = ({ key }: KeyboardEvent) => {
    if (key !== "Tab") return;
    text.inert = true;
    setTimeout(() => {
      text.inert = false;
    });
    end.abort();
  };
  window.addEventListener("keydown", skip, { signal: end.signal });
  // The editor itself loses the focus in a moment: what counts is where it goes next.
  window.addEventListener("focusin", () => end.abort(), { signal: end.signal });
}
