/*
 * Sends two saves through one line, with the list shown again in between, to check that the line
 * forgets a change once it has been shown.
 */
import { expect, test } from "vitest";
import type { PermissionGrant, PermissionLevel } from "@/api/types";
import { makeGrant } from "./grants";
import { createSaveLine } from "./save-line";

test("a saved change that was shown at once doesn't undo what others change later", async () => {
  const line = createSaveLine();
  const list = (level: PermissionLevel) => [
    makeGrant({ grantee_type: "organization", permission_level: level }),
    makeGrant({ grantee_type: "admins", permission_level: "editor" }),
  ];
  line.show(list("viewer"));
  await line.save({ grantee: { grantee_type: "organization" }, level: "editor" }, () =>
    line.show(list("editor")),
  );
  // Somebody else has set the organization back to viewer; if the line still held the first
  // change, the next save would send editor again.
  line.show(list("viewer"));
  let sent: PermissionGrant[] = [];
  await line.save({ grantee: { grantee_type: "admins" }, level: null }, (next) => {
    sent = next;
  });
  expect(sent).toEqual([{ grantee_type: "organization", permission_level: "viewer" }]);
});
