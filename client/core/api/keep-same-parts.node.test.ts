/*
 * Checks by identity, not just equal content, that unchanged parts of an answer stay the same
 * objects.
 */
import { expect, test } from "vitest";
import { keepSameParts } from "./keep-same-parts";

/**
 * Each call builds new objects, so `toBe` can pass only where the earlier ones were handed back.
 */
const pages = () => ({
  pages: [
    {
      data: [
        { id: "a", tags: ["x"] },
        { id: "b", state: "OPEN" },
      ],
    },
    { data: [{ id: "c" }] },
  ],
});

test("an answer without news is the last one", () => {
  const before = pages();
  expect(keepSameParts(before, pages())).toBe(before);
});

test.each([
  ["a changed field", { id: "b", state: "MERGED" }],
  ["a field more", { id: "b", state: "OPEN", number: 4 }],
  ["a field less", { id: "b" }],
  ["a list in place of a record", []],
])("only what changed is new: %s", (_, changed) => {
  const before = pages();
  const after = { pages: [{ data: [{ id: "a", tags: ["x"] }, changed] }, { data: [{ id: "c" }] }] };
  const kept = keepSameParts(before, after) as typeof before;
  expect(kept).toEqual(after);
  // The changed record makes its list and page new, but neither its neighbour nor the other page.
  expect(kept.pages[0]?.data[0]).toBe(before.pages[0]?.data[0]);
  expect(kept.pages[1]).toBe(before.pages[1]);
});
