import { expect, test } from "vitest";
import { placeInStrip } from "./strip-places";

// Others of 100, 40 and 40 pixels stand there, 10 apart: places begin at 0, 110, 160 and 210.
test.each([
  [-30, { index: 0, start: 0, left: 0 }],
  [54, { index: 0, start: 0, left: 54 }],
  [56, { index: 1, start: 110, left: 56 }],
  [170, { index: 2, start: 160, left: 170 }],
  [900, { index: 3, start: 210, left: 210 }],
])("a tab held at %i takes the nearest place and stays in the strip", (x, place) => {
  expect(placeInStrip(x, [100, 40, 40], 10)).toEqual(place);
});
