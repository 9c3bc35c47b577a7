/*
 * Checks that blocks begun earlier survive when rows are added on both sides.
 */
import { expect, test } from "vitest";
import { blocksOfRows } from "./row-blocks";

const rows = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, index) => ({ id: `row${from + index}` }));

test("rows keep their block while others come in above and below", () => {
  // With no known beginnings, 25 rows make blocks at row20, row30 and row40, the last holding
  // five.
  const before = blocksOfRows(rows(20, 45), new Set());
  expect(before.flatMap((block) => block.rows)).toEqual(rows(20, 45));

  const firstRows = new Set(before.map(({ id }) => id));
  // Now row40's block fills up to ten rows, and row50 begins the next.
  const after = blocksOfRows(rows(0, 80), firstRows);
  expect(after.flatMap((block) => block.rows)).toEqual(rows(0, 80));
  // The last one may still grow.
  for (const block of before.slice(0, -1)) expect(after).toContainEqual(block);
  expect(after.find(({ id }) => id === before.at(-1)?.id)?.rows).toEqual(
    expect.arrayContaining([...(before.at(-1)?.rows ?? [])]),
  );
});
