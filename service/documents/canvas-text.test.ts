/*
 * Takes markdown into shared documents and back through `documentStateFromMarkdown` and
 * `followText`. Part of the tests look at reading: that it gives the text back, can be done in
 * steps, and after an edit repeats little. The others look at `replace`: the result must read as
 * the markdown says, while blocks, attributes and the edits of others outlast it.
 */
import { expect, test, vi } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, encodeStateVector, XmlElement, XmlText } from "yjs";
import { documentStateFromMarkdown, followText } from "./canvas-text";

/**
 * Tests compare this letter by letter with what is read back, so it has to stand in the very form
 * that the writer gives. In the markdown the cell holds `9 \| 10`, a pipe that doesn't end it.
 */
const TEXT = `# Plan

- [ ] Ask [@Ana](/users/user_ana)
- [x] **Book** [\`the room\`](/m/memo_1)

| who | when |
| --- | --- |
| Ana | 9 \\| 10 |

> Short is good

\`\`\`mermaid
graph TD
\`\`\``;

/**
 * Two calls with the same markdown give documents that can't be merged: each state is made anew,
 * and the result would hold the text twice. Tests that need a second copy pass on the state
 * itself.
 */
function open(markdown: string): Doc {
  const shared = new Doc();
  applyUpdate(shared, documentStateFromMarkdown(markdown));
  return shared;
}

test("a canvas's text becomes a shared document and back", () => {
  expect(followText(open(TEXT)).read()).toBe(TEXT);
  expect(followText(open("")).read()).toBe("");
});

test("a long text can be read ahead, a part at a time", () => {
  const long = Array.from({ length: 120 }, (_, index) => `Line ${index}`).join("\n\n");
  const { read, readAhead } = followText(open(long));
  // Blocks are taken from the end, 50 at a time: of 120 the first step leaves 70 and the second
  // 20. The third finishes these and answers that nothing is left.
  expect([readAhead(), readAhead(), readAhead()]).toEqual([true, true, false]);
  expect(read()).toBe(long);
});

test("after an edit only what it has changed is read again, however long the table or list around it", () => {
  const rows = Array.from({ length: 200 }, (_, row) => `| ${row} | a | b |`).join("\n");
  const items = Array.from({ length: 200 }, (_, item) => `- ${item}\n  1. inner`).join("\n");
  const shared = open(`| n | a | b |\n| --- | --- | --- |\n${rows}\n\n${items}`);
  const [table, list] = shared.getXmlFragment("default").toArray() as [XmlElement, XmlElement];
  const inmost = (block: XmlElement | XmlText, ...path: number[]): XmlText =>
    path.reduce(
      (outer, index) => (outer as XmlElement).get(index) as XmlElement,
      block,
    ) as unknown as XmlText;
  const { read } = followText(shared);
  read();
  const isRead = vi.spyOn(XmlElement.prototype, "getAttributes");
  // An edit makes the reader forget the block it touches and those around it, not their
  // neighbours. The first one costs a paragraph, its cell, its row and the table, so 4 reads of
  // attributes and not hundreds. Row 100 is the one that begins with 99, as the header is row 0.
  for (const edit of [
    () => inmost(table, 100, 1, 0, 0).insert(0, "new "),
    () => inmost(list, 100, 1, 0, 0, 0).format(0, 5, { bold: {} }),
    () => table.delete(50, 1),
    () => list.insert(0, [new XmlElement("listItem")]),
    () => (table.get(0) as XmlElement).setAttribute("unknown", "1"),
  ]) {
    edit();
    isRead.mockClear();
    const text = read();
    expect(isRead.mock.calls.length).toBeLessThan(10);
    // A reader that knows nothing yet reads the whole document for comparison. Its calls are
    // counted too, which is why the count is cleared after each edit.
    expect(text).toBe(followText(shared).read());
  }
  isRead.mockRestore();
  expect(read()).toContain("| 99 | new a | b |");
});

test("a long list is read ahead entry by entry, whatever others have put between them", () => {
  const shared = open(Array.from({ length: 120 }, (_, index) => `- Entry ${index}`).join("\n"));
  const unknown = new XmlElement("hologram");
  const [item, words] = [new XmlElement("listItem"), new XmlElement("paragraph")];
  words.insert(0, [new XmlText("Seen from all sides")]);
  item.insert(0, [words]);
  unknown.insert(0, [item]);
  (shared.getXmlFragment("default").get(0) as XmlElement).insert(100, [unknown]);
  const { read, readAhead } = followText(shared);
  // The list is a single block, so its entries are what is split up: 121 with the unknown one,
  // then 71, then 21, which the last step reads with the rest.
  expect([readAhead(), readAhead(), readAhead()]).toEqual([true, true, false]);
  expect(read()).toContain("Seen from all sides");
  expect(read()).toBe(followText(shared).read());
});

test("a text of countless headings fits into memory", () => {
  expect(documentStateFromMarkdown("# a\n".repeat(20_000)).length).toBeGreaterThan(20_000);
});

test("a text that ends in a list has one line below it to go on writing, however often it is replaced", () => {
  const shared = open("- a");
  followText(shared).replace("- b");
  const names = shared
    .getXmlFragment("default")
    .toArray()
    .map((block) => (block as XmlElement).nodeName);
  expect(names).toEqual(["bulletList", "paragraph"]);
  expect(followText(shared).read()).toBe("- b");
});

test.each(["Words", "| a |\n| --- |\n| b |", "- a", "1. a", "> a", "# a"])(
  "what is added below %j reads as if it had always stood there",
  (before) => {
    for (const added of ["More", "- b", "2. b", "| c |\n| --- |", "---\n\nb", "\n\nb"]) {
      const wanted = `${before}\n\n${added}`;
      const shared = open(before);
      followText(shared).replace(wanted);
      // Blocks that hold nothing are left out, such as an empty last line or a rule. The expected
      // names come from a document opened with the whole text, so `- b` below `- a` has to end up
      // wherever reading both together puts it.
      const blocksOf = (text: Doc) =>
        text
          .getXmlFragment("default")
          .toArray()
          .flatMap((block) => ((block as XmlElement).length > 0 ? (block as XmlElement).nodeName : []));
      expect(blocksOf(shared)).toEqual(blocksOf(open(wanted)));
      expect(followText(shared).read()).toBe(followText(open(wanted)).read());
    }
  },
);

test("a new text changes only the blocks that differ, so that what others write meanwhile stays", () => {
  const shared = open(TEXT);
  const theirs = new Doc();
  // Their copy is made from this document's own state. Only then do both sides know the same
  // blocks, so that the two edits can be merged below.
  applyUpdate(theirs, encodeStateAsUpdate(shared));
  followText(theirs).replace(TEXT.replace("Short is good", "Shorter is better"));

  const { read } = followText(shared);
  expect(read()).toBe(TEXT);
  const before = encodeStateVector(shared);
  followText(shared).replace(TEXT.replace("# Plan", "# Our plan"));
  // Encoded against `before`, the update leaves out the content that was there already, so its
  // length shows how much `replace` has written anew.
  expect(encodeStateAsUpdate(shared, before).length).toBeLessThan(400);
  applyUpdate(shared, encodeStateAsUpdate(theirs));
  expect(read()).toBe(TEXT.replace("# Plan", "# Our plan").replace("Short is good", "Shorter is better"));
});

test("a changed passage leaves what markdown can't tell: column widths, colours, anchors and the line below", () => {
  const shared = open(
    "Blue words here\n\n## Costs\n\n| who | when |\n| --- | --- |\n| Ana | 9 |\n| Ben | 10 |",
  );
  const text = shared.getXmlFragment("default");
  const before = text.toArray();
  const [words, heading, table] = before as [XmlElement, XmlElement, XmlElement];
  const rows = () => table.toArray() as XmlElement[];
  (words.get(0) as XmlText).format(0, 4, { textStyle: { color: "blue" } });
  for (const row of rows()) (row.get(1) as XmlElement).setAttribute("colwidth", [240] as unknown as string);
  const anchor = heading.getAttribute("id");

  const { read, replace } = followText(shared);
  const wanted = read()
    .replace("here", "there")
    .replace("Costs", "What it costs")
    .replace("| Ben | 10 |", "| Ben | 11 |\n| Zoe | 12 |");
  replace(wanted);
  expect(read()).toBe(wanted);
  expect(text.toArray()).toEqual(before);
  expect(words.toString()).toMatch(/<textStyle color="blue"[^>]*>Blue<\/textStyle> words there/);
  expect(heading.getAttribute("id")).toBe(anchor);
  // Header, Ana and Ben keep their width, though Ben's 10 became 11. Zoe's row is new, and
  // markdown has no width to give it.
  const widths = rows().map((row) => (row.get(1) as XmlElement).getAttribute("colwidth"));
  expect(widths).toEqual([[240], [240], [240], undefined]);
});

// What changes can alter how its surroundings are read: in the second case two spaces turn `b`
// from a block of its own into a part of the new entry `d`.
test.each([
  ["a new heading above", "# A\n\n- b\n- c", "# New\n\n# A\n\n- b\n- c"],
  ["a list that goes on in what follows", "- a\n\nb\n\nc", "- a\n- d\n\n  b\n\nc"],
  ["a rule in front of what changes", "a\n\n---\n\nb\n\nc", "a\n\n---\n\nb\n\nd"],
  ["blank lines between blocks", "a\n\nb", "a\n\n\n\nb"],
  ["nothing left", "a\n\nb", ""],
])("%s reads as it was written", (_, before, after) => {
  const { read, replace } = followText(open(before));
  replace(after);
  expect(read()).toBe(after);
});

test("two people who begin an empty canvas at the same moment write into one text", () => {
  const state = documentStateFromMarkdown("");
  const write = (word: string): Doc => {
    const shared = new Doc();
    applyUpdate(shared, state);
    const line = shared.getXmlFragment("default").get(0) as XmlElement;
    // The state already holds this text node, even for an empty canvas. If each writer had to add
    // one, merging would leave two nodes side by side.
    (line.get(0) as XmlText).insert(0, word);
    return shared;
  };
  const shared = write("one");
  applyUpdate(shared, encodeStateAsUpdate(write("two")));
  // Yjs orders insertions at the same place by the random ids of their documents, so either word
  // may come first.
  expect(followText(shared).read()).toMatch(/^(onetwo|twoone)$/);
});
