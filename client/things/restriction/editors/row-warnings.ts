/*
 * Works out the warning shown for a system's or a resource's override, or undefined where there is
 * nothing to tell. Both exported functions first compare the override with what the invoker's
 * effective policy allows; a missing policy, or one without a single answer, ends that comparison
 * quietly. A resource's override is then also compared with what it would inherit from a covering
 * resource or from its system. Nothing is kept between calls, so the outcome rests on the
 * arguments alone.
 */
import type {
  AccessLevel,
  EffectiveRestrictionPolicy,
  Organization,
  RestrictionResourceType,
  RestrictionSystemSchema,
} from "@/api/types";
import { isNetworkDenied, isRedundantLevel } from "@/client/things/restriction/policy/access-levels";
import {
  getEffectiveResourceAccess,
  getEffectiveSystemAccess,
} from "@/client/things/restriction/policy/effective-access";
import {
  getOverrideNoEffectWarning,
  type OverrideWarning,
} from "@/client/things/restriction/policy/override-warning";
import { getCoveringResourceAccess } from "@/client/things/restriction/policy/resource-kinds";
import type { ResourceOverride, SystemOverride } from "@/client/things/restriction/policy/restriction-policy";
import { pluralizeNoun } from "./resource-nouns";
import { type OfferedLevel, resourceChoices, systemLevels } from "./row-levels";

/** Whose access an automation's overrides can only tighten. */
export interface Invoker {
  readonly userPolicy?: EffectiveRestrictionPolicy | null | undefined;
  /** Nobody where the automation runs as the viewer. */
  readonly invokerDisplayName?: string | null | undefined;
}

export interface OverrideSurroundings extends Invoker {
  readonly schema: RestrictionSystemSchema;
  readonly restriction: SystemOverride;
  readonly organization: Organization | null | undefined;
}

/** Tells that a system's override opens what stays closed to the invoker. */
export function systemOverrideWarning(surroundings: OverrideSurroundings): OverrideWarning | undefined {
  const { schema, restriction, userPolicy } = surroundings;
  // A missing policy passes through `&&` as null or undefined, which `noEffectWarning` takes as
  // nothing to compare with.
  const userAccess =
    userPolicy && getEffectiveSystemAccess(userPolicy, schema.key, deniedUnlessNamed(schema));
  return noEffectWarning(surroundings, userAccess, restriction.access, "This setting has no effect");
}

/** Tells that a resource's override changes nothing. */
export function resourceOverrideWarning(
  surroundings: OverrideSurroundings,
  override: ResourceOverride,
  isFallback: boolean,
): OverrideWarning | undefined {
  const { schema, restriction, userPolicy } = surroundings;
  const { resource_type, resource_id, access } = override;
  const userAccess =
    userPolicy &&
    getEffectiveResourceAccess(userPolicy, schema.key, resource_type, resource_id, deniedUnlessNamed(schema));
  const warning = noEffectWarning(surroundings, userAccess, access);
  // The invoker's limit goes before redundancy, so an override gets one warning at most. A
  // fallback row stops here and is never compared with what it would inherit.
  if (warning || isFallback) return warning;

  const resourceType = schema.resource_types.find(({ type }) => type === resource_type);
  const inherited = getCoveringResourceAccess(
    override,
    restriction.resource_overrides,
    restriction.access,
    resourceType,
  );
  // Only plain levels count as repeated: `read_only` under `read_only` goes on to a warning, while
  // `trusted_sources` under itself, or a list of actions under an equal list, ends here.
  if (!isRedundantLevel(access, inherited.access)) return undefined;
  // Past the check above, the inherited access is one of three plain levels, so `String` never has
  // to flatten a list of actions.
  return noExtraEffectWarning(schema, String(inherited.access), {
    levels: resourceChoices(schema, override, resourceType).levels,
    resourceType,
    parentLabel: inherited.parentLabel,
  });
}

/**
 * Decides what a policy that doesn't name the system means for it: closed if the system starts at
 * `no_access`, otherwise the policy's default access.
 */
function deniedUnlessNamed({ initial_access }: RestrictionSystemSchema) {
  return { denyUnspecifiedSystem: initial_access === "no_access" };
}

function noEffectWarning(
  { schema, organization, invokerDisplayName }: OverrideSurroundings,
  userAccess: AccessLevel | null | undefined,
  agentAccess: AccessLevel,
  tooltipTitle?: string,
): OverrideWarning | undefined {
  // Also the case where the invoker's policy opens single resources of the system, as no one level
  // then describes the whole.
  if (!userAccess) return undefined;
  // Where a system level and a resource level share a key, the resource's label wins, because a
  // later entry replaces an earlier one in the `Map`.
  const labels = [...systemLevels(schema, organization), ...(schema.resource_access_levels ?? [])];
  return getOverrideNoEffectWarning({
    userAccess,
    agentAccess,
    accessLabels: new Map(labels.map(({ key, label }) => [key, label])),
    invokerDisplayName,
    tooltipTitle,
    // Used for both sides of the comparison. For the network under `block_all`, `org_default`
    // counts as denied, so an override of `full_access` is warned about and one of `org_default`
    // isn't.
    isDenied: (access) => isNetworkDenied(access, schema.key, organization),
  });
}

interface RedundantOverride {
  /** What the override may be set to. */
  readonly levels: readonly OfferedLevel[];
  readonly resourceType: RestrictionResourceType | undefined;
  /** The resource that covers this one; null where it has what the system has. */
  readonly parentLabel: string | null;
}

function noExtraEffectWarning(
  schema: RestrictionSystemSchema,
  inheritedLevel: string,
  { levels, resourceType, parentLabel }: RedundantOverride,
): OverrideWarning {
  const labelOf = (key: string) => schema.access_levels?.find((level) => level.key === key)?.label;
  // Takes the first offered level other than `no_access`, so the order of the list decides which
  // one is suggested. A missing or empty list gives the general phrase.
  const lessRestrictive = (offered: readonly OfferedLevel[] = []) =>
    offered.find(({ key }) => key !== "no_access")?.label ?? "a less restrictive level";
  const inherited = labelOf(inheritedLevel) ?? inheritedLevel;
  const denied = labelOf("no_access") ?? "No Access";
  const noun = resourceType?.label.toLowerCase() ?? "resource";
  const nouns = pluralizeNoun(noun);
  const isDenied = inheritedLevel === "no_access";
  const { label: system } = schema;

  // Advice for a resource covered by another one. Under an inherited `no_access` the only useful
  // change is to open it; under `read_only` or `full_access` the text suggests closing it.
  const coveredText = isDenied
    ? `To allow this ${noun}, set it to ${lessRestrictive(levels)}.`
    : `To restrict this ${noun} further, set it to ${denied}.`;
  // Advice where the system itself is what the resource repeats. Changing the system's level is
  // then what gives the listed resources a meaning of their own: close it to allow only these, or
  // open it to restrict only these.
  const systemText = isDenied
    ? `so other ${nouns} are already blocked. To restrict only the ${nouns} listed here, set ${system} to ${lessRestrictive(schema.access_levels)}.`
    : `so other ${nouns} are still allowed. To allow only the ${nouns} listed here, set ${system} to ${denied}.`;
  return {
    label: "Doesn't restrict",
    icon: "IconTriangleExclamation",
    tooltipTitle: "This override has no effect",
    tooltipContent: parentLabel
      ? `${parentLabel} is already set to ${inherited}, so this override has no extra effect. ${coveredText}`
      : `${system} is set to ${inherited}, ${systemText}`,
  };
}
