import type { RestrictionPolicyBody, SystemRestriction } from "@/api/types";
import { isAccessWithin } from "@/shared/automations/is-access-within";
import { forbidden } from "../contract/service-error";
import type { AutomationRecord } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { requiredSystems } from "../records/restriction-systems";

/**
 * Refuses a policy that opens more than the one before in an automation that always runs as its creator: it is their
 * accounts that it would open. Everybody who may change the automation may make it stricter.
 */
export function checkPolicyChange(
  person: Person,
  { creator_id }: Pick<CanvasRecord, "creator_id">,
  { run_as_user_id }: Pick<AutomationRecord, "run_as_user_id">,
  before: RestrictionPolicyBody | undefined,
  after: RestrictionPolicyBody | null | undefined,
): void {
  if (run_as_user_id !== creator_id || person.id === creator_id || !before) return;
  if (after && !opensMore(before, after)) return;
  throw forbidden("This automation runs as its creator, who alone can let it do more");
}

/** Whether anything is open after a change that was closed before. */
export function opensMore(before: RestrictionPolicyBody, after: RestrictionPolicyBody): boolean {
  const keys = new Set([...before.system_overrides, ...after.system_overrides].map(({ system }) => system));
  return (
    !isAccessWithin(after.default_access, before.default_access) ||
    [...keys].some((key) => systemOpensMore(systemIn(before, key), systemIn(after, key)))
  );
}

type System = Pick<SystemRestriction, "access" | "resource_overrides">;

/** Systems that never follow the default access are as open as to the person until a policy names them. */
function systemIn({ default_access, system_overrides }: RestrictionPolicyBody, key: string): System {
  const named = system_overrides.find(({ system }) => system === key);
  const isApart = requiredSystems().some((system) => system.key === key);
  return named ?? { access: isApart ? "full_access" : default_access, resource_overrides: [] };
}

function systemOpensMore(before: System, after: System): boolean {
  const accessIn = (system: System, type: string, id: string) =>
    system.resource_overrides.find(
      ({ resource_type, resource_id }) => resource_type === type && resource_id === id,
    )?.access ?? system.access;
  return (
    !isAccessWithin(after.access, before.access) ||
    [...before.resource_overrides, ...after.resource_overrides].some(
      ({ resource_type: type, resource_id: id }) =>
        !isAccessWithin(accessIn(after, type, id), accessIn(before, type, id)),
    )
  );
}
