/*
 * Keeps one record per organisation that holds its whole list of chosen channels, so a caller that
 * stores a selection passes the channels that stay as well as the new ones.
 */
import type { SlackChannelSelection } from "@/api/types";
import { collection, type Store, type StoredRecord } from "../store/store";

/** The Slack channels in which an organisation wants Korvel, under the organisation's id. */
interface SlackSelectionRecord extends StoredRecord {
  readonly channels: readonly SlackChannelSelection[];
}

export const slackSelections = collection<SlackSelectionRecord>("slack-selections");

export function storeSlackSelection(
  store: Store,
  organizationId: string,
  channels: readonly SlackChannelSelection[],
): void {
  slackSelections(store).put({ id: organizationId, channels });
}

export function slackSelection(store: Store, organizationId: string): readonly SlackChannelSelection[] {
  // An organisation that has stored nothing reads the same as one that has stored an empty list.
  return slackSelections(store).get(organizationId)?.channels ?? [];
}
