/*
 * Checks the folder tree, meeting preferences and model options as pure functions on small literal
 * records, without a cache or a rendered page.
 */
import { expect, test } from "vitest";
import type { Folder } from "@/api/types";
import { buildFolderTree, type FolderTreeNode, getFolderAncestors, getFolderDepth } from "./folder-tree";
import { meetingPreferencesDiffer, readMeetingPreferences } from "./meeting-preferences";
import { resolveModelOption } from "./model-options";

function folder(id: string, parentId?: string | null, type?: Folder["type"]): Folder {
  return { id, name: id, parent_id: parentId, type };
}

test("a folder behind a restricted one isn't shown", () => {
  // b stands before its parent a, so the order of the input can't matter for nesting. The parent
  // of e isn't in the list, which keeps e out of the tree.
  const folders = [
    folder("b", "a"),
    folder("a"),
    folder("secret", null, "restricted"),
    folder("c", "secret"),
    folder("d", "b"),
    folder("e", "gone"),
  ];
  const names = (nodes: readonly FolderTreeNode[]): object[] =>
    nodes.map((node) => ({ [node.id]: names(node.children) }));
  expect(names(buildFolderTree(folders))).toEqual([{ a: [{ b: [{ d: [] }] }] }]);
  expect(getFolderAncestors(folders, "d").map(({ id }) => id)).toEqual(["a", "b"]);
  // The parent of c is restricted, so the way up ends at once and the depth is 1, although the
  // tree leaves c out.
  expect([getFolderDepth(folders, "d"), getFolderDepth(folders, "c")]).toEqual([3, 1]);
});

test("folders that lie in each other end the way up", () => {
  const loop = [folder("a", "c"), folder("b", "a"), folder("c", "b")];
  // From c the way leads to b and a, then back to c, which counts as seen from the start.
  expect(getFolderAncestors(loop, "c").map(({ id }) => id)).toEqual(["a", "b"]);
});

test("a retired model stands for its successor", () => {
  const options = [{ value: "new" }, { value: "other" }];
  expect(resolveModelOption(options, "old", { old: "new" })?.value).toBe("new");
  expect(resolveModelOption(options, "other")?.value).toBe("other");
  expect([resolveModelOption(options, "gone"), resolveModelOption(options, "")]).toEqual([null, null]);
  // Every plain object inherits "constructor", so only a replacement of the record's own may
  // count.
  expect(resolveModelOption(options, "constructor")).toBeNull();
});

test("preferences without a record of their own count as unchanged defaults", () => {
  const defaults = readMeetingPreferences({});
  const stored = readMeetingPreferences({
    user_preferences: { preference_id: "1", mute_notifications: false, auto_record: false },
  });
  // The two differ only in preference_id, which the comparison ignores.
  expect(meetingPreferencesDiffer(defaults, stored)).toBe(false);
  expect(meetingPreferencesDiffer(defaults, { ...stored, folder_id: "1" })).toBe(true);
});
