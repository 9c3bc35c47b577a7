import { Editor } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { StarterKit } from "@tiptap/starter-kit";
import { afterEach, expect, test } from "vitest";
import { applyUpdate, Doc } from "yjs";
import { steadyCaret } from "./steady-caret";

const editors: Editor[] = [];

afterEach(() => {
  for (const editor of editors.splice(0)) editor.destroy();
});

function open(document: Doc): Editor {
  const extensions = [
    StarterKit.configure({ undoRedo: false }),
    Collaboration.configure({ document }),
    steadyCaret,
  ];
  const editor = new Editor({ extensions });
  editors.push(editor);
  return editor;
}

/** Two windows in one document, each of which hears of the other's changes at once. */
function openTwice(html: string): [Editor, Editor] {
  const [one, other] = [new Doc(), new Doc()];
  one.on("update", (update, origin) => origin !== other && applyUpdate(other, update, one));
  other.on("update", (update, origin) => origin !== one && applyUpdate(one, update, other));
  const ana = open(one);
  const ben = open(other);
  ana.commands.setContent(html);
  return [ana, ben];
}

const write = (editor: Editor, text: string) => editor.view.dispatch(editor.state.tr.insertText(text));

test.each([
  ["in one line", "<p>x</p>", 1, 2],
  ["in a heading", "<h2>ab</h2>", 2, 3],
  ["where another line reads alike", "<p>x</p><p>x</p>", 1, 2],
])("two people write at the same time %s", (_, html, anasPlace, bensPlace) => {
  const [ana, ben] = openTwice(html);
  ana.commands.setTextSelection(anasPlace);
  ben.commands.setTextSelection(bensPlace);
  for (const letter of "123") {
    write(ana, letter);
    write(ben, letter);
  }
  const before = html.replace(/<[^>]*>/g, "");
  const text = ana.state.doc.firstChild?.textContent ?? "";
  expect(text.match(/123/g), `${before} became ${text}`).toHaveLength(2);
  expect(ben.getJSON()).toEqual(ana.getJSON());
});

test("the caret stays in its block when somebody turns that into a heading", () => {
  const [ana, ben] = openTwice("<p>first</p><p>second</p>");
  ben.commands.setTextSelection(11);
  ana.chain().setTextSelection(9).setHeading({ level: 2 }).run();
  expect(ben.state.selection.$head.parent.textContent).toBe("second");
});

test("one's own words are undone as they were written, whatever somebody else wrote meanwhile", () => {
  const [ana, ben] = openTwice("<h2>ab</h2>");
  ana.commands.setTextSelection(3);
  ben.commands.setTextSelection(1);
  // What was there before is no part of it.
  ana.view.dispatch(ana.state.tr.setMeta("addToHistory", false).insertText(" "));
  for (const letter of "123") {
    write(ana, letter);
    write(ben, letter);
  }
  ana.commands.undo();
  expect(ana.getText().trim()).toBe("123ab");
});
