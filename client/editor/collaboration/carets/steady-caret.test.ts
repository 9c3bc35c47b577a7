/*
 * Tests that a caret, and letters typed at the same moment, keep their place while another window
 * edits the same document. Two Yjs documents, each under its own editor, play the windows and pass
 * updates to each other in memory. An update arrives at once, or waits in a queue while `apart`
 * runs, which is how edits are made to cross. `apart` also notes how much each window had written
 * before, from which the extension tells which letters the other side can't know. The reload test
 * does without this and copies document states by hand.
 */
import { type ChainedCommands, Editor } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { afterEach, expect, test } from "vitest";
import {
  applyUpdate,
  Doc,
  decodeStateVector,
  encodeStateAsUpdate,
  encodeStateVector,
  getState,
  mergeUpdates,
} from "yjs";
import { type SeenCounts, SeenLetters } from "@/client/editor/collaboration/provider/seen-letters";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { getEditorMarkdown, setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { steadyCaret } from "./steady-caret";

const editors: Editor[] = [];
/**
 * Read anew at each change through `getSeen`. A document without an entry gets a count of 0 for
 * its own author, so that everything this window wrote passes for unknown to the others.
 */
const seen = new WeakMap<Doc, SeenCounts>();

afterEach(() => {
  // `splice(0)` empties the list while handing out what was in it, so that no editor is destroyed
  // a second time after the next test.
  for (const editor of editors.splice(0)) editor.destroy();
});

function open(document: Doc): Editor {
  const extensions = [
    ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
    Collaboration.configure({ document }),
    steadyCaret.configure({ getSeen: () => seen.get(document) ?? new Map([[document.clientID, 0]]) }),
  ];
  const editor = new Editor({ extensions });
  editors.push(editor);
  return editor;
}

/** Two windows in one document. Each hears of the other's changes at once, or after what is done `apart`. */
function openTwice() {
  const [one, other] = [new Doc(), new Doc()];
  const onTheWay = new Map<Doc, Uint8Array[]>();
  let isApart = false;
  const deliver = (to: Doc) => {
    const updates = onTheWay.get(to) ?? [];
    // Taken out of the queue before it is applied: an editor may answer what it receives, that
    // answer may bring another, and deleting afterwards would lose it.
    onTheWay.delete(to);
    // Merged, so that several updates arrive as one change, as they would after a lost connection.
    if (updates.length > 0) applyUpdate(to, mergeUpdates(updates), "network");
  };
  const connect = (from: Doc, to: Doc) =>
    from.on("update", (update, origin) => {
      // What came from the other window isn't sent back to it. What an editor writes in answer has
      // another origin and does go out.
      if (origin === "network") return;
      onTheWay.set(to, [...(onTheWay.get(to) ?? []), update]);
      if (!isApart) deliver(to);
    });
  connect(one, other);
  connect(other, one);
  const [ana, ben] = [open(one), open(other)];
  const apart = (work: () => void) => {
    for (const document of [one, other]) {
      // The state is the clock that the author's next letter gets. With 12 written so far, an "A"
      // typed in `work` has clock 12, which isn't below the count, and so is unseen.
      seen.set(document, new Map([[document.clientID, getState(document.store, document.clientID)]]));
    }
    isApart = true;
    work();
    // What one window answers to a change reaches the other once that is through.
    while (onTheWay.size > 0) for (const document of [one, other]) deliver(document);
    // Only now, so that answers given during the loop are queued for its next round instead of
    // being applied in the middle of a delivery.
    isApart = false;
  };
  return { ana, ben, apart };
}

const write = (editor: Editor, text: string) => editor.view.dispatch(editor.state.tr.insertText(text));

/** Puts the caret behind the first such words. */
function placeBehind(editor: Editor, words: string): void {
  const places: number[] = [];
  editor.state.doc.descendants((node, position) => {
    // Empty words are found at index 0, which puts the caret at the start of the first line.
    const index = node.isTextblock ? node.textContent.indexOf(words) : -1;
    // A node's position lies in front of it, and 1 more leads inside. In "zero", "one two" the
    // second paragraph is at 6, so behind "one t" is 6 + 1 + 0 + 5 = 12. This counts letters, so
    // it holds for lines of plain text.
    if (index >= 0) places.push(position + 1 + index + words.length);
  });
  editor.commands.setTextSelection(places[0] ?? 0);
}

type Work = (ben: Editor) => void;

const enterBehind =
  (words: string): Work =>
  (ben) => {
    placeBehind(ben, words);
    ben.commands.splitBlock();
  };

const erase =
  (words: string): Work =>
  (ben) => {
    placeBehind(ben, words);
    const { from } = ben.state.selection;
    // The caret stands behind the words, so they begin their own length before it: "e tw" in "one
    // two" goes from 3 to 7.
    ben.commands.deleteRange({ from: from - words.length, to: from });
  };

/** Does something to the line with the first letter, as people do from a menu. */
const inLine =
  (command: (line: ChainedCommands) => ChainedCommands): Work =>
  (ben) => {
    ben.commands.focus("start");
    command(ben.chain()).run();
  };

const inTurn =
  (...steps: Work[]): Work =>
  (ben) => {
    // Each step starts from the caret that the one before has left: after Enter, "new " lands in
    // the lower line.
    for (const step of steps) step(ben);
  };

/** Where Ana writes stands a line: she types "AB" while Ben makes his change, and "C" when she has heard of it. */
test.each<[string, string, Work, string]>([
  ["presses Enter before the letters", "one t|wo", enterBehind("on"), "on\n\ne tABCwo"],
  ["presses Enter behind the letters", "one t|wo", enterBehind("one tw"), "one tABCw\n\no"],
  ["presses Enter right there", "one| two", enterBehind("one"), "oneABC\n\n&#32;two"],
  ["moves the line down", "|one two", enterBehind(""), "\n\nABCone two"],
  ["presses Enter twice", "one t|wo", inTurn(enterBehind("one"), enterBehind("o")), "o\n\nne\n\n&#32;tABCwo"],
  [
    "goes on writing below",
    "one t|wo",
    inTurn(enterBehind("one "), (ben) => write(ben, "new ")),
    "one\n\nnew tABCwo",
  ],
  ["makes it a list", "one t|wo", inLine((line) => line.toggleBulletList()), "- one tABCwo"],
  ["makes a list a numbered one", "- one t|wo", inLine((line) => line.toggleOrderedList()), "1. one tABCwo"],
  ["makes a list plain text", "- one t|wo", inLine((line) => line.toggleBulletList()), "one tABCwo"],
  ["makes it a quote", "one t|wo", inLine((line) => line.setBlockquote()), "> one tABCwo"],
  ["makes it a heading", "one t|wo", inLine((line) => line.setHeading({ level: 2 })), "## one tABCwo"],
  [
    "joins it with the line above",
    "zero\n\none t|wo",
    inTurn(
      (ben) => placeBehind(ben, "zero"),
      (ben) => ben.commands.joinForward(),
    ),
    "zeroone tABCwo",
  ],
  ["deletes the words around", "one t|wo", erase("e tw"), "onABCo"],
  ["deletes the line", "zero\n\none t|wo\n\nthree", erase("one two"), "zero\n\nABC\n\nthree"],
  [
    "deletes the line with its block",
    "zero\n\none t|wo\n\nthree",
    inTurn(
      (ben) => placeBehind(ben, "one"),
      (ben) => ben.commands.deleteNode("paragraph"),
    ),
    "zero\n\nABC\n\nthree",
  ],
])("a sentence goes on where it was begun when a colleague %s", (_, before, change, after) => {
  const { ana, ben, apart } = openTwice();
  // Written before `apart`, so that both windows begin with the same text and its letters count as
  // seen.
  setEditorMarkdown(ana, before.replace("|", ""));
  // Finds the words between the bar and the start of its line, without a list mark: "one t" for "-
  // one t|wo". With nothing before the bar the caret goes to the very start.
  placeBehind(ana, /\w[\w ]*(?=\|)/.exec(before)?.[0] ?? "");
  apart(() => {
    write(ana, "A");
    write(ana, "B");
    change(ben);
  });
  // Typed without placing the caret again, so it shows where the caret itself has ended up, not
  // just where "AB" went.
  write(ana, "C");
  expect(getEditorMarkdown(ana)).toBe(after);
  expect(ben.getJSON()).toEqual(ana.getJSON());
});

test.each<[string, string, Work, Work, string]>([
  [
    "one nests the item that the other leaves alone in its list",
    "- ab\n- cd",
    inTurn(
      (ana) => placeBehind(ana, "cd"),
      (ana) => write(ana, "A"),
      (ana) => ana.commands.sinkListItem("listItem"),
      (ana) => ana.commands.joinBackward(),
    ),
    inLine((line) => line.liftListItem("listItem")),
    "ab cdA",
  ],
  [
    "both write in a line that one makes a list",
    "one two",
    inTurn(
      (ana) => placeBehind(ana, "on"),
      (ana) => write(ana, "A"),
      (ana) => ana.commands.toggleBulletList(),
    ),
    inTurn(
      (ben) => placeBehind(ben, "tw"),
      (ben) => write(ben, "B"),
      (ben) => placeBehind(ben, ""),
      (ben) => write(ben, "C"),
    ),
    "ConAe twBo",
  ],
])("no words are lost or moved when two people change a text apart: %s", (_, before, anas, bens, after) => {
  const { ana, ben, apart } = openTwice();
  setEditorMarkdown(ana, before);
  apart(() => {
    anas(ana);
    bens(ben);
  });
  // Blocks are joined by spaces and runs of them shortened, so that words and their order count,
  // whatever blocks hold them. "onAe two" and "Cone twBo" must give "ConAe twBo".
  expect(ana.getText({ blockSeparator: " " }).trim().replace(/\s+/g, " ")).toBe(after);
  expect(ben.getJSON()).toEqual(ana.getJSON());
});

test("letters typed without a connection, before a reload, stay in a line that a colleague has made a heading", () => {
  const [before, service, reloaded] = [new Doc(), new Doc(), new Doc()];
  const ana = open(before);
  setEditorMarkdown(ana, "one two\n\nthree");
  // Copied before "AB" is typed, so the service lacks these two letters.
  applyUpdate(service, encodeStateAsUpdate(before), "network");
  placeBehind(ana, "one t");
  write(ana, "AB");
  const ben = open(service);
  inLine((line) => line.setHeading({ level: 2 }))(ben);

  // The new window is another author, and its caret stands elsewhere.
  applyUpdate(reloaded, encodeStateAsUpdate(before), "copy");
  const letters = new SeenLetters(reloaded);
  seen.set(reloaded, letters.counts);
  const again = open(reloaded);
  placeBehind(again, "three");
  // Has to come before the service's document is applied, while the reloaded copy still differs
  // from it by just what the service never got.
  letters.compare(decodeStateVector(encodeStateVector(service)));
  applyUpdate(reloaded, encodeStateAsUpdate(service), "network");
  expect(getEditorMarkdown(again)).toBe("## one tABwo\n\nthree");
  applyUpdate(service, encodeStateAsUpdate(reloaded), "network");
  expect(ben.getJSON()).toEqual(again.getJSON());
});

test("the caret stays between letters that are all alike", () => {
  const { ana, ben, apart } = openTwice();
  setEditorMarkdown(ana, "aabb ab ba");
  placeBehind(ana, "aabb ");
  apart(() => {
    for (const letter of " ab") write(ana, letter);
    inLine((line) => line.toggleTaskList())(ben);
  });
  // Ana's " ab" stands right before another "ab", so a search for the same text could take the
  // wrong one. The mark must come between them.
  write(ana, "!");
  expect(ana.getText().trim()).toBe("aabb  ab!ab ba");
});

test.each([
  ["in one line", "x", "", "x"],
  ["in a heading", "## ab", "a", "ab"],
  ["where another line reads alike", "x\n\nx", "", "x"],
])("two people write at the same time %s", (_, markdown, anasPlace, bensPlace) => {
  const { ana, ben } = openTwice();
  setEditorMarkdown(ana, markdown);
  placeBehind(ana, anasPlace);
  placeBehind(ben, bensPlace);
  // Every letter is delivered before the next is typed, so each caret has to shift with the
  // other's writing: "x" becomes "1x", "1x1", "12x1" and in the end "123x123".
  for (const letter of "123") {
    write(ana, letter);
    write(ben, letter);
  }
  const text = ana.state.doc.firstChild?.textContent ?? "";
  expect(text.match(/123/g), text).toHaveLength(2);
  expect(ben.getJSON()).toEqual(ana.getJSON());
});

test("one's own words are undone as they were written, whatever somebody else did meanwhile", () => {
  const { ana, ben, apart } = openTwice();
  setEditorMarkdown(ana, "## ab");
  placeBehind(ana, "ab");
  placeBehind(ben, "");
  // What was there before is no part of it.
  ana.view.dispatch(ana.state.tr.setMeta("addToHistory", false).insertText(" "));
  for (const letter of "123") {
    write(ana, letter);
    write(ben, letter);
  }
  ana.commands.undo();
  // One undo takes back all three letters, although Ben's came in between, and leaves his alone.
  expect(getEditorMarkdown(ana)).toBe("## 123ab");

  apart(() => {
    write(ana, "4");
    ben.commands.setNode("paragraph");
  });
  expect(getEditorMarkdown(ana)).toBe("123ab 4");
  // The "4" had to follow the text out of the heading that Ben replaced. Bringing it along must
  // not become an undo step of its own.
  ana.commands.undo();
  expect(getEditorMarkdown(ana)).toBe("123ab");
});
