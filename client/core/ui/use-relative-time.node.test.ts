/*
 * Checks the delay until the wording changes: 90 s count in minutes, which leaves 30 s.
 */
import { expect, test } from "vitest";
import { nextRelativeTimeTick } from "./use-relative-time";

test.each([
  ["59.5 s", 59_500, 1_000],
  ["90 s", 90_000, 30_000],
  ["2 h 10 min", 130 * 60_000, 50 * 60_000],
  ["the future", -5_000, 1_000],
])("a time of %s ago is looked at again when its words change", (_, elapsed, delay) => {
  expect(nextRelativeTimeTick(0, elapsed)).toBe(delay);
});
