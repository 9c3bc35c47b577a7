import type { ResourceRestriction, RestrictionPolicyBody } from "@/api/types";
import type { Person } from "./people";

export const DIRECT_MESSAGES = "slack_dm_";

/** Somebody's own conversation with Korvel and own address, as policies name them. */
type Places = Pick<Person, "id" | "email">;

/** Stands in a policy for the places of whoever creates the automation that is to follow it. */
export const CREATOR = { id: "automation_creator", email: "automation_creator" } as const satisfies Places;

/** The policy with one person's places in place of another's. */
export function handOver(policy: RestrictionPolicyBody, from: Places, to: Places): RestrictionPolicyBody {
  const handedOver = (resource: ResourceRestriction): ResourceRestriction[] => {
    if (resource.resource_id === DIRECT_MESSAGES + from.id) {
      return [{ ...resource, resource_id: DIRECT_MESSAGES + to.id }];
    }
    if (resource.resource_type !== "address" || resource.resource_id !== from.email) return [resource];
    return to.email ? [{ ...resource, resource_id: to.email }] : [];
  };
  return {
    ...policy,
    system_overrides: policy.system_overrides.map((system) => ({
      ...system,
      resource_overrides: system.resource_overrides.flatMap(handedOver),
    })),
  };
}
