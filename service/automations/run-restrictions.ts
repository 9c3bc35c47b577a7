import type { EffectiveRestrictionPolicy, RestrictionPolicyBody, SystemRestriction } from "@/api/types";
import { runOf } from "../records/automation-runs";
import { automations } from "../records/automations";
import { type CanvasRecord, canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { liveVersion } from "../records/publications";
import { labelledActions, storedPolicy } from "../records/restrictions";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";

/**
 * What an automation may do, for the canvas of one of its runs; undefined for any other. It closes what is open to the
 * person for whom the assistant works. Unless `runGrantsAccess`, it opens nothing.
 */
export function runPolicy(store: Store, canvasId: string): RestrictionPolicyBody | undefined {
  const run = runOf(store, canvasId);
  return run && storedPolicy(store, run.automation_id);
}

/** Whether the automation's restrictions hold in place of the person's own in this run. */
export function runGrantsAccess(store: Store, canvasId: string, person: Person): boolean {
  const run = runOf(store, canvasId);
  const automation = run && automations(store).get(run.automation_id);
  const canvas = automation && canvases(store).get(automation.canvas_id);
  return canvas !== undefined && grantsAccess(store, canvas, person);
}

/** That is so as long as an admin's approval of its listing holds, and for those alone to whom that is offered. */
export function grantsAccess(store: Store, { installed_from }: CanvasRecord, person: Person): boolean {
  const listing = installed_from ? canvases(store).get(installed_from) : undefined;
  if (!listing || !isMember(store, person, listing)) return false;
  return liveVersion(store, listing)?.snapshot.grants_user_access === true;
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
