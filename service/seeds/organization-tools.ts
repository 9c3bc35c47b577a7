/*
 * Connects Northwind to its tools for everyone and fills two Slack workspaces with channels, all
 * in one transaction. The connections are put first, then channels without a connection are
 * assigned to one by type, then the generated Slack channels are added. The counts come after
 * that, because they are taken from the channels each connection holds by then. The first Slack
 * connection is only patched here, never put, so its record comes from elsewhere.
 */
import type { ExternalChannelType, OrgConnectionData } from "@/api/types";
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { channels, channelsOfInstallation } from "../records/channels";
import { connectorSetting, storeConnectorSetting } from "../records/connector-settings";
import { type OrgConnectionRecord, orgConnections } from "../records/org-connections";
import { NORTHWIND } from "./northwind";

const SLACK = "connection_northwind_slack";
const SUPPORT_SLACK = "connection_northwind_support_slack";

/** The tools besides its first Slack workspace. */
const TOOLS: readonly (Pick<OrgConnectionRecord, "id" | "name" | "trouble"> & { data: OrgConnectionData })[] =
  [
    {
      id: SUPPORT_SLACK,
      name: "Slack",
      trouble: "Slack has signed Korvel out of Northwind Support. Connect the workspace again.",
      data: {
        type: "slack",
        organization_name: "Northwind Support",
        organization_url: "https://northwind-support.slack.example",
        is_default: false,
      },
    },
    {
      id: "connection_northwind_github",
      name: "GitHub",
      data: {
        type: "github_installation",
        login: "Northwind",
        organization_url: "https://github.example/northwind",
      },
    },
    {
      id: "connection_northwind_linear",
      name: "Linear",
      data: {
        type: "linear",
        organization_name: "Northwind",
        organization_url: "https://linear.example/northwind",
      },
    },
  ];

/** Where the channels lie that came without a workspace. */
const FIRST_PLACES: Partial<Record<ExternalChannelType, string>> = {
  slack_channel: SLACK,
  github_repo: "connection_northwind_github",
  linear_team: "connection_northwind_linear",
};

/**
 * Twenty names, each joined with the sixteen talks below, make 320 channels for the first
 * workspace. Only one space may stand between two words, because combined() splits at every space.
 */
const PROJECTS =
  "aurora beacon cedar delta ember fjord glacier harbor iris juniper kestrel lagoon meadow nimbus orchid pebble quartz raven saffron tundra";
const PROJECT_TALKS =
  "build copy demos docs feedback ideas incidents metrics news planning questions retro reviews standup testing wins";
/**
 * Twenty-six names by thirteen talks make 338 channels; with the two written out in the seed, the
 * support workspace gets 340.
 */
const CUSTOMERS =
  "alder birch clover dahlia elm fern gorse hazel ivy jasmine kelp larch maple nettle olive poppy quince rowan sage thistle umber violet willow xenia yarrow zinnia";
const CUSTOMER_TALKS =
  "billing bugs calls contract escalations exports handover imports onboarding requests status training updates";

/** What was counted last: some channels have been opened since. */
const COUNTED_BEFORE = 0.94;

const CONFIGURED_BY_INGRID = ["notion", "sentry", "telegram", "dropbox"];

/** Northwind's tools for everyone: two Slack workspaces with 700 channels between them, one of them signed out. */
export function seedOrganizationTools({ store, clock }: ServiceContext): void {
  store.transaction(() => {
    for (const tool of TOOLS) {
      orgConnections(store).put({
        ...tool,
        organization_id: NORTHWIND,
        creator_id: "user_ingrid",
        created_at: "2026-03-02T10:15:00.000Z",
      });
    }
    for (const channel of channels(store).list()) {
      // A type that FIRST_PLACES doesn't list gives undefined, and the condition below then leaves
      // the channel alone.
      const installation_id = FIRST_PLACES[channel.type];
      // A channel that already names its connection keeps it.
      if (channel.organization_id === NORTHWIND && installation_id && !channel.installation_id) {
        channels(store).patch(channel.id, { installation_id });
      }
    }
    const sowChannels = (installation_id: string, address: string, names: readonly string[]) => {
      for (const name of names) {
        // The id is made from the name alone: on-call becomes slack_channel_on_call. The workspace
        // isn't part of it, so a name may occur in only one of the two.
        channels(store).put({
          id: `slack_channel_${name.replaceAll("-", "_")}`,
          organization_id: NORTHWIND,
          installation_id,
          type: "slack_channel",
          name,
          url: `${address}/archives/${name}`,
        });
      }
    };
    sowChannels(SLACK, "https://northwind.slack.example", combined(PROJECTS, PROJECT_TALKS));
    sowChannels(SUPPORT_SLACK, "https://northwind-support.slack.example", [
      "on-call",
      "shift-changes",
      ...combined(CUSTOMERS, CUSTOMER_TALKS),
    ]);

    const refreshed_at = new Date(clock.now() - 2 * DAY_MS).toISOString();
    // SLACK isn't among TOOLS and is added here so that its count is set too.
    for (const id of [SLACK, ...TOOLS.map((tool) => tool.id)]) {
      const held = channelsOfInstallation(store, id);
      // Rounded up, so a connection with a single channel counts one and not zero; 340 channels
      // give 319.6 and so 320.
      const indexed = { count: Math.ceil(held.length * COUNTED_BEFORE), refreshed_at };
      orgConnections(store).patch(id, { indexed });
    }
    for (const key of CONFIGURED_BY_INGRID) {
      const setting = connectorSetting(store, NORTHWIND, key);
      // The spread keeps the rest of the setting as it was read.
      storeConnectorSetting(store, NORTHWIND, key, { ...setting, configured_by: "user_ingrid" });
    }
  });
}

function combined(things: string, talks: string): string[] {
  return things.split(" ").flatMap((thing) => talks.split(" ").map((talk) => `${thing}-${talk}`));
}
