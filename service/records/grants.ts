import type { GranteeType, PermissionLevel } from "@/api/types";

/** One entry of an access list. */
export interface Grant {
  readonly grantee_type: GranteeType;
  readonly grantee_user_id?: string | null;
  readonly grantee_group_id?: string | null;
  readonly email?: string | null;
  /** Of an invitation: when its e-mail went out last. */
  readonly invitation_sent_at?: string | null;
  readonly permission_level: PermissionLevel;
  readonly source: "creator" | "direct";
}

export function creatorGrant(userId: string): Grant {
  return { grantee_type: "user", grantee_user_id: userId, permission_level: "owner", source: "creator" };
}
