/*
 * Keeps what the client knows about channel types in tables keyed by type, and turns channels into
 * text. The tables must cover the whole union, so a new type fails to compile until each has an
 * entry; the ordered list of offered types has no such check and is extended by hand. Functions
 * that take a plain string ask `isChannelType` first and fall back on a neutral word.
 */
import type { ExternalChannel, ExternalChannelType } from "@/api/types";
import { ASSETS } from "@/client/core/logos/logos";

export { isSameChannel } from "@/shared/automations/channel-phrases";
export type { ExternalChannel, ExternalChannelType };

/** All kinds of channel, in the order in which they are offered. */
export const externalChannelTypes: readonly ExternalChannelType[] = [
  "slack_channel",
  "discord_channel",
  "github_repo",
  "linear_team",
  "microsoft_teams_channel",
];

/** The connection that each kind of channel belongs to. */
export const channelTypeProviders = {
  slack_channel: "slack",
  github_repo: "github",
  linear_team: "linear",
  discord_channel: "discord",
  microsoft_teams_channel: "microsoft_teams",
} as const satisfies Record<ExternalChannelType, string>;

/** The kind of channel that a connection offers; most connections offer none. */
export const providerChannelTypes: Readonly<Partial<Record<string, ExternalChannelType>>> =
  Object.fromEntries(
    Object.entries(channelTypeProviders).map(([type, provider]) => [provider, type as ExternalChannelType]),
  );

export const channelTypeLogos: Readonly<Record<ExternalChannelType, string>> = {
  slack_channel: `${ASSETS}/icons/action-item-icons/slack-logo.svg`,
  github_repo: `${ASSETS}/icons/action-item-icons/github-logo.svg`,
  linear_team: `${ASSETS}/icons/action-item-icons/linear-logo.svg`,
  discord_channel: `${ASSETS}/logos/discord-logo.svg`,
  microsoft_teams_channel: `${ASSETS}/logos/microsoft-teams-logo.svg`,
};

/**
 * Lower case and singular. The picker appends an "s", as in "No repos found", so each word has to
 * form its plural that way.
 */
const NOUNS: Readonly<Record<ExternalChannelType, string>> = {
  slack_channel: "channel",
  github_repo: "repo",
  linear_team: "team",
  discord_channel: "channel",
  microsoft_teams_channel: "conversation",
};

/**
 * Its keys also decide which types count as known, through `isChannelType`.
 */
const LABELS: Readonly<Record<ExternalChannelType, string>> = {
  slack_channel: "Slack channel",
  github_repo: "GitHub repo",
  linear_team: "Linear team",
  discord_channel: "Discord channel",
  microsoft_teams_channel: "Microsoft Teams conversation",
};

/** Types arrive from the service, which may know more of them than this version. */
const UNKNOWN_TYPE = "channel";

export function getChannelTypeNoun(type: string): string {
  return isChannelType(type) ? NOUNS[type] : UNKNOWN_TYPE;
}

export function getChannelTypeLabel(type: string): string {
  return isChannelType(type) ? LABELS[type] : UNKNOWN_TYPE;
}

export function formatChannelName({
  type,
  origin_name,
}: Pick<ExternalChannel, "type" | "origin_name">): string {
  // A GitHub repo such as "northwind/website" keeps its bare name.
  return type === "slack_channel" || type === "discord_channel" ? `#${origin_name}` : origin_name;
}

/** Chosen channels in one line. */
export function summarizeChannels(channels: readonly ExternalChannel[]): string {
  const [first, second] = channels;
  if (!first) return "Select channels...";
  if (!second) return formatChannelName(first);
  if (channels.length === 2) return `${formatChannelName(first)}, ${formatChannelName(second)}`;
  // The number leaves out only the channel that is named: a, b and c read "#a +2".
  return `${formatChannelName(first)} +${channels.length - 1}`;
}

function isChannelType(type: string): type is ExternalChannelType {
  // Looks at own keys only, so a type called "constructor" isn't taken for a known one, as it
  // would be with `in`.
  return Object.hasOwn(LABELS, type);
}
