import type { ExternalChannelType } from "@/api/types";
import { channels as channelsIn, channelTypeNames } from "../records/channels";
import { hasWords, searchWords } from "../records/search";
import { operations } from "./operations";

/** A search answers the first matches only: who needs another one types on. */
const SHOWN = 50;

export const channels = operations({
  listBlueprintChannelTypes({ user, store }) {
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
        blueprint: null,
      })),
    };
  },
});
