/*
 * Checks on a fake clock which calls of a burst get through, and when.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { throttle } from "./throttle";

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
});

test("a burst runs first and last call, and never more than one a wait", () => {
  const seen: string[] = [];
  const tell = throttle((text: string) => seen.push(text), 100);
  for (const text of ["a", "b", "c"]) tell(text);
  expect(seen).toEqual(["a"]);
  vi.advanceTimersByTime(100);
  // The run of "c" at 100 ms has begun a new wait, so "d" has to stay until 200 ms.
  tell("d");
  expect(seen).toEqual(["a", "c"]);
  vi.advanceTimersByTime(100);
  expect(seen).toEqual(["a", "c", "d"]);
});

test("without a leading call the last values run after the wait, unless they are dropped", () => {
  const seen: string[] = [];
  const tell = throttle((text: string) => seen.push(text), 100, { leading: false });
  tell("a");
  tell("b");
  vi.advanceTimersByTime(99);
  expect(seen).toEqual([]);
  // One millisecond before the wait is over, flushing runs "b" at once; "a" was replaced by it.
  tell.flush();
  expect(seen).toEqual(["b"]);
  tell("c");
  tell.cancel();
  vi.advanceTimersByTime(200);
  expect(seen).toEqual(["b"]);
});
