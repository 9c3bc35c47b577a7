import type { GranteeType, PermissionGrant, PermissionLevel } from "@/api/types";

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

/** The entries of a new list as they are stored, beside the creator's own. */
export function grantsFrom(userId: string, sent: readonly PermissionGrant[] = []): Grant[] {
  const others = sent.filter((grant) => grant.grantee_user_id !== userId);
  return [
    creatorGrant(userId),
    ...others.map((grant) => ({
      grantee_type: grant.grantee_type,
      grantee_user_id: grant.grantee_user_id ?? null,
      grantee_group_id: grant.grantee_group_id ?? null,
      email: grant.email ?? null,
      permission_level: grant.permission_level ?? "viewer",
      source: "direct" as const,
    })),
  ];
}
