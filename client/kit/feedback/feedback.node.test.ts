/*
 * Checks the plain functions behind the feedback components without rendering anything: progress
 * between bounds, the texts of an error and the shuffling of lines. Shuffling gets its random
 * numbers from the test, so its results are exact.
 */
import { expect, test } from "vitest";
import { errorMessage, supportReport } from "./error-texts";
import { type ProgressInput, progressState } from "./progress-state";
import { shuffleLines } from "./submit-progress-line";

// Only the fields named in a row are compared. In the third row max 5 lies below min 10 and
// becomes 11, which puts 10.5 halfway.
test.each<[ProgressInput, object]>([
  [
    { value: 150, max: 100 },
    { value: 100, percentage: 1, state: "complete", valueText: "100%" },
  ],
  [
    { value: -5, min: 0 },
    { value: 0, percentage: 0, state: "loading" },
  ],
  [
    { value: 10.5, min: 10, max: 5 },
    { max: 11, percentage: 0.5 },
  ],
  [
    { value: Number.NaN, max: Number.NaN },
    { value: null, max: 100, state: "indeterminate" },
  ],
  [{}, { value: null, percentage: null, valueText: undefined, state: "indeterminate" }],
])("the progress of %o", (input, expected) => {
  expect(progressState(input)).toMatchObject(expected);
});

test.each([
  ["", "Try again."],
  ["The folder is locked", "The folder is locked. Try again."],
  ["Locked!", "Locked! Try again."],
  ["Is it locked?", "Is it locked? Try again."],
])("a failure with the detail %j", (detail, expected) => {
  expect(errorMessage(detail, "Try again.")).toBe(expected);
});

test("a report to support leaves out what isn't known", () => {
  const known = { title: "Something went wrong", page: "/home" };
  expect(supportReport({ ...known, detail: "", requestId: null }).split("\n")).toEqual([
    "I encountered an error:",
    "",
    "Error: Something went wrong",
    "Page: /home",
    "",
    "What I was doing:",
    "",
  ]);
  expect(supportReport({ ...known, detail: "Locked", requestId: "req_1" })).toContain(
    "\nDetail: Locked\nRequest ID: req_1\nPage: ",
  );
});

test("shuffling gives every order and leaves the list alone", () => {
  const lines = ["a", "b", "c"];
  // One draw for each outcome of the first swap: times 3 and rounded down, they give 0, 1 and 2.
  // The second swap has two outcomes, which 0 and 0.9 times 2 give as 0 and 1, so the 3 × 2 pairs
  // reach all 6 orders.
  const steps = [0, 0.4, 0.9];
  const orders = steps.flatMap((first) =>
    [0, 0.9].map((second) => {
      const draws = [first, second];
      return shuffleLines(lines, () => draws.shift() ?? 0).join("");
    }),
  );
  expect(new Set(orders).size).toBe(6);
  expect(lines).toEqual(["a", "b", "c"]);
});
