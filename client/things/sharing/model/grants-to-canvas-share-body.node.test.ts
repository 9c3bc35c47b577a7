/*
 * Checks the body that saves a canvas's access list: which entries are sent, in what shape, and
 * that an unknown kind of grantee throws.
 */
import { expect, test } from "vitest";
import type { CanvasPermission } from "@/api/types";
import { grantsToCanvasShareBody } from "./grants-to-canvas-share-body";

test("an access list is sent back as it is, without its fixed entries", () => {
  const listed: CanvasPermission[] = [
    { grantee_type: "user", permission_level: "owner", grantee_user: { id: "user_ana" }, mutable: false },
    { grantee_type: "user", permission_level: "editor", grantee_user: { id: "user_ben" } },
    { grantee_type: "group", permission_level: "viewer", grantee_group: { id: "group_1", name: "Design" } },
    { grantee_type: "public", permission_level: "editor" },
    { grantee_type: "pending_invitation", permission_level: "viewer", email: "jo@example.com" },
    { grantee_type: "request_access", permission_level: "viewer", grantee_user: { id: "user_mila" } },
  ];
  // The entry is spread after `mutable: true`, so Ana's own `false` wins and hers is the one entry
  // left out: six go in, five come out. The public entry goes in as "editor" and comes out as
  // "viewer".
  expect(grantsToCanvasShareBody(listed.map((entry) => ({ mutable: true, ...entry })))).toEqual([
    { grantee_type: "user", permission_level: "editor", grantee_user_id: "user_ben" },
    { grantee_type: "group", permission_level: "viewer", grantee_group_id: "group_1" },
    { grantee_type: "public", permission_level: "viewer" },
    {
      grantee_type: "pending_invitation",
      permission_level: "viewer",
      email: "jo@example.com",
      send_invitation: false,
    },
    { grantee_type: "request_access", permission_level: "viewer", grantee_user_id: "user_mila" },
  ]);
});

test("an entry of an unknown kind isn't dropped in silence", () => {
  // `mutable: true` matters here: without it the filter would drop the entry before the switch
  // could throw. The cast lets a kind through that the type doesn't know.
  const entry = { grantee_type: "robots", mutable: true } as unknown as CanvasPermission;
  expect(() => grantsToCanvasShareBody([entry])).toThrow("Invalid grantee type");
});
