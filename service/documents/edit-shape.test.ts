/*
 * Tests how deep an edit nests blocks, both for whole documents and for single edits to one that
 * is nested already. A helper builds the levels inside one transaction, so each call gives one
 * update.
 */
import { expect, test } from "vitest";
import { Doc, encodeStateAsUpdate, XmlElement, type XmlFragment, XmlText } from "yjs";
import { editShape } from "./edit-shape";

/** Each level holds some blocks, the last of which holds the next level. */
function nested(levels: number, beside: number, document = new Doc()): Doc {
  document.transact(() => {
    let inmost: XmlFragment = document.getXmlFragment("default");
    for (let level = 0; level < levels; level++) {
      inmost.insert(
        0,
        Array.from({ length: beside }, () => new XmlElement("quote")),
      );
      inmost = inmost.get(beside - 1) as XmlElement;
    }
  });
  return document;
}

// Blocks beside each other add no depth: 500 on one level are 1 deep. The 20,000 levels would be
// too many for a count that calls itself for each.
test.each([
  [0, 1, 0],
  [1, 1, 1],
  [1, 500, 1],
  [3, 40, 3],
  [20_000, 1, 20_000],
  [2000, 3, 2000],
])("%i levels of %i blocks are %i deep", (levels, beside, depth) => {
  expect(editShape(encodeStateAsUpdate(nested(levels, beside))).depth).toBe(depth);
});

test("an edit counts by what it adds", () => {
  const document = nested(50, 2);
  const depths: number[] = [];
  document.on("update", (update) => depths.push(editShape(update).depth));
  const first = document.getXmlFragment("default").get(1) as XmlElement;
  first.insert(0, [new XmlText("Hi")]);
  (first.get(0) as XmlText).insert(2, " Ben");
  nested(4, 1, document);
  // The new text counts as 1 although it stands inside a block, the added letters as 0, and the
  // four new levels as 4 whatever the 50 beside them hold.
  expect(depths).toEqual([1, 0, 4]);
});
