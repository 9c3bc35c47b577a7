import type {
  LabelledAccess,
  LabelledRestrictionPolicy,
  RestrictionPolicyBody,
  RestrictionSystemSchema,
} from "@/api/types";
import { isAccessDenied, isLevelAccess } from "@/client/things/restriction/policy/access-levels";
import type { OverrideWarning } from "@/client/things/restriction/policy/override-warning";
import {
  policyFromLabelledWire,
  type RestrictionPolicy,
  type SystemOverride,
  serializeRestrictionPolicy,
} from "@/client/things/restriction/policy/restriction-policy";

/**
 * What a share allows in its connection's system. A policy that doesn't name the system lets people read: so the
 * service starts every share.
 */
export function getShareSystemOverride(
  policy: LabelledRestrictionPolicy,
  systemKey: string,
  system?: RestrictionSystemSchema,
): SystemOverride {
  const stored = policyFromLabelledWire(policy).systemOverrides.find((each) => each.systemKey === systemKey);
  return (
    stored ?? {
      systemKey,
      systemLabel: system?.label ?? systemKey,
      systemIconUrl: system?.icon_url ?? null,
      access: "read_only",
      resource_overrides: [],
    }
  );
}

/** The policy of a share: nothing but what it allows in its one system. */
export function shareRestrictionPolicy(restriction: SystemOverride): RestrictionPolicy {
  return { defaultAccess: "no_access", systemOverrides: [restriction] };
}

export function serializeShareRestriction(restriction: SystemOverride): RestrictionPolicyBody {
  return serializeRestrictionPolicy(shareRestrictionPolicy(restriction));
}

/** Warns of a share that nobody can use for anything. */
export function getAllowsNothingWarning({
  access,
  resource_overrides,
}: SystemOverride): OverrideWarning | undefined {
  if (![{ access }, ...resource_overrides].every((each) => isAccessDenied(each.access))) return undefined;
  return {
    label: "Allows nothing",
    tooltipTitle: "This share allows nothing",
    tooltipContent:
      "People who add it can’t use any of it. Choose an access level, allow specific resources, or stop sharing.",
    icon: "IconTriangleExclamation",
  };
}

/** What a share allows, in the words of the service. */
export function getShareAccessLabel(policy: LabelledRestrictionPolicy, systemKey: string): string {
  const access = systemOf(policy, systemKey)?.access ?? policy.default_access;
  return access ? accessValueLabel(access) : "";
}

interface ShareResourceRow {
  readonly key: string;
  readonly label: string;
  readonly access: string;
}

/** The resources for which something else holds. */
export function getShareResourceRows(
  policy: LabelledRestrictionPolicy,
  systemKey: string,
): ShareResourceRow[] {
  const resources = systemOf(policy, systemKey)?.resource_overrides ?? [];
  return resources.map(({ resource_type, resource_id, resource_label, access }) => ({
    key: `${resource_type}:${resource_id}`,
    label: resource_label ?? resource_id,
    access: accessValueLabel(access),
  }));
}

export function accessValueLabel(access: LabelledAccess): string {
  if (isLevelAccess(access)) return access.label;
  return access.map(({ label }) => label).join(", ") || "No actions";
}

function systemOf(policy: LabelledRestrictionPolicy, systemKey: string) {
  return policy.system_overrides?.find(({ key }) => key === systemKey);
}
