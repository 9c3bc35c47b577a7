import type {
  AccessLevel,
  AccessLevelKey,
  AccessLevelOption,
  Organization,
  RestrictionSystemSchema,
} from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { NETWORK_SYSTEM } from "@/shared/network-access/web-fetch-decision";

const LABELS: Readonly<Record<string, string>> = {
  no_access: "No access",
  read_only: "Read only",
  trusted_sources: "Trusted sources",
  org_default: "Organization default",
  full_access: "Full access",
} satisfies Record<AccessLevelKey, string>;

/** A level's name where the schema with its own names isn't at hand. */
export function accessLevelLabel(key: string): string {
  return LABELS[key] ?? key;
}

/** A level, or else a list of the action types that are allowed. */
export function isLevelAccess<Access>(access: Access): access is Exclude<Access, readonly unknown[]> {
  return !Array.isArray(access);
}

export function actionCountLabel(actions: readonly string[], total?: number): string {
  const count = actions.length;
  if (count === 0) return "No actions";
  if (total === undefined) return countOf(count, "action");
  return `${count} of ${countOf(total, "action")}`;
}

export function isAccessDenied(access: AccessLevel): boolean {
  return isLevelAccess(access) ? access === "no_access" : access.length === 0;
}

/** The same, knowing that the network's default is what the organisation has set for it. */
export function isNetworkDenied(
  access: AccessLevel,
  systemKey: string,
  organization: Pick<Organization, "network_mode"> | null | undefined,
): boolean {
  if (isAccessDenied(access)) return true;
  const followsOrganization = systemKey === NETWORK_SYSTEM && access === "org_default";
  return followsOrganization && organization?.network_mode === "block_all";
}

/** Levels that mean the same wherever they stand. What others allow depends on the system and the organisation. */
const PLAIN_LEVELS: readonly AccessLevel[] = ["read_only", "full_access", "no_access"];

/** Whether an override repeats what it would inherit. */
export function isRedundantLevel(access: AccessLevel, inheritedAccess: AccessLevel): boolean {
  return PLAIN_LEVELS.includes(inheritedAccess) && access === inheritedAccess;
}

/** The access with which a system's new override begins. */
export function pickDefaultAccessLevel(
  levels: readonly Pick<AccessLevelOption, "key">[],
  defaultAccess: AccessLevel,
  preferredLevel?: AccessLevelKey | null,
): AccessLevel {
  const isOffered = (access: AccessLevel) => levels.some(({ key }) => key === access);
  if (preferredLevel && isOffered(preferredLevel)) return preferredLevel;
  if (defaultAccess !== "no_access" && isOffered("org_default")) return "org_default";
  return isOffered(defaultAccess) ? defaultAccess : (levels[0]?.key ?? defaultAccess);
}

/** A system that doesn't follow the default access is closed until it has an override. */
export function followsDefaultAccess(
  { initial_access }: Pick<RestrictionSystemSchema, "initial_access">,
  defaultAccess: AccessLevel,
): boolean {
  return initial_access !== "no_access" || defaultAccess === "no_access";
}
