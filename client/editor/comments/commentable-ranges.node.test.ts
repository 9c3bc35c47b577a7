/*
 * Checks which stretches of text `getCommentableRanges` offers for comments, on documents read
 * from Markdown without an editor. References split a stretch, and blanks left alone between them
 * are dropped.
 */
import { expect, test } from "vitest";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { getCommentableRanges } from "./commentable-ranges";

test.each([
  ["plain and **bold** text", ["plain and bold text"]],
  ["one\n\ntwo", ["one", "two"]],
  ["so [it says](/m/memo_1?cited_text=yes), and [here](wiki-claim:uptime) too", ["so ", ", and ", " too"]],
  ["[it says](/m/memo_1?cited_text=yes) [too](wiki-claim:uptime)", []],
  ["[a page](https://example.com)", ["a page"]],
])("of %s, people can comment on %j", (markdown, texts) => {
  const doc = readDocument("legacy", canvasSchema, markdown);
  const ranges = getCommentableRanges(doc, 0, doc.content.size);
  expect(ranges.map(({ from, to }) => doc.textBetween(from, to))).toEqual(texts);
});

test("a range ends where the selection does", () => {
  const doc = readDocument("legacy", canvasSchema, "plain text");
  // The paragraph's text begins at position 1, so 3 to 6 covers `ain`: the text node is cut at
  // both ends.
  expect(getCommentableRanges(doc, 3, 6)).toEqual([{ from: 3, to: 6 }]);
  expect(getCommentableRanges(doc, 3, 3)).toEqual([]);
});
