/*
 * Checks how a flat list of folders becomes indented options, and how a search narrows them.
 */
import { expect, test } from "vitest";
import type { Folder } from "@/api/types";
import { folderOptions, searchFolders } from "./folder-options";

const folder = (id: string, parent_id: string | null = null, type?: Folder["type"]) =>
  ({ id, name: id, parent_id, type }) as Folder;

/**
 * "Visits" comes before its parent, "Papers" names a parent that isn't in the list, and "Board" is
 * restricted, so that order, orphans and the filter are all tried at once.
 */
const options = folderOptions([
  folder("Papers", "hidden"),
  folder("Visits", "Research"),
  folder("Product"),
  folder("Research", "Product"),
  folder("Board", null, "restricted"),
  folder("People"),
]);

test("folders stand below the ones they lie in, and none gets lost", () => {
  expect(options.map(({ label }) => label)).toEqual([
    "No folder",
    "Product",
    "  ↳ Research",
    "    ↳ Visits",
    "People",
    "Papers",
  ]);
});

test("a search keeps the selected folder in sight, but chooses what was searched for", () => {
  const search = (text: string, selected: string) => {
    const { options: found, disabledOptionValues } = searchFolders(options, text, selected);
    return [found.map(({ value }) => value), disabledOptionValues];
  };
  // "People" doesn't match, so it leads the list but is disabled.
  expect(search(" VISIT ", "People")).toEqual([["People", "Visits"], ["People"]]);
  expect(search("p", "Papers")).toEqual([["Papers", "Product", "People"], []]);
  // Without a match the selected folder goes, too.
  expect(search("zzz", "People")).toEqual([[], []]);
});
