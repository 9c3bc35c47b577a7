/*
 * Describes the systems that a restriction policy can name, with their access levels, resource
 * types and actions, as constants built once when the module loads. Small helpers fill in the
 * repeated shapes, and the functions at the end read the one table: whole for the schema, by key,
 * or by whether a system is required. Picture addresses depend on where the service runs, so they
 * are added per call and not kept in the table.
 */
import type {
  AccessLevelOption,
  ExternalChannelType,
  RestrictionActionType,
  RestrictionResourceType,
  RestrictionSchema,
  RestrictionSystemSchema,
} from "@/api/types";

/**
 * Shared by several systems. Where one needs other words, it spreads this and replaces the
 * description, so the key that policies store stays the same.
 */
const NO_ACCESS: AccessLevelOption = {
  key: "no_access",
  label: "No access",
  description: "Korvel does nothing here on its own",
  grants_write_actions: false,
};
/**
 * Grants no write actions, just like no access, so that flag alone can't tell the two apart; the
 * key does. Network, secrets and email don't offer this level.
 */
const READ_ONLY: AccessLevelOption = {
  key: "read_only",
  label: "Read only",
  description: "Korvel reads, and proposes changes for you to accept",
  grants_write_actions: false,
};
/**
 * The one of the three shared levels that grants write actions. Network has two further levels of
 * its own that do so as well.
 */
const FULL_ACCESS: AccessLevelOption = {
  key: "full_access",
  label: "Full access",
  description: "Korvel reads and changes things on its own",
  grants_write_actions: true,
};
/** Of outside services. */
export const SERVICE_LEVELS = [NO_ACCESS, READ_ONLY, FULL_ACCESS];

/**
 * A row without the fourth entry is an action that changes or sends something, or is at least not
 * counted as reading.
 */
type ActionRow = readonly [type: string, label: string, kind: string, access?: "read"];

/**
 * Turns short rows into full action types that all belong to the same single resource type. The
 * row for "slack_read_messages" ends in "read" and gets is_read_action true; "slack_post_message"
 * has no fourth entry and gets false.
 */
function actions(resourceType: string, rows: readonly ActionRow[]): RestrictionActionType[] {
  return rows.map(([type, label, kind, access]) => ({
    type,
    label,
    kind,
    resource_types: [resourceType],
    is_read_action: access === "read",
  }));
}

/** What an organisation's listed resources of a system are; they come from its channels. */
export const LISTED_RESOURCES: Readonly<Record<string, ExternalChannelType>> = {
  "slack/channel": "slack_channel",
  "github/repository": "github_repo",
  "linear/team": "linear_team",
};

/**
 * For resources picked from a list that is fetched separately. The endpoint is made of both names:
 * "slack" and "channel" give "/restrictions/resources/slack/channel", the same pair that forms the
 * key "slack/channel" in LISTED_RESOURCES. Renaming one of them here means changing it there too.
 */
function listed(system: string, type: string, label: string, icon: string): RestrictionResourceType {
  return {
    type,
    label,
    icon,
    input_type: "string",
    options_endpoint: `/restrictions/resources/${system}/${type}`,
  };
}

/** Stand for all channels of a kind, and head the list of channels. */
export const COVERING_CHANNELS = [
  { id: "public_channels", label: "All public channels", kinds: ["public"], specificity: 1 },
  { id: "all_channels", label: "All channels", kinds: ["public", "private", "shared"], specificity: 2 },
];

/**
 * The order here is the order of systems in the schema. Keys have to be unique, since a lookup
 * takes the first that fits, and stored policies refer to systems and actions by these strings, so
 * renaming one leaves older policies without its label. Where initial_access is given, it names
 * one of the system's own access_levels. Slack's covering channels are taken from
 * COVERING_CHANNELS without their labels, so ids and kinds are kept in one place.
 */
const SYSTEMS: readonly RestrictionSystemSchema[] = [
  {
    key: "network",
    label: "Network",
    description: "What web tools and sandboxes reach",
    korvel_native: true,
    connected: true,
    required: true,
    initial_access: "org_default",
    access_levels: [
      { ...NO_ACCESS, description: "Nothing on the Internet is reached" },
      {
        key: "trusted_sources",
        label: "Trusted sources",
        description: "Version control, container registries, package managers and Google Workspace APIs",
        grants_write_actions: true,
      },
      {
        key: "org_default",
        label: "Organization default",
        description: "What the organization's network settings allow",
        grants_write_actions: true,
      },
      { ...FULL_ACCESS, description: "Everything on the Internet is reached" },
    ],
    resource_access_levels: [NO_ACCESS, FULL_ACCESS],
    resource_types: [
      {
        type: "url",
        label: "Address",
        description: "An address in which * stands for any text, such as https://*.example.com/docs/*",
        icon: "IconGlobus",
        input_type: "url_pattern",
      },
    ],
    action_types: actions("url", [
      ["web_fetch", "Read web pages", "web", "read"],
      ["sandbox_network", "Use the network in sandboxes", "sandbox"],
    ]),
  },
  {
    key: "secrets",
    label: "Secrets",
    description: "Credentials that commands in sandboxes are given",
    korvel_native: true,
    connected: true,
    required: true,
    initial_access: "no_access",
    access_levels: [
      { ...NO_ACCESS, description: "Commands are given no secrets" },
      { ...FULL_ACCESS, description: "Commands are given every secret of the organization" },
    ],
    resource_access_levels: [NO_ACCESS, FULL_ACCESS],
    resource_types: [listed("secrets", "secret", "Secret", "IconKey")],
    action_types: [],
  },
  {
    key: "email",
    label: "Email",
    description: "Messages that Korvel sends",
    korvel_native: true,
    connected: true,
    required: false,
    initial_access: "no_access",
    access_levels: [NO_ACCESS, FULL_ACCESS],
    resource_types: [
      { type: "address", label: "Recipient", icon: "IconEmail2", input_type: "email_address" },
    ],
    action_types: [],
  },
  {
    key: "slack",
    label: "Slack",
    description: "Channels and messages",
    connected: true,
    required: false,
    access_levels: SERVICE_LEVELS,
    resource_types: [
      {
        ...listed("slack", "channel", "Channel", "IconHash"),
        covering_resources: COVERING_CHANNELS.map(({ label: _, ...resource }) => resource),
        kind_from_resource_id: { public_channels: "public" },
        kind_from_id_prefix: { slack_dm_: "direct" },
        kind_from_option_field: "kind",
        read_only_kinds: ["shared"],
      },
    ],
    action_types: actions("channel", [
      ["slack_read_messages", "Read messages", "messages", "read"],
      ["slack_post_message", "Post messages", "messages"],
      ["slack_add_reaction", "Add reactions", "messages"],
      ["slack_invite", "Invite people to channels", "channels"],
    ]),
  },
  {
    key: "github",
    label: "GitHub",
    description: "Repositories, issues and pull requests",
    connected: true,
    required: false,
    access_levels: SERVICE_LEVELS,
    resource_types: [listed("github", "repository", "Repository", "IconFolder1")],
    action_types: actions("repository", [
      ["github_read_code", "Read code", "code", "read"],
      ["github_push", "Push to branches", "code"],
      ["github_comment", "Comment on issues and pull requests", "issues"],
      ["github_open_pull_request", "Open pull requests", "issues"],
      ["github_merge", "Merge pull requests", "issues"],
    ]),
  },
  {
    key: "linear",
    label: "Linear",
    description: "Issues and projects",
    connected: false,
    required: false,
    access_levels: SERVICE_LEVELS,
    resource_types: [
      { ...listed("linear", "team", "Team", "IconPeopleGroup2"), allow_custom_resource_ids: true },
    ],
    action_types: actions("team", [
      ["linear_read_issues", "Read issues", "issues", "read"],
      ["linear_create_issue", "Create issues", "issues"],
      ["linear_change_issue", "Change issues", "issues"],
    ]),
  },
];

/**
 * Paths below the assets folder, by system key. A system that isn't listed, such as "network",
 * gets null as its icon.
 */
const LOGOS: Readonly<Record<string, string>> = {
  slack: "icons/action-item-icons/slack-logo.svg",
  github: "logos/github-logo.svg",
  linear: "icons/action-item-icons/linear-logo.svg",
};

/** The systems that policies may name. `address` is where this service's pictures are found. */
export function restrictionSchema(address: string): RestrictionSchema {
  // Each system is copied with its icon added, which leaves the shared table untouched for calls
  // with another address. The default levels are the three of outside services, without the flag
  // for write actions; "trusted_sources" and "org_default" are offered by network alone.
  return {
    systems: SYSTEMS.map((system) => ({ ...system, icon_url: logoOf(system.key, address) })),
    default_access_levels: SERVICE_LEVELS.map(({ grants_write_actions: _, ...level }) => level),
  };
}

/**
 * Undefined for keys outside the table, which policies may well hold: systemLabel then tries the
 * connector catalogue, the organisation's own MCP servers and at last the key itself.
 */
export function restrictionSystem(key: string): RestrictionSystemSchema | undefined {
  return SYSTEMS.find((system) => system.key === key);
}

/**
 * Network and secrets at present. The array is new on each call, but its entries are those of the
 * table, so callers must not change them.
 */
export function requiredSystems(): RestrictionSystemSchema[] {
  return SYSTEMS.filter(({ required }) => required);
}

/**
 * The address must come without a slash at its end, as one is added here: for "github" the result
 * is the address followed by "/assets/logos/github-logo.svg". On null, systemLogos looks for a
 * connector's logo instead.
 */
export function logoOf(systemKey: string, address: string): string | null {
  const logo = LOGOS[systemKey];
  return logo ? `${address}/assets/${logo}` : null;
}
