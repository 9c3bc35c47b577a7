/*
 * Covers the edges: negative time, exactly one hour, one second more, and beyond a day.
 */
import { expect, test } from "vitest";
import { formatElapsedTime } from "./elapsed-time";

test.each([
  [-5, "00:00"],
  [768, "12:48"],
  [3600, "60:00"],
  [3601, "01:00:01"],
  [90_061, "25:01:01"],
])("%d seconds are %s", (seconds, text) => {
  expect(formatElapsedTime(seconds * 1000)).toBe(text);
});
