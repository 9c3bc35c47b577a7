import type { RestrictionPolicyBody } from "@/api/types";
import type { Store } from "../store/store";
import { automations } from "./automations";
import { canvases } from "./canvases";
import { CREATOR, DIRECT_MESSAGES, handOver } from "./creator-places";
import { organizations } from "./organizations";
import { people } from "./people";
import { defaultAgentPolicyOf, notedToKeepToItself, storedPolicy, storePolicy } from "./restrictions";

/**
 * Earlier versions stored the restricted preset with the places of the admin who chose it. Nobody can pick a
 * conversation with Korvel by hand, so that each that isn't the automation's creator's comes from there.
 */
export function readPresetsOfOneAdmin(store: Store): void {
  for (const { id } of organizations(store).list()) {
    giveTo(store, defaultAgentPolicyOf(id), CREATOR);
  }
  for (const { id, canvas_id } of automations(store).list()) {
    const creator = people(store).get(canvases(store).get(canvas_id)?.creator_id ?? "");
    if (creator) giveTo(store, id, creator);
  }
}

function giveTo(store: Store, ownerId: string, to: Parameters<typeof handOver>[2]): void {
  const policy = storedPolicy(store, ownerId);
  const admin = policy && people(store).get(adminIn(policy, to.id) ?? "");
  if (admin) storePolicy(store, ownerId, handOver(policy, admin, to), notedToKeepToItself(store, ownerId));
}

/** Whose conversation a policy names, unless it is the right one. */
function adminIn({ system_overrides }: RestrictionPolicyBody, creatorId: string): string | undefined {
  return system_overrides
    .flatMap(({ resource_overrides }) => resource_overrides)
    .filter(({ resource_id }) => resource_id.startsWith(DIRECT_MESSAGES))
    .map(({ resource_id }) => resource_id.slice(DIRECT_MESSAGES.length))
    .find((id) => id !== creatorId);
}
