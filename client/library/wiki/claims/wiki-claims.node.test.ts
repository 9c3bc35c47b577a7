/*
 * Pins down how loosely written frontmatter becomes typed claims and evidence: what can't be used
 * is dropped or gets a default, and nothing throws.
 */
import { expect, test } from "vitest";
import { parseWikiClaimEvidence, parseWikiClaims } from "./wiki-claims";

test("claims without a slug are left out, and the others keep their numbers", () => {
  const claims = [
    "text",
    { slug: "  " },
    { slug: " a ", text: "One", status: "Contested", note: 3, evidence: "none" },
    null,
    {
      slug: "b",
      text: 7,
      status: "contested",
      note: "No",
      updated_at: "2026-12-01",
      evidence: [null, { kind: "url", url: "u" }],
    },
  ];
  // The first claim left stands third in the list, hence index 2. `Contested` with a capital isn't
  // the exact word, so it counts as supported, and the numeric note becomes an empty string.
  expect(parseWikiClaims(claims)).toEqual([
    { index: 2, slug: "a", text: "One", status: "supported", note: "", updatedAt: null, evidence: [] },
    {
      index: 4,
      slug: "b",
      text: "",
      status: "contested",
      note: "No",
      updatedAt: "2026-12-01",
      evidence: [{ kind: "url", url: "u" }],
    },
  ]);
  expect(parseWikiClaims({ slug: "a" })).toEqual([]);
});

// A `kind` without its required fields, or one that isn't known, gives `unknown`; an item with no
// `kind` gives undefined.
test.each([
  [
    { kind: "canvas", canvas_id: "c", history_id: "h", author_id: 4 },
    { kind: "canvas", canvas_id: "c", history_id: "h", author_id: null },
  ],
  [{ kind: "canvas", canvas_id: "c" }, { kind: "unknown" }],
  [{ kind: "url" }, { kind: "unknown" }],
  [
    { kind: "reported", label: " Ben " },
    { kind: "reported", label: " Ben " },
  ],
  [{ kind: "reported", label: " " }, { kind: "unknown" }],
  [{ kind: "measurement" }, { kind: "unknown" }],
  [{ type: "canvas" }, undefined],
  ["canvas", undefined],
])("evidence %j is read as %j", (item, expected) => {
  expect(parseWikiClaimEvidence(item)).toEqual(expected);
});
