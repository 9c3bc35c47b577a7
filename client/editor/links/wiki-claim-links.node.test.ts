/*
 * Pins down which written addresses count as links to a claim, and that an address built from a
 * slug parses back to the same slug.
 */
import { expect, test } from "vitest";
import { parseWikiClaimHref, wikiClaimHref } from "./wiki-claim-links";

test.each([
  ["wiki-claim:uptime", { slug: "uptime" }],
  ["#wiki-claim:uptime", { slug: "uptime" }],
  ["#wiki-claim:%20", undefined],
  ["#wiki-claim:%E0", undefined],
  ["#/m/memo_1#wiki-claim:up%20time", { canvasId: "memo_1", slug: "up time" }],
  ["#/m/#wiki-claim:uptime", undefined],
  ["#/folders/1#wiki-claim:uptime", undefined],
  ["https://app.example.com/m/memo_1#wiki-claim:uptime", { canvasId: "memo_1", slug: "uptime" }],
  ["/m/memo_1/history#wiki-claim:uptime", undefined],
  ["/m/memo_1#top#wiki-claim:uptime", undefined],
  ["https://example.com", undefined],
])("%s", (href, reference) => {
  expect(parseWikiClaimHref(href)).toEqual(reference);
});

// With its percent sign left alone, %41 would come back as A; written as %2541 it decodes to %41
// again.
test.each(["uptime", "100% sure?", "%41", "a/b#c"])("the address of %s leads back to it", (slug) => {
  expect(parseWikiClaimHref(wikiClaimHref(slug))).toEqual({ slug });
});
