/*
 * Checks how a paragraph is broken into lines, indented and given its height. The layout takes its
 * text measure as a function, so these tests pass in simple arithmetic and need no canvas or
 * fonts. With a scale of 1, EMU and pixels are the same number, which lets the expected values be
 * worked out by hand.
 */
import { expect, test } from "vitest";
import type { SlideParagraph, TextSpan } from "../package/slide-model";
import { layOutParagraph } from "./paragraph-layout";

const span = (text: string, more: Partial<TextSpan> = {}): TextSpan => ({
  text,
  bold: false,
  italic: false,
  underline: false,
  strike: "none",
  color: "#000000",
  fontSize: 10,
  baseline: 0,
  fontFamily: "Any",
  ...more,
});

/** Every character is as wide as half its size: 5 pixels. */
function layOut(spans: readonly TextSpan[], width: number, more: Partial<SlideParagraph> = {}) {
  const paragraph = {
    spans,
    level: 0,
    alignment: "left",
    lineSpacing: 1,
    spaceBeforeEmu: 0,
    spaceAfterEmu: 0,
    ...more,
  } as const;
  return layOutParagraph(paragraph, {
    width,
    defaultSize: 10,
    scale: 1,
    // The length counts UTF-16 units, so an emoji is two units and 10 pixels wide. Four of them
    // fill a line of 40.
    measure: (text, _, size) => (text.length * size) / 2,
  });
}

test.each<[what: string, spans: TextSpan[], lines: string[]]>([
  ["turns between words", [span("one two three")], ["one two", "three"]],
  [
    "keeps a word together whose letters differ",
    [span("one two"), span("-b", { bold: true })],
    ["one", "two-b"],
  ],
  ["parts a word that no line holds", [span("a abcdefghijklmno")], ["a", "abcdefgh", "ijklmno"]],
  ["never parts a character", [span("😀😀😀😀😀")], ["😀😀😀😀", "😀"]],
  ["begins a line where the text says so", [span("a"), span("\n"), span("\n"), span("b")], ["a", "", "b"]],
  ["has no line for blanks at the end", [span("one two   "), span("     ")], ["one two"]],
])("%s", (_, spans, lines) => {
  // 40 pixels hold 8 letters at the default size.
  const laidOut = layOut(spans, 40).lines;
  expect(
    laidOut.map(({ tokens }) =>
      tokens
        .map(({ text }) => text)
        .join("")
        .trimEnd(),
    ),
  ).toEqual(lines);
});

// The share of the width is 12, 4 and 40 pixels. The second is raised to the minimum of 12, and
// two levels double each.
test.each([
  [300, 24],
  [100, 24],
  [1000, 80],
])("the second level in a text %i pixels wide is indented by %i", (width, indent) => {
  expect(layOut([span("a")], width, { level: 2 }).indent).toBe(indent);
});

test("lines are as high as their largest letters, or as the paragraph says", () => {
  const spans = [span("one two "), span("big", { fontSize: 20 })];
  const heights = (more?: Partial<SlideParagraph>) =>
    layOut(spans, 40, more).lines.map(({ height }) => height);
  // The font size times 1.2: 10 gives 12, and 20 gives 24.
  expect(heights()).toEqual([12, 24]);
  expect(heights({ lineSpacing: 0.5 })).toEqual([6, 12]);
  // A fixed height overrides both the font size and the line spacing.
  expect(heights({ lineHeightEmu: 15 })).toEqual([15, 15]);
  // Without lines the height is 3 before, 12 for one line of the default size, and 4 after.
  expect(layOut([], 40, { spaceBeforeEmu: 3, spaceAfterEmu: 4 })).toMatchObject({ lines: [], height: 19 });
});
