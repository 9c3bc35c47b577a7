/*
 * Checks the comparison of two texts and the folding of its result on plain data, without drawing
 * anything. The table of cases writes each compared pair as one string, so an expectation reads
 * like the two columns side by side. The other tests put long texts through the comparison and
 * join them again, and check the bounds of the folded sections.
 */
import { expect, test } from "vitest";
import { type ComparedLine, compareTexts } from "./compare-texts";
import { foldUnchanged } from "./fold-unchanged";

/** Each pair as "before | after", changes in brackets. */
function shown(before: string, after: string): string[] {
  // A side without a line is null and becomes a dash; an empty line is an empty array, which is
  // truthy, and becomes an empty string.
  const write = (line: ComparedLine | null) =>
    line ? line.map(({ text, isChanged }) => (isChanged ? `[${text}]` : text)).join("") : "–";
  return compareTexts(before, after).map((pair) => `${write(pair.before)} | ${write(pair.after)}`);
}

test.each([
  [
    "a changed word",
    "One\nShip on Monday.",
    "One\nShip on Friday.",
    ["One | One", "Ship on [Monday]. | Ship on [Friday]."],
  ],
  ["words in a row are one mark", "a b c d", "a x y d", ["a [b c] d | a [x y] d"]],
  ["nothing before", "", "One\nTwo", ["– | [One]", "– | [Two]"]],
  ["nothing on either side", "", "", []],
  [
    "a line written before a changed one",
    "The beta opens in March for forty teams.",
    "Good news.\nThe beta opens in April for forty teams.",
    [
      "– | [Good news.]",
      "The beta opens in [March] for forty teams. | The beta opens in [April] for forty teams.",
    ],
  ],
  [
    "lines that went from between others",
    "One\nTwo\nThree\nFour",
    "One\nFour",
    ["One | One", "[Two] | –", "[Three] | –", "Four | Four"],
  ],
])("two texts are held against each other: %s", (_, before, after, lines) => {
  expect(shown(before, after)).toEqual(lines);
});

test("no text is lost in a comparison, however much was rewritten", () => {
  // The seed sets the step between words, so two seeds give lines that share words in a different
  // order.
  const words = (seed: number, count: number) =>
    Array.from({ length: count }, (_, index) => `w${(index * seed) % 97}`).join(" ");
  const text = (seed: number) =>
    Array.from({ length: 40 }, (_, line) => words(seed + line, 900 + line)).join("\n");
  const [before, after] = [text(3), `${text(5)}\nlast`];
  // A null side adds nothing, while an empty line still adds an empty string, so joining gives
  // back the exact line breaks.
  const side = (name: "before" | "after") =>
    compareTexts(before, after)
      .flatMap((pair) => pair[name]?.map(({ text }) => text).join("") ?? [])
      .join("\n");
  // Comparing to a boolean keeps a failure from printing both long texts.
  expect(side("before") === before).toBe(true);
  expect(side("after") === after).toBe(true);
});

test("lines far from every change are folded away, a single one isn't", () => {
  const before = Array.from({ length: 30 }, (_, index) => `line ${index}`);
  const after = before.map((line, index) => ([4, 20].includes(index) ? "new" : line));
  const sections = foldUnchanged(compareTexts(before.join("\n"), after.join("\n")));
  expect(sections.map(({ start, lines, isFolded }) => [start, lines.length, isFolded])).toEqual([
    [0, 8, false],
    [8, 9, true],
    [17, 7, false],
    [24, 6, true],
  ]);
  expect(foldUnchanged([])).toEqual([]);
});
