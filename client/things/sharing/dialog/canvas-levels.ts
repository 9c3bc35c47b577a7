/*
 * Holds the levels a canvas offers to each kind of grantee, and the analytics category shared by
 * the dialog's controls.
 */
import type { PermissionLevel } from "@/api/types";
import type { PermissionLevelsByGrantee } from "@/client/things/sharing/model/grants";

/**
 * Pending invitations use it directly, as they have no entry below.
 */
export const READ_OR_WRITE: readonly PermissionLevel[] = ["viewer", "editor"];

/** Only people own a canvas. */
export const CANVAS_LEVELS: PermissionLevelsByGrantee = {
  user: ["viewer", "editor", "owner"],
  group: READ_OR_WRITE,
  admins: READ_OR_WRITE,
  organization: READ_OR_WRITE,
};

export const SHARE_CATEGORY = "share-canvas-dialog";
