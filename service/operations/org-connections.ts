/*
 * Manages what an organisation has connected: listing, removing and refreshing connections, its
 * email address for incoming mail, the default Slack workspace and the chosen Slack channels.
 * Connections named by an id are fetched through `orgConnectionFor`, which is told whether the
 * person wants to read or change them; operations that change something without such an id call
 * `checkIsAdmin`. Connecting the email address and removing a connection are also written to the
 * audit log.
 */
import { INGRESS_DOMAIN } from "@/shared/env/record";
import { createId } from "@/shared/identifiers";
import { ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { removeChannelsOf } from "../records/channels";
import { startRefresh } from "../records/indexed-data";
import {
  orgConnections as installations,
  orgConnectionAnswer,
  orgConnectionsOf,
} from "../records/org-connections";
import { organizations } from "../records/organizations";
import { hasWords, plainText, searchWords } from "../records/search";
import { slackChannels } from "../records/slack-channels";
import { slackSelection, storeSlackSelection } from "../records/slack-selections";
import { checkIsAdmin } from "../rights/admins";
import { orgConnectionFor } from "../rights/connections";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

const MOST_SLACK_CHANNELS = 500;

/** What admins connect for everyone, and what depends on it. */
export const orgConnections = operations({
  listOrgConnections: ({ user, store, service }) => ({
    data: orgConnectionsOf(store, user.organization_id).map((record) =>
      orgConnectionAnswer(service, user, record),
    ),
  }),

  getOrgConnection: ({ user, path, store, service }) => ({
    data: orgConnectionAnswer(service, user, orgConnectionFor(store, user, path.integration_id, "read")),
  }),

  deleteOrgConnection({ user, path, store, service }) {
    const { id, data, name } = orgConnectionFor(store, user, path.integration_id, "change");
    // The connection goes first, so that it can't be picked as its own successor. One transaction
    // keeps others from seeing the workspace gone with no default in its place.
    store.transaction(() => {
      installations(store).remove(id);
      removeChannelsOf(store, id);
      // Leaves only the transaction's callback: the audit event below is recorded for every kind
      // of connection.
      if (data.type !== "slack" || !data.is_default) return;
      const left = orgConnectionsOf(store, user.organization_id).filter(({ data }) => data.type === "slack");
      // A workspace without trouble is preferred, but one with trouble is better than no default.
      // If no Slack workspace is left, nothing is chosen.
      const next = left.find(({ trouble }) => !trouble) ?? left[0];
      if (next) makeSlackDefault(store, user.organization_id, next.id);
    });
    recordAuditEvent(service, "channel_disconnected", user, { connection_id: id, channel: name });
    return { data: null };
  },

  refreshPersistedContext({ user, path, store, service }) {
    const connection = orgConnectionFor(store, user, path.integration_id, "change");
    // Stores only that a refresh has begun. The list is read after this, so the answer is built
    // from the patched record, though the new counts come later.
    installations(store).patch(connection.id, startRefresh(service, connection));
    const all = orgConnectionsOf(store, user.organization_id);
    return { data: { connections: all.map((record) => orgConnectionAnswer(service, user, record)) } };
  },

  connectIngressEmail({ user, store, service }) {
    checkIsAdmin(user, "manage the organization's connections");
    const { organization_id } = user;
    // An organisation has one such address at most. Asking again is answered like a success, but
    // adds neither a record nor an audit event.
    if (orgConnectionsOf(store, organization_id).some(({ data }) => data.type === "ingress_email")) {
      return { data: null };
    }
    const ingress_email = freeAddress(store, organizations(store).get(organization_id)?.name ?? "");
    const id = createId("connection");
    installations(store).put({
      id,
      organization_id,
      creator_id: user.id,
      created_at: service.clock.iso(),
      name: "Email",
      data: { type: "ingress_email", ingress_email },
    });
    recordAuditEvent(service, "channel_connected", user, { connection_id: id, channel: "Email" });
    return { data: null };
  },

  setDefaultSlackInstallation({ user, path, store }) {
    const { id, data } = orgConnectionFor(store, user, path.installation_id, "change");
    if (data.type !== "slack") throw new ServiceError(422, "Only a Slack workspace can be the default");
    store.transaction(() => makeSlackDefault(store, user.organization_id, id));
    return { data: null };
  },

  listSlackWorkspaceChannels({ user, query, store }) {
    const words = searchWords(query.query);
    // Filtered before paging, so `first` counts matching channels only.
    const found = slackChannels(store, user.organization_id).filter(({ name }) => hasWords(name, words));
    return page(found, { size: query.first, after: query.after }, ({ id, name, url, slack_team }) => ({
      key: id,
      label: name,
      url,
      data: { slack_team },
    }));
  },

  getSlackChannelSelection({ user, store }) {
    // Since they were chosen, some may have gone with their workspace.
    const known = new Set(slackChannels(store, user.organization_id).map(({ id }) => id));
    const chosen = slackSelection(store, user.organization_id);
    return { data: { channels: chosen.filter(({ channel_id }) => known.has(channel_id)) } };
  },

  replaceSlackChannelSelection({ user, body, store }) {
    checkIsAdmin(user, "manage the organization's connections");
    // Counts the entries as sent, before duplicates and unknown channels are dropped: 501 entries
    // are refused even if they name a single channel.
    if (body.channels.length > MOST_SLACK_CHANNELS) throw new ServiceError(422, "Too many channels selected");
    const known = new Map(slackChannels(store, user.organization_id).map((channel) => [channel.id, channel]));
    const chosen = new Set(body.channels.map(({ channel_id }) => channel_id));
    // The set keeps the order in which channels first appear, so A, B, A and an unknown X are
    // stored as A, B. The team's id is taken from the known channel, not from the request.
    const channels = [...chosen].flatMap((channel_id) => {
      const channel = known.get(channel_id);
      return channel ? { channel_id, slack_team_id: channel.slack_team.id } : [];
    });
    // Replaces the whole selection, so an empty list clears it.
    storeSlackSelection(store, user.organization_id, channels);
    return { data: null };
  },

  // The space is listed even while it is unavailable, together with the type of connection that
  // would unlock it.
  listSpaces({ user, store }) {
    const connection_type = "github_installation";
    const available = orgConnectionsOf(store, user.organization_id).some(
      ({ data }) => data.type === connection_type,
    );
    return {
      data: [{ key: "pull_requests", name: "Pull requests", available, unlocked_by: { connection_type } }],
    };
  },
});

/** Two organisations may have one name. */
function freeAddress(store: Store, name: string): string {
  // Read across all organisations, unlike elsewhere here, because an address has to be unique in
  // the whole service.
  const taken = new Set(
    installations(store)
      .list()
      .flatMap(({ data }) => (data.type === "ingress_email" ? data.ingress_email : [])),
  );
  // Each run of other characters becomes one hyphen: `larkspur & co` gives `larkspur-co`. An empty
  // text gives `team`.
  const own = plainText(name).replace(/[^a-z0-9]+/g, "-") || "team";
  // The first try carries no number and the next is 2: if `larkspur-co` is taken, `larkspur-co-2`
  // follows. The loop ends because only finitely many addresses are taken.
  for (let number = 1; ; number++) {
    const address = `${own}${number > 1 ? `-${number}` : ""}@${INGRESS_DOMAIN}`;
    if (!taken.has(address)) return address;
  }
}

/**
 * Writes the flag on every Slack connection of the organisation, which clears the old default
 * while setting the new one. The id must belong to one of them, or no default remains; both
 * callers make sure of that. They also wrap the call in a transaction, as it makes several writes.
 */
function makeSlackDefault(store: Store, organizationId: string, id: string): void {
  for (const { id: otherId, data } of orgConnectionsOf(store, organizationId)) {
    if (data.type !== "slack") continue;
    installations(store).patch(otherId, { data: { ...data, is_default: otherId === id } });
  }
}
