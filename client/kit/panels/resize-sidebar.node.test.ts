/*
 * Checks the width arithmetic of the sidebar without a browser: which source decides the opening
 * width, and how a dragged width is limited and reported as going too far.
 */
import { expect, test } from "vitest";
import { resizeSidebar, resolveSidebarWidth } from "./resize-sidebar";

test.each([
  ["nothing", null, "600px"],
  ["a closed panel's width", 0, "600px"],
  ["a pixel", 1, "600px"],
  ["a number", 420, "420px"],
  ["a length", "40%", "40%"],
])("a panel that finds %s in storage opens as wide as it should", (_, storedWidth, expected) => {
  expect(resolveSidebarWidth({ width: undefined, storedWidth, defaultWidth: 600 })).toBe(expected);
});

/**
 * The panel may take 1200 - 400 = 800. Without an overshoot half of 400 is allowed, so 1000, which
 * leaves exactly 200, is still fine and 1001 isn't.
 */
const row = { largest: 1000, parentWidth: 1200, remainingWidthThreshold: 400, overshoot: undefined };

test.each([
  ["within all limits", 500, {}, [500, false]],
  ["too narrow", 100, {}, [300, false]],
  ["too wide", 1100, { remainingWidthThreshold: undefined }, [1000, false]],
  ["into the room of the others", 900, {}, [800, false]],
  ["as far as half of that room", 1000, {}, [800, false]],
  ["further", 1001, {}, [800, true]],
  ["further than the overshoot allows", 851, { overshoot: 50 }, [800, true]],
  ["in a row that leaves less than the least width", 600, { parentWidth: 650 }, [300, true]],
])("a panel's edge dragged %s", (_, wanted, limits, [width, isBeyondThreshold]) => {
  // In the narrow row 650 - 400 leaves 250, which the minimum lifts to 300.
  expect(resizeSidebar(wanted, { ...row, ...limits })).toEqual({ width, isBeyondThreshold });
});
