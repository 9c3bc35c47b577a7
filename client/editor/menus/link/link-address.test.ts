/*
 * Checks the three steps from typed text to a link: completing it, judging whether it can lead
 * anywhere, and recognizing an address in plain text.
 */
import { expect, test } from "vitest";
import { completeAddress, isAddress, looksLikeAddress } from "./link-address";

test.each([
  [" notes.md ", "https://notes.md"],
  ["example.com/a b", "https://example.com/a b"],
  ["ftp://files", "ftp://files"],
  ["mailto:ana@example.com", "mailto:ana@example.com"],
  ["localhost:3000", "http://localhost:3000"],
  ["/m/memo_1", "/m/memo_1"],
  ["#/m/memo_1", "#/m/memo_1"],
])("%s leads to %s", (typed, address) => {
  expect(completeAddress(typed)).toBe(address);
});

test.each([
  ["not an address", false],
  ["https://", false],
  ["example.com/a b", true],
  ["localhost:3000", true],
  ["/m/memo_1", true],
])("whether %s can be the address of a link: %s", (typed, isPossible) => {
  expect(isAddress(completeAddress(typed))).toBe(isPossible);
});

test.each([
  ["notes.md", true],
  ["https://localhost", true],
  ["the end.", false],
  ["March", false],
])("whether %s looks like an address: %s", (text, isAddress) => {
  expect(looksLikeAddress(text)).toBe(isAddress);
});
