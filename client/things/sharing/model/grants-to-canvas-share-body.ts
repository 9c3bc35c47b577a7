import type { CanvasPermission, PermissionGrant } from "@/api/types";

/** A canvas's access list in the form in which the whole of it is sent back. Fixed entries aren't sent. */
export function grantsToCanvasShareBody(permissions: readonly CanvasPermission[]): PermissionGrant[] {
  return permissions.filter(({ mutable }) => mutable).map(shareGrant);
}

function shareGrant({ grantee_type, permission_level, ...entry }: CanvasPermission): PermissionGrant {
  switch (grantee_type) {
    case "user":
    case "request_access":
      return { permission_level, grantee_type, grantee_user_id: entry.grantee_user?.id };
    case "group":
      return { permission_level, grantee_type, grantee_group_id: entry.grantee_group?.id };
    case "organization":
    case "admins":
      return { permission_level, grantee_type };
    case "public":
      // Whoever has the link only ever reads.
      return { permission_level: "viewer", grantee_type };
    case "pending_invitation":
      return { permission_level, grantee_type, email: entry.email, send_invitation: false };
    default:
      throw new Error("Invalid grantee type");
  }
}
