/*
 * Fills a newly connected sample tool with channels, repositories or teams, chosen by the
 * connection's type.
 */
import type { ExternalChannelType, OrgConnectionData } from "@/api/types";
import { type ChannelRecord, channels } from "../records/channels";
import type { OrgConnectionRecord } from "../records/org-connections";
import type { Store } from "../store/store";

const TALKS =
  "general random announcements design engineering feedback help-desk launches reading-club".split(" ");

/** What lies in each tool that somebody connects for their organisation. */
const CHANNELS: Partial<
  Record<OrgConnectionData["type"], readonly [ExternalChannelType, names: readonly string[]]>
> = {
  slack: ["slack_channel", TALKS],
  discord: ["discord_channel", TALKS],
  microsoft_teams: ["microsoft_teams_channel", TALKS],
  github_installation: ["github_repo", ["app", "docs", "infrastructure", "tools"]],
  linear: ["linear_team", ["Design", "Engineering", "Operations"]],
};

/** A sample workspace isn't empty: the assistant can be asked into its channels at once. */
export function addSampleChannels(store: Store, { id, organization_id, data }: OrgConnectionRecord): void {
  // A type without an entry yields two undefined values, and nothing is stored.
  const [type, names] = CHANNELS[data.type] ?? [];
  if (!type || !names) return;
  const address = ("organization_url" in data && data.organization_url) || "https://teams.example";
  // Only the shown name gets the owner: with the login "My Team", "app" becomes "my-team/app",
  // while id and address use "app".
  const owner = data.type === "github_installation" && data.login ? `${slug(data.login)}/` : "";
  for (const name of names) {
    // The id follows from type, connection and name, so a repeated call arrives at the same ids
    // instead of new ones.
    const channel: ChannelRecord = {
      id: `${type}_${id}_${slug(name)}`,
      organization_id,
      installation_id: id,
      type,
      name: owner + name,
      url: `${address}/${slug(name)}`,
    };
    channels(store).put(channel);
  }
}

/**
 * Each run of other characters becomes one hyphen, also at the ends: "Help desk!" gives
 * "help-desk-".
 */
function slug(name: string): string {
  return name.toLowerCase().replace(/\W+/g, "-");
}
