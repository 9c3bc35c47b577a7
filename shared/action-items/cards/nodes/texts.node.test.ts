/*
 * Checks the text helpers behind the cards: how two versions are shown as one, how a passage is
 * found although its line breaks differ, how it is replaced, and how the class that hides a part
 * is set. The cases hold on to exact spaces and line breaks, as these decide where a passage
 * begins and ends.
 */
import { expect, test } from "vitest";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";
import { withHiddenClass } from "./class-text";
import { buildTextDiffNodes, replacePassage, splitAroundMatch } from "./text-diff";

test("a changed text shows what goes and what comes, word by word", () => {
  const parts = buildTextDiffNodes(schema, "Ship it on Monday.", "Ship it on Friday.");
  // Only the first class of each part is compared, so further classes can change without breaking
  // this.
  expect(parts.map(({ textContent, attrs }) => [textContent, attrs.className.split(" ")[0]])).toEqual([
    ["Ship it on ", "whitespace-pre-wrap"],
    ["Monday", "bg-diff-deletion"],
    ["Friday", "bg-diff-addition"],
    [".", "whitespace-pre-wrap"],
  ]);
});

test("a rewritten passage is read as a whole, within its line", () => {
  // Spaces between changed words go into both the old and the new passage, so "Do we keep " and
  // "Who needs " come out whole. The unchanged words and the line break end that passage, and the
  // next line starts another.
  const [before, after] = ["Do we keep the old one?\nYes we do", "Who needs the old one?\nBen might"];
  const parts = buildTextDiffNodes(schema, before, after).map(({ textContent }) => textContent);
  expect(parts).toEqual(["Do we keep ", "Who needs ", "the old one?\n", "Yes we do", "Ben might"]);
});

test.each([
  ["one (two)\nthree", "(two) three", ["one ", "(two)\nthree", ""]],
  [" a  b\n\nc  d ", "b c", [" a  ", "b\n\nc", "  d "]],
  ["one", "two", ["one", "", ""]],
  ["one", " ", ["one", "", ""]],
])("%j is parted around %j", (text, term, parts) => {
  // `Object.values` follows the order in which the properties are made: before, match, after. In "
  // a  b\n\nc  d " the term "b c" stands at 3 to 6 with plain spaces, which leads back to 4 to 8
  // in the text itself.
  expect(Object.values(splitAroundMatch(text, term))).toEqual(parts);
});

test("a text as long as a canvas is found and compared at once", () => {
  const text = (word: string) => Array.from({ length: 20_000 }, (_, index) => word + (index % 50)).join(" ");
  expect(splitAroundMatch(`Before ${text("a")}`, text("a")).before).toBe("Before ");
  // All 20,000 words differ, far beyond the limit of 1000 differences, so the comparison gives up
  // and the whole old text is followed by the whole new one.
  const parts = buildTextDiffNodes(schema, text("a"), text("b"));
  expect(parts.map(({ textContent }) => textContent.length)).toEqual([text("a").length, text("b").length]);
});

test.each([
  ["its first place alone", "one two one", "one", "$& $1", "$& $1 two one"],
  ["one that is wrapped otherwise by now", "a\nb c", "a b ", "x ", "x c"],
  ["one that is gone", "one", "two", "three", undefined],
  ["an empty one, which stands nowhere", "", "", "three", undefined],
])("a passage gives way to a new one: %s", (_, text, passage, replacement, changed) => {
  // "$& $1" must arrive as it is, which `String.replace` would not leave alone. In the wrapped
  // case "a b " is found as "a\nb" without its last space, so "x " is trimmed too and the text's
  // own space gives "x c".
  expect(replacePassage(text, passage, replacement)).toBe(changed);
});

test("a part is hidden once, and keeps its other classes", () => {
  expect(withHiddenClass(false, " a  b ")).toBe("a b hidden");
  expect(withHiddenClass(false, "hidden a")).toBe("hidden a");
  expect(withHiddenClass(true, "a hidden b")).toBe("a b");
});
