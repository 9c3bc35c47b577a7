/*
 * Checks placeCommentPopover with plain objects for rectangles, so no browser layout is needed.
 * Most cases put the container at (100, 50), which shows up any mix of window and container
 * coordinates.
 */
import { expect, test } from "vitest";
import { placeCommentPopover } from "./popover-geometry";

const rect = (left: number, top: number, width: number, height: number) => ({
  ...{ left, top, width, height },
  right: left + width,
  bottom: top + height,
});

/** A page of 1000 × 600 px at (100, 50), with a text as wide as `textWidth`. */
const page = (textWidth: number, popoverHeight = 200) => ({
  container: rect(100, 50, 1000, 600),
  document: rect(100, 50, textWidth, 600),
  popoverHeight,
});
const source = (top: number, height = 20) => ({
  box: rect(300, top, 200, height),
  firstLineBottom: top + 20,
});

// A text 720 px wide ends at 820 and leaves 1100 − 820 − 24 = 256 px, just enough to dock; 721
// leaves 255, so the popover floats 8 px under the passage, at 170 − 50 + 8 = 128.
test.each([
  ["just enough room beside the text", page(720), source(150), { left: 732, top: 100, width: 256 }],
  ["a pixel less", page(721), source(150), { left: 146, top: 128, width: 308 }],
  ["beside the last lines", page(600), source(630), { left: 680, top: 400, width: 308 }],
  ["under the text", page(1000), source(150), { left: 146, top: 128, width: 308 }],
  ["over text at the bottom", page(1000), source(600), { left: 146, top: 342, width: 308 }],
  ["over text that fills the page", page(1000), source(60, 580), { left: 146, top: 388, width: 308 }],
  ["too tall for either side", page(1000, 700), source(300), { left: 146, top: 108, width: 308 }],
  ["its text gone", page(1000), undefined, { left: 680, top: 12, width: 308 }],
])("a comment stands %s", (_, surroundings, text, place) => {
  expect(placeCommentPopover(surroundings, text)).toEqual({ ...place, maxHeight: 480 });
});

test("in a narrow window it takes the whole width", () => {
  const container = rect(0, 0, 300, 400);
  const place = placeCommentPopover({ container, document: container, popoverHeight: 100 }, source(100));
  // Margins of 12 px on both sides leave 300 − 24 = 276 and 400 − 24 = 376.
  expect(place).toEqual({ left: 12, top: 128, width: 276, maxHeight: 376 });
});
