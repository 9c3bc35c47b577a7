import { resourceSource } from "@/client/kit/icons/resource-sources";

export interface PillType {
  /** The service path that lists what can be chosen. */
  readonly endpoint: string;
  readonly integrationKey: string;
  readonly placeholder: string;
}

const types: Readonly<Record<string, PillType>> = {
  slack_channel: {
    endpoint: "/action_items/slack/channels",
    integrationKey: "slack",
    placeholder: "Slack channels",
  },
  discord_channel: {
    endpoint: "/action_items/discord/channels",
    integrationKey: "discord",
    placeholder: "Discord channels",
  },
  microsoft_teams_channel: {
    endpoint: "/action_items/microsoft_teams/channels",
    integrationKey: "microsoft_teams",
    placeholder: "Teams channels",
  },
  linear_team: {
    endpoint: "/action_items/linear/teams",
    integrationKey: "linear",
    placeholder: "Linear teams",
  },
  github_repo: {
    endpoint: "/action_items/github/repos",
    integrationKey: "github",
    placeholder: "GitHub repositories",
  },
};

/** The list from which a kind of resource is chosen; nothing for a kind that this client doesn't know. */
export function pillType(resourceType: string): PillType | undefined {
  return Object.hasOwn(types, resourceType) ? types[resourceType] : undefined;
}

/** The name and the picture of the service that has these resources. */
export function pillSource({ integrationKey }: PillType): {
  readonly name: string;
  readonly logoUrl?: string;
} {
  return resourceSource(integrationKey);
}
