import type { ExternalChannelType } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** A channel, repository or team in an outside tool that an organisation has connected. */
export interface ChannelRecord extends StoredRecord {
  readonly organization_id: string;
  /** The workspace or the like that it lies in. */
  readonly installation_id?: string;
  readonly type: ExternalChannelType;
  readonly name: string;
  readonly url: string;
}

export const channels = collection<ChannelRecord>("channels");

export const channelsOfInstallation = lookup(channels, ({ installation_id }) => installation_id ?? null);

/** Without the tool nobody can be answered there any more. */
export function removeChannelsOf(store: Store, installationId: string): void {
  for (const { id } of channelsOfInstallation(store, installationId)) channels(store).remove(id);
}

export const channelTypeNames: Readonly<Record<ExternalChannelType, string>> = {
  slack_channel: "Slack",
  github_repo: "GitHub",
  linear_team: "Linear",
  discord_channel: "Discord",
  microsoft_teams_channel: "Microsoft Teams",
};
