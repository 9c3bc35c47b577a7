import type { AccessLevel } from "@/api/types";

/**
 * Whether an access opens nothing that the limit closes. Levels between none and all can't be compared: what one system
 * reads, another may write.
 */
export function isAccessWithin(access: AccessLevel, limit: AccessLevel): boolean {
  if (access === limit || access === "no_access" || limit === "full_access") return true;
  return Array.isArray(access) && access.every((action) => Array.isArray(limit) && limit.includes(action));
}
