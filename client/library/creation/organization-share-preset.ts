import type { PermissionGrant } from "@/api/types";

/** Lets everybody in the organization see a new canvas and join its chat. */
export const organizationSharePreset: PermissionGrant[] = [
  { grantee_type: "organization", permission_level: "editor" },
];
