/*
 * Checks both which items a search finds and their order, since the ranking is part of the result.
 */
import { expect, test } from "vitest";
import { matchItems, searchableItems } from "./match-items";

/**
 * For "design", item 1 begins with it, item 2 has it as a later word, and item 3 holds it inside
 * "redesign".
 */
const items = searchableItems([
  { value: "1", label: "Design review" },
  { value: "2", label: "Importer", description: "New design" },
  { value: "3", label: "Redesign" },
  { value: "4", label: "Leïla Benali", description: "leila.benali@northwind.example" },
]);

test.each([
  ["", ["1", "2", "3", "4"]],
  ["design", ["1", "2", "3"]],
  ["rev des", ["1"]],
  ["LEILA", ["4"]],
  ["benali@north", ["4"]],
  ["zebra", []],
])("searching for %j finds %j, the best first", (search, expected) => {
  expect(matchItems(items, search).map(({ value }) => value)).toEqual(expected);
});
