/*
 * Tests the way from Markdown to a shared document and back, and what happens to the blocks when a
 * text is replaced. Most tests build a document from Markdown, change it through Yjs or by a
 * replacement, and compare what is read afterwards. Two of them merge the states of separate
 * copies, as when people write at the same time.
 */
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, encodeStateVector, type XmlElement, type XmlText } from "yjs";
import { documentStateFromMarkdown, followText, replaceDocumentText } from "./document-text";

/**
 * Has to be spelled exactly as the reader writes it, since the tests compare the whole string. The
 * doubled backslash leaves one in the text, which keeps the bar inside its table cell.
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
  // The false of the third call ends the reading ahead.
  expect([readAhead(), readAhead(), readAhead()]).toEqual([true, true, false]);
  expect(read()).toBe(long);
});

test("a text that ends in a list has one line below it to go on writing, however often it is replaced", () => {
  const shared = open("- a");
  replaceDocumentText(shared, "- b");
  const names = shared
    .getXmlFragment("default")
    .toArray()
    .map((block) => (block as XmlElement).nodeName);
  // The empty paragraph adds nothing to the text that is read, and replacing the list doesn't add
  // a second one.
  expect(names).toEqual(["bulletList", "paragraph"]);
  expect(followText(shared).read()).toBe("- b");
});

test("a new text changes only the blocks that differ, so that what others write meanwhile stays", () => {
  const shared = open(TEXT);
  const theirs = new Doc();
  // The copy takes over the same blocks with their ids, so both edits later meet in them.
  applyUpdate(theirs, encodeStateAsUpdate(shared));
  replaceDocumentText(theirs, TEXT.replace("Short is good", "Shorter is better"));

  const { read } = followText(shared);
  expect(read()).toBe(TEXT);
  // Marks what was there before, so that the update below holds just what the replacement added.
  const before = encodeStateVector(shared);
  replaceDocumentText(shared, TEXT.replace("# Plan", "# Our plan"));
  expect(encodeStateAsUpdate(shared, before).length).toBeLessThan(400);
  applyUpdate(shared, encodeStateAsUpdate(theirs));
  expect(read()).toBe(TEXT.replace("# Plan", "# Our plan").replace("Short is good", "Shorter is better"));
});

test("two people who begin an empty canvas at the same moment write into one text", () => {
  const state = documentStateFromMarkdown("");
  const write = (word: string): Doc => {
    const shared = new Doc();
    applyUpdate(shared, state);
    const line = shared.getXmlFragment("default").get(0) as XmlElement;
    (line.get(0) as XmlText).insert(0, word);
    return shared;
  };
  const shared = write("one");
  applyUpdate(shared, encodeStateAsUpdate(write("two")));
  // Yjs orders letters put in the same place by client id, which is random here, so either word
  // may come first.
  expect(followText(shared).read()).toMatch(/^(onetwo|twoone)$/);
});
