/*
 * Checks that identifiers made in quick succession are unique, sorted and well formed.
 */
import { expect, test } from "vitest";
import { createId } from "./identifiers";

test("identifiers made in one millisecond differ and keep their order", () => {
  // More than the 4096 that 12 bits can count, so the order must survive a carry.
  const ids = Array.from({ length: 9000 }, () => createId("memo"));
  expect(new Set(ids).size).toBe(ids.length);
  expect(ids).toEqual(ids.toSorted());
  expect(ids[0]).toMatch(/^memo_0[0-7][0-9a-hjkmnp-tv-z]{24}$/);
});
