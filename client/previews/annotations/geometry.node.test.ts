/*
 * Checks the pure geometry behind annotations with plain numbers: what a drag marks, where the
 * marker and the comment box go, and how a rectangle is carried over to another page size.
 */
import { expect, test } from "vitest";
import {
  type AnnotationSelection,
  commentBoxPlace,
  scaleRectToPage,
  selectionAnchor,
  selectionOfDrag,
} from "./geometry";

test("a drag that hardly moves in one direction marks the point where it began", () => {
  const from = { x: 300, y: 40 };
  // 200 wide but only 5 high, under the minimum of 8, so it is a point at the start, not at the
  // end.
  expect(selectionOfDrag(from, { x: 100, y: 45 })).toEqual({ kind: "point", point: from });
  // Dragged up and to the left, yet x and y are the smaller corner and the size is positive.
  const region = selectionOfDrag(from, { x: 100, y: 20 });
  expect(region).toEqual({ kind: "region", rect: { x: 100, y: 20, width: 200, height: 20 } });
  expect(selectionAnchor(region)).toEqual({ x: 300, y: 20 });
});

const point = (x: number, y: number): AnnotationSelection => ({ kind: "point", point: { x, y } });
const region = (y: number, height: number): AnnotationSelection => ({
  kind: "region",
  rect: { x: 40, y, width: 100, height },
});

// With a height of 800 the lowest top is 800 - 112 - 8 = 680. The region at 600 would open at 688
// below, so it goes above, to 600 - 112 - 28 = 460. The high one fits neither way (808 and -120)
// and falls back to 680.
test.each([
  ["beside a point", point(100, 100), [1000, 800], { left: 128, top: 128, width: 380 }],
  ["inside a narrow surface", point(290, 100), [300, 800], { left: 8, top: 128, width: 284 }],
  ["under a region", region(100, 50), [1000, 800], { left: 40, top: 178, width: 380 }],
  ["over a region near the lower edge", region(600, 60), [1000, 800], { left: 40, top: 460, width: 380 }],
  [
    "at the lower edge, under and over a high one",
    region(20, 760),
    [1000, 800],
    { left: 40, top: 680, width: 380 },
  ],
  ["in a surface smaller than the box", point(5, 5), [10, 10], { left: 8, top: 8, width: 1 }],
] as const)("the comment box opens %s", (_, selection, [width, height], place) => {
  expect(commentBoxPlace(selection, { width, height })).toEqual(place);
});

// Each axis has its own factor, here 2 across and 0.5 down.
test("a region keeps its place on a page of another size", () => {
  const rect = { x: 10, y: 20, width: 30, height: 40 };
  expect(scaleRectToPage(rect, { width: 100, height: 100 }, { width: 200, height: 50 })).toEqual({
    x: 20,
    y: 10,
    width: 60,
    height: 20,
  });
});
