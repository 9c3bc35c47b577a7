/*
 * Checks the sentence and the edit right that folderShareSummary derives from a folder's
 * permissions. Small builders make one permission each, and a table feeds lists of them to the
 * function, read with the eyes of "ana". A last test passes a level as well, which takes the place
 * of what the list says.
 */
import { expect, test } from "vitest";
import type { CanvasPermission, PermissionLevel } from "@/api/types";
import { folderShareSummary } from "./folder-share-summary";

const person = (id: string, permission_level: PermissionLevel): CanvasPermission => ({
  grantee_type: "user",
  grantee_user: { id },
  permission_level,
});
const everyone = (permission_level: PermissionLevel): CanvasPermission => ({
  grantee_type: "organization",
  permission_level,
});
const group = (id: string, permission_level: PermissionLevel): CanvasPermission => ({
  grantee_type: "group",
  grantee_group: { id, name: id },
  permission_level,
});
const OWNER = person("ana", "owner");

// In the row with ben twice he counts as 1 person, because people are counted by id. Both his
// levels still count: one entry edits and the others don't, so it reads "view or edit".
test.each<[CanvasPermission[], string, boolean]>([
  [[OWNER], "Only you can access and edit.", true],
  [[OWNER, person("ben", "viewer")], "You, and 1 person can view.", true],
  [[OWNER, person("ben", "viewer"), person("mila", "editor")], "You, and 2 people can view or edit.", true],
  [[person("ana", "viewer"), person("ben", "owner")], "You, and 1 person can access and edit.", false],
  [[person("ben", "owner"), everyone("viewer")], "Everyone in Northwind can view.", false],
  [[person("ben", "owner"), everyone("editor")], "Everyone in Northwind can access and edit.", true],
  [[OWNER, group("design", "editor")], "You, and 1 group can access and edit.", true],
  [
    [OWNER, person("ben", "viewer"), person("ben", "editor"), { grantee_type: "admins" }],
    "You, 1 person and admins can view or edit.",
    true,
  ],
  [[], "Only you can view.", false],
])("tells who gets into a folder: %#", (permissions, summary, canEdit) => {
  expect(folderShareSummary(permissions, "ana", "Northwind")).toMatchObject({ summary, canEdit });
});

test("whoever edits a folder as one of a group may do so here", () => {
  const permissions = [person("ben", "owner"), group("design", "editor")];
  // Ana has no entry of her own here, so the list alone would give canEdit false. The fourth
  // argument decides instead: "editor" edits but doesn't own.
  expect(folderShareSummary(permissions, "ana", "", "editor")).toMatchObject({
    canEdit: true,
    isOwner: false,
  });
});
