/*
 * Checks how an address alone tells the kind of a link, and which passage is read out of a
 * citation.
 */
import { expect, test } from "vitest";
import { getCitedText, linkMeaning } from "./link-meaning";

// The canvas is memo_1 throughout, so the same claim is local under memo_1 and elsewhere under
// memo_2.
test.each([
  ["https://example.com", { kind: "ordinary" }],
  ["https://example.com/?cited_text=a", { kind: "citation" }],
  ["wiki-claim:uptime", { kind: "claim", slug: "uptime" }],
  ["#/m/memo_1#wiki-claim:uptime", { kind: "claim", slug: "uptime" }],
  ["#/m/memo_2#wiki-claim:uptime", { kind: "claim elsewhere" }],
])("%s", (address, meaning) => {
  expect(linkMeaning(address, "memo_1")).toEqual(meaning);
});

// An escaped "&amp;" and "\_" still count. The value is cut at "&" before decoding, so "a%26b"
// becomes "a&b". Blank and malformed values give undefined.
test.each([
  ["/m/1?cited_text=It%20holds.&page=2", "It holds."],
  ["/m/1?page=2&amp;cited\\_text= a%26b ", "a&b"],
  ["/m/1?cited_text=%20", undefined],
  ["/m/1?cited_text=100%", undefined],
  ["/m/1", undefined],
])("%s cites %j", (address, text) => {
  expect(getCitedText(address)).toBe(text);
});
