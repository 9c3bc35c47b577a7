/*
 * Joins channel records to the Slack workspaces they were installed through. A workspace is an
 * organisation connection, and a channel points to it by `installation_id`. One path goes down
 * from an organisation to its sorted channels; the other goes up from a single channel to its
 * workspace and on to a label. Both build the team with the same helper, so they agree on its
 * name.
 */
import type { SlackTeam } from "@/api/types";
import type { Store } from "../store/store";
import { type ChannelRecord, channelsOfInstallation } from "./channels";
import { type OrgConnectionRecord, orgConnections, orgConnectionsOf } from "./org-connections";

/**
 * Runs of digits compare as numbers: "team-2" comes before "team-10".
 */
const NAMES = new Intl.Collator("en", { numeric: true });

interface SlackChannel extends ChannelRecord {
  readonly slack_team: { readonly id: string; readonly name: string };
}

/** The default workspace's channels come first, and each workspace's by name. */
export function slackChannels(store: Store, organizationId: string): SlackChannel[] {
  const isDefault = ({ data }: OrgConnectionRecord) => data.type === "slack" && data.is_default === true;
  // The sort is stable, so workspaces that tie keep the order in which they were listed.
  return orgConnectionsOf(store, organizationId)
    .toSorted((a, b) => Number(isDefault(b)) - Number(isDefault(a)))
    .flatMap((workspace) => {
      const slack_team = teamOf(workspace);
      // For a connection of another type, the empty array makes `flatMap` leave it out.
      if (!slack_team) return [];
      return channelsOfInstallation(store, workspace.id)
        .toSorted((a, b) => NAMES.compare(a.name, b.name))
        .map((channel) => ({ ...channel, slack_team }));
    });
}

/** The workspace that a channel lies in. */
export function slackTeamOf(store: Store, { installation_id }: ChannelRecord): SlackTeam | undefined {
  const workspace = installation_id ? orgConnections(store).get(installation_id) : undefined;
  return workspace && teamOf(workspace);
}

/** The name of a channel, with its workspace where the organisation has several: each may have a "general". */
export function channelLabel(store: Store, channel: ChannelRecord): string {
  const team = channel.type === "slack_channel" ? slackTeamOf(store, channel) : undefined;
  const isSlack = ({ data }: OrgConnectionRecord) => data.type === "slack";
  // With one workspace the label is "general"; with two it is "general · North".
  const hasSeveral = team && orgConnectionsOf(store, channel.organization_id).filter(isSlack).length > 1;
  return hasSeveral ? `${channel.name} · ${team.name}` : channel.name;
}

function teamOf({ id, name, data }: OrgConnectionRecord) {
  return data.type === "slack" ? { id, name: data.organization_name ?? name } : undefined;
}
