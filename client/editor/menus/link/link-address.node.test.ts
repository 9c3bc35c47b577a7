/*
 * Checks how typed text becomes an address and which texts pass for one.
 */
import { expect, test } from "vitest";
import { completeAddress, looksLikeAddress } from "./link-address";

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
  ["notes.md", true],
  ["https://localhost", true],
  ["the end.", false],
  ["March", false],
])("whether %s looks like an address: %s", (text, isAddress) => {
  expect(looksLikeAddress(text)).toBe(isAddress);
});
