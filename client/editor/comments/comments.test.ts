/*
 * Checks that comments stay with their text while a shared document changes, and that the marked
 * text opens its threads. The tests work on two editors whose Yjs documents pass updates to each
 * other: an anchor is made from a selection in one, shown there as a highlight, and compared with
 * the text after an edit. An anchor is resolved on the spot from the current state, whereas
 * highlights may catch up a moment later, which is why they are polled after edits.
 */
import type { Editor } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { yUndoPluginKey } from "@tiptap/y-tiptap";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { applyUpdate, Doc } from "yjs";
import type { CommentAnchor } from "@/api/types";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { getCommentAnchorFromSelection, resolveCommentAnchor } from "./comment-anchor";
import { setCommentThreadHighlights } from "./comment-highlights";

function openShared(document: Doc): Editor {
  return openEditor({
    extensions: [
      ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
      Collaboration.configure({ document }),
    ],
  });
}

/** Two windows in one document. */
function openTwice(markdown: string) {
  const [one, other] = [new Doc(), new Doc()];
  // Updates are applied at once, so both documents agree as soon as an edit returns. The origin
  // `network` marks what came from the other side and keeps it from being sent back.
  const connect = (from: Doc, to: Doc) =>
    from.on("update", (update, origin) => origin !== "network" && applyUpdate(to, update, "network"));
  connect(one, other);
  connect(other, one);
  const [ana, ben] = [openShared(one), openShared(other)];
  // Has to follow both `connect` calls: the second editor gets its text only through the updates.
  setEditorMarkdown(ana, markdown);
  return { ana, ben };
}

/**
 * Finds the first text node that holds all the words; words that run across differently marked
 * nodes are not found, and `from` stays -1. In "We keep the old importer for a month." the node
 * begins at 1 and `the old importer` at index 8, which gives 9 to 25.
 */
function placeOf(editor: Editor, words: string) {
  let from = -1;
  editor.state.doc.descendants((node, position) => {
    const index = node.text?.indexOf(words) ?? -1;
    if (index >= 0 && from < 0) from = position + index;
  });
  return { from, to: from + words.length };
}

/**
 * Comments from the start of one phrase to the end of another, and leaves that text selected in
 * the editor.
 */
function commentOn(editor: Editor, from: string, to = from): CommentAnchor {
  editor.commands.setTextSelection({ from: placeOf(editor, from).from, to: placeOf(editor, to).to });
  const anchor = getCommentAnchorFromSelection(editor);
  if (!anchor) throw new Error("Nobody can comment there");
  return anchor;
}

function textOf(editor: Editor, anchor: CommentAnchor): string | null {
  const range = resolveCommentAnchor(editor.state, anchor);
  return range && editor.state.doc.textBetween(range.from, range.to, "\n");
}

/**
 * Reads the drawn page, not the plugin's state. Each element counts by itself, so a comment across
 * two paragraphs gives two texts.
 */
const marked = ({ view }: Editor, thread = "chat_1") =>
  [...view.dom.querySelectorAll(`[data-comment-thread=${thread}]`)].map(({ textContent }) => textContent);

const replace = (editor: Editor, words: string, text: string) =>
  editor.commands.insertContentAt(placeOf(editor, words), text);

// An anchor can survive in two ways: by its letters, or by its quote if that stands exactly once
// in the document. The quote here has 16 characters, enough for that search, which wants 10. With
// `very` typed inside, the quote no longer matches and only the letters lead back.
test.each<[string, (editor: Editor) => void, string | null]>([
  [
    "text typed around it",
    (editor) => replace(editor, "the old importer", "(the old importer)"),
    "the old importer",
  ],
  ["a letter before it", (editor) => editor.commands.insertContentAt(1, "x"), "the old importer"],
  [
    "a letter right behind it",
    (editor) => editor.commands.insertContentAt(placeOf(editor, "the old importer").to, "s"),
    "the old importer",
  ],
  ["text typed inside it", (editor) => replace(editor, "old", "very old"), "the very old importer"],
  [
    "its first word deleted",
    (editor) => editor.commands.deleteRange(placeOf(editor, "the ")),
    "old importer",
  ],
  ["all of it deleted", (editor) => editor.commands.deleteRange(placeOf(editor, "the old importer")), null],
  [
    "its line made a heading",
    (editor) => editor.chain().setTextSelection(3).setHeading({ level: 2 }).run(),
    "the old importer",
  ],
  [
    "its line split in front of it",
    (editor) => editor.chain().setTextSelection(placeOf(editor, "the old importer").from).splitBlock().run(),
    "the old importer",
  ],
])("a comment and %s", async (_, change, text) => {
  const { ana, ben } = openTwice("We keep the old importer for a month.\n\nNothing else.");
  const anchor = commentOn(ana, "the old importer");
  setCommentThreadHighlights(ana, { threads: [{ id: "chat_1", anchor }], activeId: null, onOpen: () => {} });
  expect(marked(ana)).toEqual(["the old importer"]);
  // The edit is made in the other editor, so it reaches the highlights as somebody else's change.
  change(ben);
  expect([textOf(ana, anchor), textOf(ben, anchor)]).toEqual([text, text]);
  await expect.poll(() => marked(ana)).toEqual(text === null ? [] : [text]);
});

test.each<[string, string, [string, string?], string[]]>([
  [
    "two paragraphs",
    "One first line.\n\nOne second line.",
    ["first", "second"],
    ["first line.", "One second"],
  ],
  ["a mention between words", "Ask [@Ben](/users/user_ben) again.", ["Ask", "again"], ["Ask ", " again"]],
])("a comment on %s marks the text alone", (_, markdown, words, texts) => {
  const { ana } = openTwice(markdown);
  const anchor = commentOn(ana, ...words);
  setCommentThreadHighlights(ana, { threads: [{ id: "chat_1", anchor }], activeId: null, onOpen: () => {} });
  expect(marked(ana)).toEqual(texts);
  // The quote puts a line feed between paragraphs, while a mention adds nothing to it: `Ask ` and
  // ` again` meet with two blanks between them.
  expect(anchor.quoted_text).toBe(texts.join(texts[0]?.endsWith(".") ? "\n" : ""));
});

test("nobody can comment on a reference, on nothing, or on a document that isn't shared", () => {
  const { ana } = openTwice("[it says](/m/memo_1?cited_text=yes)");
  ana.commands.selectAll();
  expect(getCommentAnchorFromSelection(ana)).toBeNull();
  ana.commands.setTextSelection(2);
  expect(getCommentAnchorFromSelection(ana)).toBeNull();
  const alone = openEditor({ content: "some text" });
  alone.commands.selectAll();
  expect(getCommentAnchorFromSelection(alone)).toBeNull();
});

test("an anchor that can't be read leads nowhere", () => {
  const { ana } = openTwice("Some text.");
  for (const start of ["", "?", btoa("anything")]) {
    // The quote `text` does stand in the document, but with 4 characters it is too short to be
    // searched for. The result therefore depends on the unreadable places alone.
    expect(resolveCommentAnchor(ana.state, { start, end: start, quoted_text: "text" })).toBeNull();
  }
});

test("undoing a deletion brings the comment back to its text", async () => {
  const { ana } = openTwice("Keep the old importer.");
  const anchor = commentOn(ana, "old");
  setCommentThreadHighlights(ana, { threads: [{ id: "chat_1", anchor }], activeId: null, onOpen: () => {} });
  // Makes the deletion an undo step of its own; otherwise the undo could take back the opening
  // text with it.
  yUndoPluginKey.getState(ana.state)?.undoManager.stopCapturing();
  ana.commands.deleteRange(placeOf(ana, "old "));
  await expect.poll(() => marked(ana)).toEqual([]);
  ana.commands.undo();
  // The quote `old` is too short to be searched for, so the mark can only return through the
  // letters. A thread without marks is looked up again once edits have rested for 300 ms.
  await expect.poll(() => marked(ana)).toEqual(["old"]);
});

test("clicks and keys open a thread and leave the text as it is", async () => {
  const { ana } = openTwice("We keep the old importer for a month.");
  const onOpen = vi.fn();
  const anchor = commentOn(ana, "old importer");
  setCommentThreadHighlights(ana, { threads: [{ id: "chat_1", anchor }], activeId: null, onOpen });
  const text = ana.getText();
  // Looked up anew for each use, since an edit may redraw the element.
  const mark = () => ana.view.dom.querySelector<HTMLElement>("[data-comment-thread]") ?? ana.view.dom;

  await userEvent.click(mark());
  expect(onOpen.mock.calls).toEqual([["chat_1"]]);
  // Who clicks into the text goes on writing there.
  expect(document.activeElement).toBe(ana.view.dom);
  await userEvent.keyboard(" ");
  expect(onOpen).toHaveBeenCalledTimes(1);
  expect(ana.getText()).toHaveLength(text.length + 1);

  // Focus that comes without a mouse press stays on the mark, as with Tab. Space and Enter then
  // open the thread once each, which makes three calls with the click, and neither key changes the
  // text.
  mark().focus();
  await userEvent.keyboard(" {Enter}");
  expect(onOpen).toHaveBeenCalledTimes(3);
  expect(ana.getText()).toHaveLength(text.length + 1);
});

test("of several threads on the same words the closest opens first, and each click the next", async () => {
  const { ana } = openTwice("We keep the old importer for a month.");
  const anchors = {
    long: commentOn(ana, "We keep the old importer"),
    inside: commentOn(ana, "old"),
    same: commentOn(ana, "We keep"),
  };
  const threads = Object.entries(anchors).map(([id, anchor]) => ({ id, anchor }));
  const opened: string[] = [];
  const show = (activeId: string | null) => {
    const onOpen = (id: string) => {
      opened.push(id);
      // Makes the opened thread the active one, from which the next click counts on. Without this,
      // each click would open the shortest again.
      show(id);
    };
    setCommentThreadHighlights(ana, { threads, activeId, onOpen });
  };
  show(null);
  expect(["long", "inside", "same"].map((id) => marked(ana, id).join(""))).toEqual([
    "We keep the old importer",
    "old",
    "We keep",
  ]);
  const press = async (id: string) => {
    const mark = ana.view.dom.querySelector(`[data-comment-thread=${id}]`);
    if (mark) await userEvent.click(mark);
  };
  // The texts have 24, 3 and 7 characters. On `old` the order is inside, long, and two clicks open
  // them in turn. On `We keep` it is same, long: `long` is still active and stands last, so the
  // third click wraps round to `same`, and the fourth opens `long`.
  for (const id of ["inside", "inside", "same", "same"]) await press(id);
  expect(opened).toEqual(["inside", "long", "same", "long"]);
});
