import type { EffectiveRestrictionPolicy, RestrictionPolicyBody, SystemRestriction } from "@/api/types";
import { runOf } from "../records/automation-runs";
import { labelledActions, storedPolicy } from "../records/restrictions";
import type { Store } from "../store/store";

/**
 * What an automation may do, for the canvas of one of its runs; undefined for any other. It closes what is open to the
 * person for whom the assistant works, and opens nothing.
 */
export function runPolicy(store: Store, canvasId: string): RestrictionPolicyBody | undefined {
  const run = runOf(store, canvasId);
  return run && storedPolicy(store, run.automation_id);
}

/**
 * What that says of a system that never follows the default access, as a policy in which nothing else stands. Undefined
 * while the automation doesn't name the system.
 */
export function runSystemPolicy(
  store: Store,
  canvasId: string,
  systemKey: string,
): EffectiveRestrictionPolicy | undefined {
  const restriction = runPolicy(store, canvasId)?.system_overrides.find(({ system }) => system === systemKey);
  if (!restriction) return undefined;
  const effective = (access: SystemRestriction["access"]) => ({
    value: Array.isArray(access) ? labelledActions(systemKey, access) : access,
    sources: [],
  });
  const access = effective(restriction.access);
  const resource_overrides = restriction.resource_overrides.map((resource) => ({
    ...resource,
    access: effective(resource.access),
  }));
  return {
    default_access: access,
    system_overrides: [{ key: systemKey, label: systemKey, access, resource_overrides }],
  };
}
