/*
 * Works out, for the owner and each audience of a listing, how many colleagues have narrower
 * access than the automation's policy asks for, and says in short words where. Each member's
 * effective policy is compared with the policy's default first, then system by system and resource
 * by resource. The reasons are then merged and shortened per audience. Nothing is stored.
 */
import type {
  AccessImpactEntry,
  AccessLevel,
  EffectiveAccess,
  EffectiveRestrictionPolicy,
  ListingAccessReview,
  RestrictionPolicySnapshot,
  ShareGrantee,
} from "@/api/types";
import type { CanvasRecord } from "../records/canvases";
import { effectivePolicy, openness } from "../records/effective-restrictions";
import { isAmongGrantees } from "../records/groups";
import { people } from "../records/people";
import { requiredSystems } from "../records/restriction-systems";
import type { Store } from "../store/store";

const MOST_NAMED = 3;

/** Whose own restrictions are narrower than what an automation needs, among those who could install it. */
export function accessReview(
  store: Store,
  source: CanvasRecord,
  policy: RestrictionPolicySnapshot,
  audience: readonly ShareGrantee[],
): ListingAccessReview {
  const colleagues = people(store)
    .list()
    .filter(
      ({ organization_id, type, status }) =>
        organization_id === source.organization_id && type === "user" && status === "active",
    );
  // A colleague who belongs to two audiences is counted in both entries, since each one is worked
  // out on its own.
  const entryOf = (grantee: ShareGrantee): AccessImpactEntry => {
    const members = colleagues.filter((person) => isAmongGrantees(store, grantee, person));
    const missing = members
      .map((person) => missingAccess(effectivePolicy(store, person), policy))
      .filter((reasons) => reasons.length > 0);
    return {
      audience: grantee,
      member_count: members.length,
      narrower_member_count: missing.length,
      narrower_access: missing.length > 0 ? inWords([...new Set(missing.flat())]) : null,
    };
  };
  const { default_access = "full_access" } = policy;
  // Everybody includes whoever was picked beside them.
  const everybody = audience.filter(({ grantee_type }) => grantee_type === "organization");
  return {
    owner: entryOf({ grantee_type: "user", grantee_user_id: source.creator_id }),
    entries: (everybody.length > 0 ? everybody : audience).map(entryOf),
    is_unrestricted: default_access === "full_access",
  };
}

/** What somebody lacks, such as "read only in Slack". */
function missingAccess(
  own: EffectiveRestrictionPolicy | null,
  { default_access = "full_access", system_overrides = [] }: RestrictionPolicySnapshot,
): string[] {
  // Null counts as unrestricted, so this person adds no reason.
  if (!own) return [];
  const ownDefault = levelOf(own.default_access);
  const ownSystems = own.system_overrides ?? [];
  const missing = isNarrower(ownDefault, default_access) ? [`${wordsFor(ownDefault)} by default`] : [];
  for (const { key, label = key, access = "full_access", resource_overrides = [] } of system_overrides) {
    const system = ownSystems.find((each) => each.key === key);
    // A system without an override of its own follows the person's default, which is then compared
    // with what the automation needs there.
    const ownAccess = system ? levelOf(system.access) : ownDefault;
    const isNarrow =
      isNarrower(ownAccess, access) ||
      resource_overrides.some((needed) => {
        const same = system?.resource_overrides?.find(
          ({ resource_type, resource_id }) =>
            resource_type === needed.resource_type && resource_id === needed.resource_id,
        );
        // A resource falls back to the person's access to its system, and that has fallen back to
        // their default where need be.
        return isNarrower(same ? levelOf(same.access) : ownAccess, needed.access ?? "full_access");
      });
    if (isNarrow) missing.push(`${wordsFor(ownAccess)} in ${label}`);
  }
  // Where the automation says nothing of a system, its default holds there, except for those that never follow it.
  const isNamed = (key: string) => system_overrides.some((system) => system.key === key);
  const ownRules = requiredSystems().map(({ key }) => key);
  for (const { key, label, access } of ownSystems) {
    // Named systems were compared above, and taking them again here could give a second reason for
    // the same one.
    if (isNamed(key) || ownRules.includes(key) || !isNarrower(levelOf(access), default_access)) continue;
    missing.push(`${wordsFor(levelOf(access))} in ${label ?? key}`);
  }
  return missing;
}

function isNarrower(own: AccessLevel, needed: AccessLevel): boolean {
  // With needed [a, b] and own [a] this is narrower because b is missing; more actions than needed
  // do no harm.
  if (Array.isArray(own) && Array.isArray(needed)) return needed.some((action) => !own.includes(action));
  return openness(own) < openness(needed);
}

function levelOf({ value }: Pick<EffectiveAccess, "value">): AccessLevel {
  return Array.isArray(value) ? value.map(({ type }) => type) : value;
}

function wordsFor(access: AccessLevel): string {
  // An empty list permits no action, so it reads as no access rather than some.
  if (Array.isArray(access)) return access.length > 0 ? "some actions" : "no access";
  return access.replaceAll("_", " ");
}

function inWords(reasons: readonly string[]): string {
  // Five reasons leave 2, which gives the first three and then "2 more"; with three or fewer this
  // is zero or below and nothing is added.
  const left = reasons.length - MOST_NAMED;
  return [...reasons.slice(0, MOST_NAMED), ...(left > 0 ? [`${left} more`] : [])].join(", ");
}
