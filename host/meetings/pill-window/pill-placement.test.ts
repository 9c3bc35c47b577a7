/*
 * Checks placeWindow with fixed anchors on a normal and a small work area, then feeds each result
 * through anchorOf and back. The cases cover free space, the right edge, a prompt, a corner and an
 * area smaller than the window.
 */
import { expect, test } from "vitest";
import type { Rectangle } from "@/host/platform/window";
import { anchorOf, placeWindow } from "./pill-placement";

const SCREEN: Rectangle = { x: 0, y: 0, width: 1920, height: 1040 };
const PILL = { variant: "horizontal", isPrompt: false } as const;

// In the first case the centre is 800 + 19 = 819 and the left edge 819 - 64 - 12 = 743, hence
// centerX 76. The content ends at 500 + 96 = 596, so y is 596 - 372 + 12 = 236.
test.each([
  {
    name: "in the middle, the pill stands near the window's lower left corner",
    ...{ anchor: { x: 800, y: 500 }, area: SCREEN, content: PILL },
    bounds: { x: 743, y: 236, width: 422, height: 372 },
    placement: { centerX: 76, bottom: 12 },
  },
  {
    name: "near the right edge, the transcript has room on the pill's left",
    ...{ anchor: { x: 1650, y: 500 }, area: SCREEN, content: PILL },
    bounds: { x: 1367, y: 236, width: 422, height: 372 },
    placement: { centerX: 302, bottom: 12 },
  },
  {
    name: "the question in the same spot stays within the screen",
    ...{ anchor: { x: 1650, y: 500 }, area: SCREEN, content: { ...PILL, isPrompt: true } },
    bounds: { x: 1498, y: 236, width: 422, height: 372 },
    placement: { centerX: 171, bottom: 12 },
  },
  {
    name: "beyond the upper left corner, the pill comes back to the edge",
    ...{ anchor: { x: -500, y: -500 }, area: SCREEN, content: { ...PILL, variant: "vertical" } as const },
    bounds: { x: 0, y: 0, width: 422, height: 372 },
    placement: { centerX: 31, bottom: 196 },
  },
  {
    name: "on a small screen, the window takes all of it",
    ...{ anchor: { x: 100, y: 100 }, content: PILL, area: { x: 10, y: 10, width: 300, height: 200 } },
    bounds: { x: 10, y: 10, width: 300, height: 200 },
    placement: { centerX: 109, bottom: 14 },
  },
])("$name", ({ anchor, content, area, bounds, placement }) => {
  // An anchor that was held back doesn't return as it was given: (-500, -500) comes back as (12,
  // 80), which must then give the same placement.
  const placed = placeWindow(anchor, area, content);
  expect(placed).toEqual({ bounds, placement });
  // What is stored leads to the same place again.
  expect(placeWindow(anchorOf(placed.bounds, placed.placement), area, content)).toEqual(placed);
});
