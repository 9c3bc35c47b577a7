import type { ExternalChannelType } from "@/api/types";
import { collection, type StoredRecord } from "../store/store";

/** A channel, repository or team in an outside tool that an organisation has connected. */
export interface ChannelRecord extends StoredRecord {
  readonly organization_id: string;
  readonly type: ExternalChannelType;
  readonly name: string;
  readonly url: string;
}

export const channels = collection<ChannelRecord>("channels");

export const channelTypeNames: Readonly<Record<ExternalChannelType, string>> = {
  slack_channel: "Slack",
  github_repo: "GitHub",
  linear_team: "Linear",
  discord_channel: "Discord",
  microsoft_teams_channel: "Microsoft Teams",
};
