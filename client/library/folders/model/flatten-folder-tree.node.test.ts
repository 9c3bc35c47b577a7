/*
 * Checks the order, the indentation and the filters of the flattened folder list, and which ids
 * make up a folder's subtree.
 */
import { expect, test } from "vitest";
import type { Folder } from "@/api/types";
import { flattenFolderTree, folderSubtreeIds } from "./flatten-folder-tree";

const folder = (id: string, parent_id: string | null = null, type?: Folder["type"]): Folder => ({
  id,
  name: id,
  parent_id,
  type,
});

/**
 * Deliberately out of order: "papers" lies in a restricted folder, "interviews" comes before its
 * parent, and "round" and "trip" lie in each other, so that neither can be reached from the top.
 */
const FOLDERS = [
  folder("papers", "board"),
  folder("product"),
  folder("board", null, "restricted"),
  folder("interviews", "research"),
  folder("research", "product"),
  folder("roadmap", "product"),
  folder("people"),
  folder("round", "trip"),
  folder("trip", "round"),
];

test.each<[string, Parameters<typeof flattenFolderTree>[1], string[]]>([
  [
    "all, with those of closed folders and of a circle at the top",
    {},
    ["product", " research", "  interviews", " roadmap", "people", "papers", "round", " trip"],
  ],
  [
    "a match below the folders around it",
    { matchingFolderIds: new Set(["interviews"]) },
    ["product", " research", "  interviews"],
  ],
  ["nothing when nothing matches", { matchingFolderIds: new Set() }, []],
  [
    "not a folder that is left out, but what lies in it",
    { excludedFolderIds: new Set(["product", "round"]) },
    ["people", "papers", "research", " interviews", "roadmap", "trip"],
  ],
])("shows %s", (_, shown, expected) => {
  // Depth becomes leading spaces, so one string shows both order and nesting: "interviews" at
  // depth 2 reads "  interviews".
  const list = flattenFolderTree(FOLDERS, shown).map(({ id, _depth }) => " ".repeat(_depth) + id);
  expect(list).toEqual(expected);
});

test("a folder can be moved to nothing that lies below it", () => {
  expect([...folderSubtreeIds(FOLDERS, "product")].sort()).toEqual([
    "interviews",
    "product",
    "research",
    "roadmap",
  ]);
  // The circle ends because "round" is already in the set when it turns up again as a child of
  // "trip".
  expect([...folderSubtreeIds(FOLDERS, "round")].sort()).toEqual(["round", "trip"]);
});
