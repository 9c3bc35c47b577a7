/*
 * Checks `continueText` with texts before and after the place of writing. The patterns leave open
 * which fixed words are chosen but pin the spaces and line breaks where they join.
 */
import { expect, test } from "vitest";
import { continueText } from "./continue-text";

test.each([
  ["a sentence goes on", "# Plan\n\nWe send the invitation", "", /^ [a-z ]+$/],
  ["words before others stay apart", "We write ", "now", /^\w[a-z ]+ $/],
  ["examples become a list", "We need things such as", "\n\nMore", /^:\n\n- .+\n- .+$/],
  ["a heading is completed", "Text\n\n## Ne", "", /^xt steps$/],
  ["a finished sentence stays", "All is said.", "", null],
  ["code is left alone", "```\nconst a few", "\n```", null],
  ["an empty line says nothing", "Text\n\n", "", null],
  ["countless ones hold nobody up", "\n".repeat(400_000), "", null],
])("%s", (_, before, after, expected) => {
  const text = continueText(before, after);
  // A null expectation means that nothing may be added, which no pattern could express.
  if (expected) expect(text).toMatch(expected);
  else expect(text).toBeNull();
});
