/*
 * Replaces typed signs with arrows in two stages. Input rules make "←" and "→"; a plugin then
 * turns "←" followed by ">" into "↔" and remembers where, so that Backspace can undo just that
 * step.
 */
import { Extension, textInputRule } from "@tiptap/core";
import { type EditorState, Plugin, PluginKey } from "@tiptap/pm/state";

/** The position at which "↔" was just made, kept until the next edit or move of the caret. */
const madeArrow = new PluginKey<number | null>("bidirectionalArrow");

/** Turns typed "<-" and "->" into arrows. */
export const arrows = Extension.create({
  name: "arrows",
  // The lookbehind leaves "-->" alone. "<->" never reaches the second rule whole, as its "<-" is
  // already "←" when ">" is typed.
  addInputRules: () => [
    textInputRule({ find: /<-$/, replace: "←" }),
    textInputRule({ find: /(?<!-)->$/, replace: "→" }),
  ],
});

/** Makes "↔" of an arrow to the left and ">". Backspace right after it gives the three signs back. */
export const bidirectionalArrow = Extension.create({
  name: "bidirectionalArrow",
  priority: 110,
  // Priority 110 is above Tiptap's default of 100, so this is asked before ordinary Backspace
  // handlers; `false` passes the key on to them.
  addKeyboardShortcuts() {
    return {
      Backspace: () => {
        const { state, view } = this.editor;
        const position = madeArrow.getState(state);
        if (position == null || !isArrowBeforeCaret(state, position, "↔")) return false;
        view.dispatch(state.tr.insertText("<->", position, position + 1));
        return true;
      },
    };
  },
  addProseMirrorPlugins: () => [
    new Plugin<number | null>({
      key: madeArrow,
      state: {
        init: () => null,
        apply(transaction, position) {
          // Has to come first: the transaction that makes "↔" changes the document too, and would
          // otherwise clear the position it sets.
          const made: number | undefined = transaction.getMeta(madeArrow);
          if (made !== undefined) return made;
          return transaction.docChanged || transaction.selectionSet ? null : position;
        },
      },
      props: {
        handleTextInput(view, from, to, text) {
          // With the caret at 5 behind "←", `position` is 4. "↔" replaces 4 to 5 and the caret
          // stays at 5, just where Backspace expects it.
          const position = from - 1;
          if (text !== ">" || from !== to || !isArrowBeforeCaret(view.state, position, "←")) return false;
          view.dispatch(view.state.tr.insertText("↔", position, from).setMeta(madeArrow, position));
          return true;
        },
      },
    }),
  ],
});

function isArrowBeforeCaret({ selection, doc }: EditorState, position: number, arrow: string): boolean {
  if (!selection.empty || position < 0 || selection.from !== position + 1) return false;
  return !selection.$from.parent.type.spec.code && doc.textBetween(position, position + 1) === arrow;
}
