import type { BlueprintChannel } from "@/api/types";
import { isSameChannel } from "@/shared/automations/channel-phrases";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type AutomationRecord, automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { featureFlags } from "../records/feature-flags";
import type { Person } from "../records/people";
import { isMember } from "../rights/levels";

type Claim = Partial<Pick<AutomationRecord, "id" | "enabled" | "channels">>;

/**
 * Mentions of Korvel in a repository or a team go to one automation. Another one may be prepared for it, but isn't
 * switched on beside the first: both would answer.
 */
export function checkClaims(
  service: ServiceContext,
  user: Person,
  organizationId: string,
  { id: ownId, enabled, channels = [] }: Claim,
  before: Claim = {},
): void {
  const had = before.enabled ? (before.channels ?? []) : [];
  const claimed = channels.filter(
    (channel) => isClaimed(service, channel) && !had.some((each) => isSameChannel(each, channel)),
  );
  if (!enabled || claimed.length === 0) return;
  const { store } = service;
  for (const other of automations(store).list()) {
    if (!other.enabled || other.id === ownId) continue;
    const channel = claimed.find((each) => other.channels?.some((theirs) => isSameChannel(each, theirs)));
    const canvas = channel && canvases(store).get(other.canvas_id);
    if (canvas?.organization_id !== organizationId) continue;
    const name = isMember(store, user, canvas) && canvas.title ? `“${canvas.title}”` : "Another automation";
    throw new ServiceError(409, `${name} answers in ${channel?.origin_name} already, and only one can`);
  }
}

/** In Slack several automations can wait for phrases of their own. */
function isClaimed({ trialDesk }: ServiceContext, { type }: BlueprintChannel): boolean {
  return type !== "slack_channel" || !featureFlags(trialDesk.read().flags).slack_custom_trigger_words;
}
