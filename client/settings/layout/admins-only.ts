import type { CurrentUser } from "@/api/types";

/** Why somebody can't change a setting of the organisation; null for admins. */
export function adminsOnly(user: CurrentUser | null): string | null {
  return user?.role === "admin" ? null : "Only admins can change this setting";
}
