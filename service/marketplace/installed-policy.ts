import type { PublicationSnapshot, RestrictionPolicyBody } from "@/api/types";
import type { AutomationRecord } from "../records/automations";
import type { CanvasRecord } from "../records/canvases";
import { policyOfSnapshot } from "../records/snapshot-policy";

/** What an installed automation may do: what its listing says, and with its creator's rights only what that names. */
export function installedPolicy(
  { creator_id }: CanvasRecord,
  { run_as_user_id }: Pick<AutomationRecord, "run_as_user_id">,
  { policy }: PublicationSnapshot,
): RestrictionPolicyBody {
  const published = policyOfSnapshot(policy);
  return run_as_user_id === creator_id ? { ...published, default_access: "no_access" } : published;
}
