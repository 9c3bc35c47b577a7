/*
 * Checks `takeBack` with a table of small histories: what a list or record was before a change,
 * what the change made of it, and what it is by now. The last column is what must remain once the
 * change alone is undone.
 */
import { expect, test } from "vitest";
import { takeBack } from "./take-back";

const [a, b, c, d] = ["a", "b", "c", "d"].map((id) => ({ id, title: id.toUpperCase() }));
const renamed = { id: "b", title: "Plan" };
/**
 * A page has no id, so lists of pages are compared by place and the items within them by id.
 */
const page = (...data: unknown[]) => ({ data, page_info: { has_next_page: false } });

// Take the old order around something new: a, b and c are in all three lists and hold places 0, 2
// and 3 of [c, d, a, b]. They fill these in their old order, while d keeps place 1.
test.each([
  [
    "a removed item comes back to its place",
    { before: [a, b, c], after: [a, c], current: [a, c] },
    [a, b, c],
  ],
  ["an item added since stays", { before: [a, b], after: [a], current: [a, d] }, [a, b, d]],
  ["an item removed since stays away", { before: [a, b, c], after: [a, c], current: [c] }, [b, c]],
  ["an item that came back by itself isn't doubled", { before: [a, b], after: [a], current: [b, a] }, [b, a]],
  ["an added item goes", { before: [a], after: [b, a], current: [b, a, d] }, [a, d]],
  ["an old name comes back", { before: [a, b], after: [a, renamed], current: [renamed, d] }, [b, d]],
  [
    "only the change's own fields come back",
    { before: [b], after: [renamed], current: [{ ...renamed, icon: "x" }] },
    [{ ...b, icon: "x" }],
  ],
  [
    "a name given since stays",
    { before: [b], after: [renamed], current: [{ ...b, title: "Newest" }] },
    [{ ...b, title: "Newest" }],
  ],
  [
    "an old order comes back around what is new",
    { before: [a, b, c], after: [c, a, b], current: [c, d, a, b] },
    [a, d, b, c],
  ],
  ["an order made since stays", { before: [a, b, c], after: [c, a, b], current: [b, c, a] }, [b, c, a]],
  ["plain values are told apart", { before: ["x"], after: ["x", "y"], current: ["x", "y", "z"] }, ["x", "z"]],
  [
    "an item comes back to its page when another was read since",
    { before: [page(a, b)], after: [page(a)], current: [page(a), page(c)] },
    [page(a, b), page(c)],
  ],
  [
    "a field that wasn't there goes",
    { before: {}, after: { at: { day: 1 } }, current: { at: { day: 1 }, n: 1 } },
    { n: 1 },
  ],
  ["a record takes the place of nothing", { before: null, after: a, current: { ...a } }, null],
])("%s", (_, { before, after, current }, expected) => {
  expect(takeBack(current, before, after)).toEqual(expected);
});
