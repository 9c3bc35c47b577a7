/*
 * Checks that a drop moves the present state of what is dragged, not the state at the start of the
 * drag. Two editors share a document: one holds a drag while the other writes, and then the drop
 * is sent as a DOM event.
 */
import { NodeSelection, TextSelection } from "@tiptap/pm/state";
import { expect, test } from "vitest";
import { openTogether, type TogetherWindow } from "@/client/testing/open-together";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/** Ana drags a block or words of "One", "Two", "Three" to the top, and Ben writes meanwhile. */
function drag(from: number, to: number, write: (ben: TogetherWindow["editor"]) => void): string {
  const [ana, ben] = openTogether({}, {}) as [TogetherWindow, TogetherWindow];
  ana.editor.commands.setContent("<p>One</p><p>Two</p><p>Three</p>");
  const { view } = ana.editor;
  const { doc, tr } = view.state;
  // A position at depth 0 lies between blocks, so a whole block is dragged; deeper ones select
  // words.
  const isBlock = doc.resolve(from).depth === 0;
  const selection = isBlock ? NodeSelection.create(doc, from) : TextSelection.create(doc, from, to);
  view.dispatch(tr.setSelection(selection));
  // Set by hand, in place of the dragstart event that would fill it.
  view.dragging = { slice: selection.content(), move: true };
  write(ben.editor);

  const { left, top } = view.coordsAtPos(1);
  const place = { clientX: left, clientY: top + 2, dataTransfer: new DataTransfer() };
  view.dom.dispatchEvent(new DragEvent("drop", { ...place, bubbles: true, cancelable: true }));
  expect(getEditorMarkdown(ben.editor)).toBe(getEditorMarkdown(ana.editor));
  return getEditorMarkdown(ana.editor);
}

/**
 * "One" takes 0 to 5, "Two" 5 to 10.
 */
const [TWO, BEHIND_TWO] = [5, 10];

test("what others write while somebody drags is moved along, and stays where it isn't dragged", () => {
  const writeInIt = () =>
    drag(TWO, BEHIND_TWO, (ben) => {
      // Written from the back to the front, so that no insertion shifts the places of the next
      // ones.
      ben.commands.insertContentAt(9, " and a half");
      ben.commands.insertContentAt(4, " above");
      ben.commands.insertContentAt(0, "<p>Zero</p>");
    });
  expect(writeInIt()).toBe("Two and a half\n\nZero\n\nOne above\n\nThree");
  // Dragged words leave their paragraph behind, empty.
  expect(drag(TWO + 1, TWO + 4, (ben) => ben.commands.insertContentAt(TWO + 2, "h"))).toBe(
    "ThwoOne\n\n\n\nThree",
  );
});

test("what others have removed meanwhile is dropped nowhere", () => {
  const remove = (ben: TogetherWindow["editor"]) => ben.commands.deleteRange({ from: TWO, to: BEHIND_TWO });
  expect(drag(TWO, BEHIND_TWO, remove)).toBe("One\n\nThree");
});
