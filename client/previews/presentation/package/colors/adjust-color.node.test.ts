/*
 * Checks adjustColor against a table of colours, changes and results, including clamped alpha, an
 * unknown name and a colour that isn't hexadecimal.
 */
import { expect, test } from "vitest";
import { adjustColor } from "./adjust-color";

test.each([
  ["#ffffff", "lumMod 0.5", "#808080"],
  ["#ff0000", "alpha 0.5", "rgba(255, 0, 0, 0.5)"],
  ["#ff0000", "alpha 2", "#ff0000"],
  ["#4472c4", "shade 0.5", "#223962"],
  ["#4472c4", "tint 0.5", "#a2b9e2"],
  // The lighter accents of every palette.
  ["#4472c4", "lumMod 0.4 lumOff 0.6", "#b4c7e7"],
  ["#4472c4", "satMod 0", "#848484"],
  ["#00ff00", "lumOff 0.25", "#80ff80"],
  ["#123456", "hueMod 0.5", "#123456"],
  ["rgba(1, 2, 3, 0.5)", "shade 0", "rgba(1, 2, 3, 0.5)"],
])("%s with %s is %s", (color, changes, expected) => {
  // Turns "lumMod 0.4 lumOff 0.6" into two adjustments in that order, since the order matters to
  // the result.
  const adjustments = [...changes.matchAll(/(\w+) ([\d.]+)/g)].map(([, name = "", value]) => ({
    name,
    value: Number(value),
  }));
  expect(adjustColor(color, adjustments)).toBe(expected);
});
