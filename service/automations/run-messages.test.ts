/*
 * Checks how the markdown of an answer becomes the one line that lists of runs show, or null where
 * no line has a letter.
 */
import { expect, test } from "vitest";
import { firstWords } from "./run-messages";

test.each([
  ["## Decisions\n\nTwo of them", "Decisions"],
  ["---\n\n- **Launch**: see [the plan](/m/1)", "Launch: see the plan"],
  ["\n> `run_now` is ready", "run_now is ready"],
  ["```\n\n", null],
  ["", null],
])("of %j a list of runs shows %j", (answer, words) => {
  expect(firstWords(answer)).toBe(words);
});

// Looking for a link from each bracket to the end of the text would take quadratic time, so
// `firstWords` has to cut the line before it matches.
test("a long answer full of brackets holds nobody up", () => {
  expect(firstWords(`Done ${"[".repeat(400_000)}`)).toMatch(/^Done \[+$/);
});
