import type { AccessLevel } from "@/api/types";
import { accessLevelLabel, isLevelAccess } from "@/client/things/restriction/policy/access-levels";

/** @param actionLabels What the types of actions are called, as far as that is known. */
export function formatAccessLevel(
  access: AccessLevel | undefined,
  actionLabels: ReadonlyMap<string, string> = new Map(),
): string {
  if (!access) return accessLevelLabel("full_access");
  if (isLevelAccess(access)) return accessLevelLabel(access);
  return access.map((type) => actionLabels.get(type) ?? type).join(", ") || "No actions";
}
