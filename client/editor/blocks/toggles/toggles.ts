import "./toggles.css";
import { Extension, type Extensions } from "@tiptap/core";
import { DetailsContent, DetailsSummary } from "@tiptap/extension-details";
import { type EditorState, TextSelection, type Transaction } from "@tiptap/pm/state";
import { details } from "@/shared/document/schema/document-schema";

const enterKey = Extension.create({
  name: "enterToggle",
  priority: 101,
  addKeyboardShortcuts() {
    return { Enter: () => this.editor.commands.command(({ state, tr }) => enterEmptyToggle(state, tr)) };
  },
});

/** Blocks that can be closed under their title. One that was left open is drawn open from the start. */
export const toggles: Extensions = [
  details.configure({ openWithoutDelay: true }),
  DetailsContent,
  DetailsSummary,
  enterKey,
];

/** From its title Enter leads to the empty line of a new toggle. One line more would stay behind as its last. */
function enterEmptyToggle({ selection: { $from, empty } }: EditorState, tr: Transaction): boolean {
  if (!empty || $from.parent.type.name !== DetailsSummary.name) return false;
  const toggle = $from.node(-1);
  const firstLine = toggle.lastChild?.firstChild;
  if (!toggle.attrs.open || firstLine?.type.name !== "paragraph" || firstLine.content.size > 0) return false;
  // Behind the title the content begins, and in it the line.
  tr.setSelection(TextSelection.create(tr.doc, $from.after() + 2)).scrollIntoView();
  return true;
}
