import type { AccessLevel, EffectiveRestrictionPolicy, EffectiveSystemRestriction } from "@/api/types";
import { isAccessDenied } from "./access-levels";
import { effectiveAccess } from "./restriction-policy";

interface Options {
  /** For systems that are closed until a policy names them: those whose initial access is "no_access". */
  readonly denyUnspecifiedSystem?: boolean;
}

/** What a policy allows in a system; nothing where it differs from resource to resource. */
export function getEffectiveSystemAccess(
  policy: EffectiveRestrictionPolicy,
  systemKey: string,
  { denyUnspecifiedSystem = false }: Options = {},
): AccessLevel | undefined {
  const system = systemOf(policy, systemKey);
  if (system) return hasGrantingResourceOverride(system) ? undefined : effectiveAccess(system.access);
  return denyUnspecifiedSystem ? "no_access" : effectiveAccess(policy.default_access);
}

/** What a policy allows with one resource; nothing for an unlisted one among others that are open. */
export function getEffectiveResourceAccess(
  policy: EffectiveRestrictionPolicy,
  systemKey: string,
  resourceType: string,
  resourceId: string,
  options?: Options,
): AccessLevel | undefined {
  const resource = systemOf(policy, systemKey)?.resource_overrides?.find(
    ({ resource_type, resource_id }) => resource_type === resourceType && resource_id === resourceId,
  );
  return resource ? effectiveAccess(resource.access) : getEffectiveSystemAccess(policy, systemKey, options);
}

function systemOf(policy: EffectiveRestrictionPolicy, systemKey: string) {
  return policy.system_overrides?.find(({ key }) => key === systemKey);
}

function hasGrantingResourceOverride({ resource_overrides = [] }: EffectiveSystemRestriction): boolean {
  return resource_overrides.some(({ access }) => !isAccessDenied(effectiveAccess(access)));
}
