/*
 * Tells which types of channel an organisation has connected, and searches its channels by type
 * and words. Each channel found names an automation that answers there, provided the person is a
 * member of that automation's canvas. Both operations only read the store.
 */
import type { BlueprintReference, ExternalChannelType } from "@/api/types";
import { automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { channels as channelsIn, channelTypeNames } from "../records/channels";
import type { Person } from "../records/people";
import { hasWords, searchWords } from "../records/search";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";
import { operations } from "./operations";

/** A search answers the first matches only: who needs another one types on. */
const SHOWN = 50;

export const channels = operations({
  listBlueprintChannelTypes({ user, store }) {
    // Only the person's own organisation counts; the answer still lists every known type, with
    // connected false for the rest.
    const connected = new Set(
      channelsIn(store)
        .list()
        .filter((channel) => channel.organization_id === user.organization_id)
        .map(({ type }) => type),
    );
    const types = Object.entries(channelTypeNames) as [ExternalChannelType, string][];
    return { data: types.map(([type, name]) => ({ type, name, connected: connected.has(type) })) };
  },

  listBlueprintChannels({ user, query, store }) {
    const users = channelUsers(store, user);
    const words = searchWords(query.query);
    const found = channelsIn(store)
      .list()
      .filter(
        (channel) =>
          channel.organization_id === user.organization_id &&
          (!query.channel_type || channel.type === query.channel_type) &&
          hasWords(channel.name, words),
      );
    return {
      data: found.slice(0, SHOWN).map((channel) => ({
        origin_id: channel.id,
        origin_name: channel.name,
        origin_url: channel.url,
        type: channel.type,
        blueprint: users.get(channel.id) ?? null,
      })),
    };
  },
});

/** The automations that answer in channels, as far as a person may know of them. */
function channelUsers(store: Store, user: Person): Map<string, BlueprintReference> {
  const users = new Map<string, BlueprintReference>();
  for (const { id, canvas_id, channels = [] } of automations(store).list()) {
    // Automations without channels are passed over before their canvas is looked up.
    const canvas = channels.length > 0 ? canvases(store).get(canvas_id) : undefined;
    // A channel used only by automations hidden from this person is answered with blueprint null,
    // just like an unused one.
    if (!canvas || !isMember(store, user, canvas)) continue;
    for (const { origin_id } of channels) {
      // If several visible automations share a channel, the first in the store's order is named.
      if (!users.has(origin_id)) users.set(origin_id, { id, name: canvas.title ?? "Untitled automation" });
    }
  }
  return users;
}
