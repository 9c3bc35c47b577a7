/*
 * Holds the table of outside systems and the events in them that can start automations.
 * `eventTriggerSchema` turns the table into an answer for one person, adding icons and whether
 * each system is connected for them, while `eventTypes` flattens it into a plain list that is the
 * same for everybody. Both are built from `SYSTEMS`, so an entry added there shows up in both.
 * Connections are looked up at each call, the flat list is made once when the module loads.
 */
import type {
  EventTriggerFilter,
  EventTriggerSchema,
  EventTriggerSystem,
  EventTriggerType,
  ExternalChannelType,
} from "@/api/types";
import { findConnector } from "../connections/catalogue";
import { logosOf } from "../connections/connection-answers";
import type { ServiceContext } from "../context";
import { channels } from "../records/channels";
import { accountsOf } from "../records/connection-accounts";
import type { Person } from "../records/people";
import type { Store } from "../store/store";

export const WEBHOOK = "webhook.received";
/**
 * Incoming mail is matched by comparing this text with a trigger's `event_type`, so changing it
 * would leave triggers that were stored with the old text waiting for nothing.
 */
export const INBOUND_MAIL = "ingress_email.received";

/**
 * `connection` decides who has to connect a system: nobody if it is missing, the organization if
 * it names a channel type, and each person for themselves if it is "own account".
 */
interface EventSystem extends Pick<EventTriggerSystem, "key" | "label"> {
  readonly events: readonly EventTriggerType[];
  /** Whose connection brings its events; none where the outside comes to Korvel by itself. */
  readonly connection?: { readonly channel: ExternalChannelType } | "own account";
}

/** A filter for which people choose from a list of the service. */
function chosen(
  key: string,
  label: string,
  options_endpoint: string,
  more: Partial<EventTriggerFilter> = {},
) {
  // `more` comes last so that it can override the defaults, as the repository filter does with
  // `multiple` and `required`.
  return { key, label, options_endpoint, multiple: true, required: false, ...more };
}

/** A filter for which people write what they look for. */
function typed(key: string, label: string, description: string, more: Partial<EventTriggerFilter> = {}) {
  return { key, label, description, multiple: false, required: false, ...more };
}

/**
 * An event of GitHub is waited for in exactly one repository, which has to be chosen. Both GitHub
 * events share this filter object.
 */
const REPOSITORY = chosen("repository", "Repository", "/action_items/github/repos", {
  multiple: false,
  required: true,
});
/** Events carry labels by their names: one that nobody has used yet can be waited for too. */
const GITHUB_LABELS = chosen("labels", "Labels", "/action_items/github/labels", {
  allow_custom_values: true,
});

/**
 * A system's `key` is more than a name for the answer: the connector with its icon is found by it,
 * and for "own account" it also has to equal the `connector_key` of people's accounts. The order
 * here is the order in the answer.
 */
const SYSTEMS: readonly EventSystem[] = [
  {
    key: "webhook",
    label: "Webhook",
    events: [
      {
        type: WEBHOOK,
        label: "Webhook received",
        description: "Another program sends a request to this automation's address",
        filters: [],
      },
    ],
  },
  {
    key: "ingress_email",
    label: "Email",
    events: [
      {
        type: INBOUND_MAIL,
        label: "Email received",
        description: "Somebody writes to this automation's address",
        filters: [typed("senders", "Senders", "Addresses whose mail counts", { multiple: true })],
      },
    ],
  },
  {
    key: "slack",
    label: "Slack",
    connection: { channel: "slack_channel" },
    events: [
      {
        type: "slack.reaction_added",
        label: "Reaction added",
        description: "Somebody reacts to a message",
        filters: [
          chosen("channels", "Channels", "/action_items/slack/channels", { required: true }),
          typed("reaction", "Reaction", "The name of an emoji, such as eyes"),
        ],
      },
    ],
  },
  {
    key: "github",
    label: "GitHub",
    connection: { channel: "github_repo" },
    events: [
      {
        type: "github.pull_request_opened",
        label: "Pull request opened",
        description: "A pull request is ready to be reviewed",
        filters: [REPOSITORY, GITHUB_LABELS],
      },
      {
        type: "github.issue_opened",
        label: "Issue opened",
        description: "Somebody reports or asks for something",
        filters: [REPOSITORY, GITHUB_LABELS],
      },
    ],
  },
  {
    key: "linear",
    label: "Linear",
    connection: { channel: "linear_team" },
    events: [
      {
        type: "linear.issue_created",
        label: "Issue created",
        description: "A team gets a new issue",
        filters: [
          chosen("team", "Team", "/action_items/linear/teams", { multiple: false, required: true }),
          chosen("labels", "Labels", "/action_items/linear/issue_labels"),
        ],
      },
    ],
  },
  {
    key: "intercom",
    label: "Intercom",
    connection: "own account",
    events: [
      {
        type: "intercom.conversation_opened",
        label: "Conversation opened",
        description: "A customer writes for the first time",
        filters: [typed("tags", "Tags", "Tags that the conversation has", { multiple: true })],
      },
    ],
  },
];

/** The events that can start automations, for somebody who chooses one. */
export function eventTriggerSchema(service: ServiceContext, person: Person): EventTriggerSchema {
  return {
    systems: SYSTEMS.map((system) => {
      const { key, label, events, connection } = system;
      // Intercom gets the scope "user" and its key as the listing to connect, Slack gets
      // "organization" and no listing, and a webhook gets null for both.
      const isPersonal = connection === "own account";
      return {
        key,
        label,
        icon_url: iconOf(service, key),
        connected: isSystemConnected(service.store, system, person),
        connection_scope: isPersonal ? "user" : connection ? "organization" : null,
        connection_listing_id: isPersonal ? key : null,
        event_types: [...events],
      };
    }),
  };
}

/**
 * An event in the flat list has lost its place in the table, so it carries its system along.
 */
interface EventType extends EventTriggerType {
  readonly system: Pick<EventTriggerSystem, "key" | "label">;
}

/**
 * The webhook event, for example, becomes its own entry with `system: { key: "webhook", label:
 * "Webhook" }`. Whether it is connected isn't included, since that depends on the person.
 */
export const eventTypes: readonly EventType[] = SYSTEMS.flatMap(({ events, key, label }) =>
  events.map((event) => ({ ...event, system: { key, label } })),
);

export function iconOf(service: ServiceContext, systemKey: string): string | null {
  const connector = findConnector(systemKey);
  // Null for a system without a connector in the catalogue.
  return connector ? logosOf(service, connector).logo_url : null;
}

function isSystemConnected(store: Store, { key, connection }: EventSystem, person: Person): boolean {
  // What needs no connection counts as connected, so webhooks and mail can be chosen by everybody.
  if (!connection) return true;
  if (connection === "own account") {
    // Only the person's own accounts are looked at. A colleague's account doesn't connect the
    // system for them.
    return accountsOf(store, person.id).some(({ connector_key }) => connector_key === key);
  }
  // One channel of the right type in the person's organization is enough, whoever added it. The
  // list isn't limited to one organization, hence the comparison.
  return channels(store)
    .list()
    .some(
      ({ organization_id, type }) =>
        organization_id === person.organization_id && type === connection.channel,
    );
}
