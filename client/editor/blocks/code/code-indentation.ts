import { Extension } from "@tiptap/core";
import { type EditorState, TextSelection, type Transaction } from "@tiptap/pm/state";

const INDENTATION = "  ";

/** Tab and Shift+Tab move the selected lines of code, and touch no other letter of them. */
export const codeIndentation = Extension.create({
  name: "codeIndentation",
  addKeyboardShortcuts() {
    return {
      Tab: () => this.editor.commands.command(({ state, tr }) => indent(state, tr)),
      "Shift-Tab": () => this.editor.commands.command(({ state, tr }) => outdent(state, tr)),
    };
  },
});

function indent(state: EditorState, transaction: Transaction): boolean {
  const lines = selectedLines(state);
  if (state.selection.empty && lines.length > 0) {
    transaction.insertText(INDENTATION);
    return true;
  }
  for (const line of lines) transaction.insertText(INDENTATION, transaction.mapping.map(line));
  return lines.length > 0;
}

function outdent(state: EditorState, transaction: Transaction): boolean {
  const lines = selectedLines(state);
  for (const line of lines) {
    const start = state.doc.textBetween(line, state.doc.resolve(line).end()).slice(0, INDENTATION.length);
    const width = /^(?:\t| *)/.exec(start)?.[0].length ?? 0;
    transaction.delete(transaction.mapping.map(line), transaction.mapping.map(line + width));
  }
  return lines.length > 0;
}

/** The positions at which the selected lines of code begin; none outside of code. */
function selectedLines({ selection }: EditorState): number[] {
  const { $from, $to } = selection;
  const { type } = $from.parent;
  // The plain texts of cards are read like code, too, but Tab leaves them.
  const isCode = type.spec.code && !type.isInGroup("layout");
  if (!(selection instanceof TextSelection && isCode && $from.sameParent($to))) return [];
  const start = $from.start();
  const code = $from.parent.textContent;
  const first = code.lastIndexOf("\n", $from.parentOffset - 1) + 1;
  const rest = [...code.slice(0, $to.parentOffset).matchAll(/\n/g)].map(({ index }) => index + 1);
  return [first, ...rest.filter((line) => line > first)].map((line) => start + line);
}
