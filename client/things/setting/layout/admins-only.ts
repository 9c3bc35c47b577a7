import type { CurrentUser } from "@/api/types";
import { isOrgAdmin } from "@/client/core/session/org-admin";

/** Why somebody can't change a setting of the organisation; null for admins. */
export function adminsOnly(user: CurrentUser | null): string | null {
  return isOrgAdmin(user) ? null : "Only admins can change this setting";
}
