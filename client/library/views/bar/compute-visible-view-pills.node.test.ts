/*
 * Checks which pills stay in the line for given widths, and that the rest come back as overflow in
 * their old order.
 */
import { expect, it } from "vitest";
import { computeVisibleViewPills } from "./compute-visible-view-pills";

const GAP = 4;
const MORE = 60;

// Worked example for 100, 200 and 40 in 220: the first pill needs 100 + 60 for the trigger + 4
// allowance + 4 gap = 168. Adding the second makes 372, adding the third instead makes 212.
it.each([
  ["all fit without the trigger", [100, 100], undefined, 204, "ab"],
  ["a rounded pixel hides nothing", [100, 100], undefined, 203.6, "ab"],
  ["the trigger takes room, too", [100, 100], undefined, 203, "a"],
  ["a narrow one takes the place that a wide one has no room for", [100, 200, 40], undefined, 220, "ac"],
  ["the open one stays in view", [100, 100, 100], 2, 180, "c"],
  ["even when it alone is too wide", [100, 300, 40], 1, 120, "b"],
  ["nothing to show", [], undefined, 100, ""],
])("%s", (_, itemWidths, active, availableWidth, visible) => {
  const keys = [..."abcdef"].slice(0, itemWidths.length);
  const result = computeVisibleViewPills({
    items: keys.map((key, position) => ({ key, isActive: position === active })),
    itemWidths,
    moreButtonWidths: new Map(keys.map((_, index) => [index + 1, MORE])),
    availableWidth,
    gap: GAP,
  });
  expect(result.visibleKeys.join("")).toBe(visible);
  expect(result.overflowKeys).toEqual(keys.filter((key) => !visible.includes(key)));
});
