/*
 * Checks the limits of 0.25 and 5: 4.5 × 1.25 would be 5.625 and ends at 5.
 */
import { expect, test } from "vitest";
import { ZOOM_IN, ZOOM_OUT, zoomBy, zoomByWheel } from "./pan-zoom";

test("a picture can't be zoomed out of sight", () => {
  expect(zoomBy(4.5, ZOOM_IN)).toBe(5);
  expect(zoomBy(0.3, ZOOM_OUT)).toBe(0.25);
  expect([zoomByWheel(1, -1), zoomByWheel(1, 1), zoomByWheel(4.9, -1), zoomByWheel(0.26, 1)]).toEqual([
    1.15, 0.87, 5, 0.25,
  ]);
});
