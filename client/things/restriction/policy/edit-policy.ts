/*
 * Holds the edits of a restriction policy as pure functions that take a policy and return the next
 * one, leaving the given one untouched. Edits of an existing system pass through `changeSystem`,
 * and edits of resources go through `changeResources` on top of it. Adding a system is the only
 * edit that lengthens the list of systems; for a system that isn't listed, the other edits change
 * nothing in content.
 */
import type { AccessLevel, RestrictionSystemSchema } from "@/api/types";
import { pickDefaultAccessLevel } from "./access-levels";
import { isSameResource } from "./resource-kinds";
import type { ResourceOverride, RestrictionPolicy, SystemOverride } from "./restriction-policy";

/** A policy with one more system; one that has an override already keeps it. */
export function withSystem(
  policy: RestrictionPolicy,
  system: RestrictionSystemSchema,
  access?: AccessLevel,
): RestrictionPolicy {
  // The same object comes back, and a given `access` is ignored: adding never overwrites a level
  // that was set before.
  if (policy.systemOverrides.some(({ systemKey }) => systemKey === system.key)) return policy;
  // With `read_only` and `org_default` on offer, a default of `full_access` and no initial access,
  // this gives `org_default`. An explicit `access` takes precedence over it below.
  const initialAccess = pickDefaultAccessLevel(
    system.access_levels ?? [],
    policy.defaultAccess,
    system.initial_access,
  );
  const added: SystemOverride = {
    systemKey: system.key,
    systemLabel: system.label,
    systemIconUrl: system.icon_url ?? null,
    access: access ?? initialAccess,
    resource_overrides: [],
  };
  return { ...policy, systemOverrides: [...policy.systemOverrides, added] };
}

/**
 * Keeps the system's resource overrides, even those that now repeat its new access.
 */
export function withSystemAccess(
  policy: RestrictionPolicy,
  systemKey: string,
  access: AccessLevel,
): RestrictionPolicy {
  return changeSystem(policy, systemKey, (system) => ({ ...system, access }));
}

export function withoutSystem(policy: RestrictionPolicy, systemKey: string): RestrictionPolicy {
  return {
    ...policy,
    systemOverrides: policy.systemOverrides.filter((system) => system.systemKey !== systemKey),
  };
}

/** A policy with one more resource of a system; one that is listed already keeps its access. */
export function withResource(
  policy: RestrictionPolicy,
  systemKey: string,
  resource: ResourceOverride,
): RestrictionPolicy {
  // Type and id decide whether it is listed, so a second add with another access changes nothing.
  return changeResources(policy, systemKey, (resources) =>
    resources.some((other) => isSameResource(other, resource)) ? resources : [...resources, resource],
  );
}

export function withResourceAccess(
  policy: RestrictionPolicy,
  systemKey: string,
  resource: Pick<ResourceOverride, "resource_type" | "resource_id">,
  access: AccessLevel,
): RestrictionPolicy {
  return changeResources(policy, systemKey, (resources) =>
    resources.map((other) => (isSameResource(other, resource) ? { ...other, access } : other)),
  );
}

/**
 * The system's override stays in the policy even when its last resource is removed.
 */
export function withoutResource(
  policy: RestrictionPolicy,
  systemKey: string,
  resource: Pick<ResourceOverride, "resource_type" | "resource_id">,
): RestrictionPolicy {
  return changeResources(policy, systemKey, (resources) =>
    resources.filter((other) => !isSameResource(other, resource)),
  );
}

function changeSystem(
  policy: RestrictionPolicy,
  systemKey: string,
  change: (system: SystemOverride) => SystemOverride,
): RestrictionPolicy {
  // Always a new policy and a new array, even without a match, so identity can't tell whether
  // something changed. Systems that don't match keep their own objects.
  return {
    ...policy,
    systemOverrides: policy.systemOverrides.map((system) =>
      system.systemKey === systemKey ? change(system) : system,
    ),
  };
}

function changeResources(
  policy: RestrictionPolicy,
  systemKey: string,
  change: (resources: readonly ResourceOverride[]) => readonly ResourceOverride[],
): RestrictionPolicy {
  return changeSystem(policy, systemKey, (system) => ({
    ...system,
    resource_overrides: change(system.resource_overrides),
  }));
}
