/*
 * Checks the arithmetic that places the details card, and the wording of context windows, with
 * plain numbers and no DOM.
 */
import { expect, test } from "vitest";
import { formatContextWindow } from "@/client/things/model/context-window";
import { chooseDetailsCardSide, clampDetailsCardTop, clampDetailsPointer } from "./details-placement";

// A card 300 wide needs 300 + 8 + 8 = 316, so 316 on the left just fits and 315 doesn't. In the
// last row 100 on the left loses to 1000 - 800 = 200 on the right.
test.each([
  ["fits on the left", 316, 700, 1200, "left"],
  ["fits on the right alone", 315, 700, 1200, "right"],
  ["fits nowhere", 200, 900, 1000, "left"],
  ["fits nowhere, with more room on the right", 100, 800, 1000, "right"],
])("a card that %s goes to the roomier side", (_what, left, right, windowWidth, side) => {
  expect(chooseDetailsCardSide(300, { left, right }, windowWidth)).toBe(side);
});

// The menu allows tops up to 400 - 150 = 250. With the menu at 400 the window allows 600 - 8 - 150
// - 400 = 42 at most. For the tall card the lower bound, 8 - 400 = -392, wins over the upper one.
test.each([
  ["stands level with its row", { itemTop: 50 }, 50],
  ["ends with the menu", { itemTop: 390 }, 250],
  ["stays inside the window", { itemTop: 250, menuTop: 400 }, 42],
  ["shows its upper edge when it is too tall", { itemTop: 0, menuTop: 400, cardHeight: 900 }, -392],
])("the details card %s", (_what, place, top) => {
  const usual = { containerHeight: 400, cardHeight: 150, menuTop: 100, windowHeight: 600 };
  expect(clampDetailsCardTop({ ...usual, ...place })).toBe(top);
});

// For a card 100 high the pointer may stand from 8 to 100 - 8 = 92.
test("the pointer keeps off the card's corners", () => {
  expect([-20, 60, 200].map((middle) => clampDetailsPointer(middle, 100))).toEqual([8, 60, 92]);
});

test("a context window is told in round numbers", () => {
  const texts = [0, 999, 1500, 200_000, 1_048_576].map(formatContextWindow);
  expect(texts).toEqual([null, ...["999", "2K", "200K", "1M"].map((count) => `${count} context window`)]);
});
