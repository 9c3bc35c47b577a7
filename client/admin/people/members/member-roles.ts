/*
 * Names the roles a member can have, in the order in which the role select offers them.
 */
import type { User } from "@/api/types";

export type MemberRole = NonNullable<User["role"]>;

export const memberRoles: readonly { readonly id: MemberRole; readonly label: string }[] = [
  { id: "member", label: "Member" },
  { id: "admin", label: "Admin" },
];

export function memberRoleLabel(role: MemberRole | undefined): string {
  // A missing role gives an empty label.
  return memberRoles.find(({ id }) => id === role)?.label ?? "";
}
