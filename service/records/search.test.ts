/*
 * Checks how searched words are matched against one title with capitals, a hyphen and an accent.
 */
import { expect, test } from "vitest";
import { hasWords, searchWords } from "./search";

// "ick" stands inside a word but begins none; "!" leaves nothing to look for, while a blank search
// finds everything.
test.each([
  ["halden kick-off", true],
  ["KICK", true],
  ["off-kick", true],
  ["#creme", true],
  ["ick", false],
  ["kick-on", false],
  ["!", false],
  ["  ", true],
])("a search for %j finds a title with such words: %s", (query, expected) => {
  expect(hasWords("Halden kick-off: crème", searchWords(query))).toBe(expected);
});
