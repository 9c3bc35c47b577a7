/*
 * Checks which failures count as network trouble or a full disk, whether they come as errors,
 * plain objects, strings or causes of other errors.
 */
import { expect, test } from "vitest";
import { isDiskFullError, isNetworkError } from "./network-error";

/**
 * The two errors are each other's cause; following causes without a stop would never end.
 */
const looped = new Error("outer", { cause: new Error("inner") });
(looped.cause as Error).cause = looped;

// `terminated` counts in a `TypeError` but not in a plain `Error`.
test.each([
  [new TypeError("Failed to fetch"), true],
  [new TypeError("terminated"), true],
  [new Error("terminated"), false],
  [new DOMException("The operation was aborted", "AbortError"), true],
  [new Error("sync failed", { cause: { message: "read ECONNRESET" } }), true],
  ["ETIMEDOUT 10.0.0.1", true],
  [new TypeError("Cannot read properties of undefined"), false],
  [undefined, false],
  [looped, false],
])("%s is the network's fault: %s", (failure, expected) => {
  expect(isNetworkError(failure)).toBe(expected);
});

test.each([
  [{ code: "ENOSPC" }, true],
  [new Error("save failed", { cause: new Error("EDQUOT: quota exceeded") }), true],
  ["write ENOSPC", true],
  [new Error("save failed"), false],
  [looped, false],
])("%s is a full disk: %s", (failure, expected) => {
  expect(isDiskFullError(failure)).toBe(expected);
});
