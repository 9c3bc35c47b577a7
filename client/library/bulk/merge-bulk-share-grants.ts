import type { Canvas, CanvasPermission, PermissionGrant, PermissionLevel } from "@/api/types";
import { grantRequestListsDiffer, isSameGrantee } from "@/client/things/sharing/model/grant-requests";
import { applyStagedGrants, setOrganizationGrant } from "@/client/things/sharing/model/grants";
import { grantsToCanvasShareBody } from "@/client/things/sharing/model/grants-to-canvas-share-body";
import { reachesLevel } from "@/shared/access/permission-level";

/** What everybody in the organisation gets: null takes it from them, undefined leaves each canvas as it is. */
export type OrganizationChoice = PermissionLevel | null | undefined;

/** Adds to a canvas's access list what was picked for many canvases at once. Nobody loses what they have already. */
export function mergeBulkShareGrants(
  { permissions = [] }: Pick<Canvas, "permissions">,
  staged: readonly CanvasPermission[],
  organizationChoice: OrganizationChoice,
): { readonly permissions: PermissionGrant[]; readonly changed: boolean } {
  const list = permissions ?? [];
  const missing = staged.filter((grant) => !list.some((entry) => isAtLeast(entry, grant)));
  const merged = applyStagedGrants(list, missing);
  const chosen = organizationChoice === undefined ? merged : setOrganizationGrant(merged, organizationChoice);
  const before = grantsToCanvasShareBody(list);
  const after = grantsToCanvasShareBody(chosen);
  return { permissions: after, changed: grantRequestListsDiffer(before, after) };
}

function isAtLeast(entry: CanvasPermission, wanted: CanvasPermission): boolean {
  return (
    isSameGrantee(granteeOf(entry), granteeOf(wanted)) &&
    reachesLevel(entry.permission_level ?? "viewer", wanted.permission_level ?? "viewer")
  );
}

function granteeOf({ grantee_type, grantee_user, grantee_group, email }: CanvasPermission): PermissionGrant {
  return { grantee_type, grantee_user_id: grantee_user?.id, grantee_group_id: grantee_group?.id, email };
}
