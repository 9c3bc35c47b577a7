import type { PublicationSnapshot, RestrictionPolicyBody } from "@/api/types";
import type { AutomationRecord } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { CREATOR, handOver } from "../records/creator-places";
import { people } from "../records/people";
import { policyOfSnapshot } from "../records/snapshot-policy";
import type { Store } from "../store/store";

/** What an installed automation may do: what its listing says, and with its creator's rights only what that names. */
export function installedPolicy(
  store: Store,
  { creator_id }: CanvasRecord,
  { run_as_user_id }: Pick<AutomationRecord, "run_as_user_id">,
  { policy }: PublicationSnapshot,
): RestrictionPolicyBody {
  const creator = people(store).get(creator_id);
  const offered = policyOfSnapshot(policy);
  const published = creator ? handOver(offered, CREATOR, creator) : offered;
  return run_as_user_id === creator_id ? { ...published, default_access: "no_access" } : published;
}
