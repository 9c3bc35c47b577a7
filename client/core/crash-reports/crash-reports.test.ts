/*
 * Checks which errors reach the crash reporter's record once global reporting is on: uncaught
 * errors, unhandled rejections and console errors. It raises each kind by hand and compares the
 * recorded messages in order.
 */
import { afterEach, expect, test, vi } from "vitest";
import { crashReporter, reportException, reportUncaughtErrors } from "./crash-reports";

const consoleError = vi.spyOn(console, "error").mockImplementation(() => {});
/**
 * Does nothing until the test puts the real stop function here, so the cleanup can call it in any
 * case.
 */
let stop = () => {};
afterEach(() => stop());

const reported = () =>
  crashReporter.recorded.map(({ exception }) => exception?.values.at(-1)?.value).filter(Boolean);

test("what nobody catches is reported once, lost connections aren't", () => {
  stop = reportUncaughtErrors();
  const thrown = new Error("thrown");
  window.dispatchEvent(new ErrorEvent("error", { error: thrown }));
  // The same error object again: "thrown" is still expected only once.
  reportException(thrown);
  const reject = (reason: unknown) =>
    window.dispatchEvent(
      new PromiseRejectionEvent("unhandledrejection", { promise: new Promise(() => {}), reason }),
    );
  reject(new Error("rejected"));
  reject(new TypeError("Failed to fetch"));
  console.error("Unable to draw", { error: new Error("logged") });
  console.error("Only", 2, "words");

  // The test runner hears the same events, and writes them to the console.
  const ours = ["thrown", "rejected", "logged", "Only 2 words", "Failed to fetch"];
  // "Failed to fetch" stays in the filter but not in the expected four, so reporting it would fail
  // the test.
  expect(reported().filter((words) => ours.includes(words ?? ""))).toEqual(ours.slice(0, 4));
  expect(consoleError).toHaveBeenCalledWith("Only", 2, "words");
});
