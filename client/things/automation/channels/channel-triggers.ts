import type {
  BlueprintChannel,
  BlueprintChannelOption,
  BlueprintChannelWrite,
  ExternalChannel,
  ExternalChannelType,
} from "@/api/types";
import { isSameChannel } from "@/client/kit/forms/channel-types";
import { withoutBlankPhrases } from "@/shared/automations/channel-phrases";

/** What an automation answers in a channel: mentions of Korvel, every message, or those with a phrase. */
export type ChannelReplyMode = "mention" | "all" | "custom";

/**
 * A channel that starts an automation, as it is being edited. One that waits for several phrases has an entry for each;
 * a phrase is empty while nobody has typed it yet.
 */
export type ChannelEntry = BlueprintChannelWrite;

export function getChannelReplyMode({
  require_mention = true,
  custom_trigger_word: phrase = null,
}: Pick<ChannelEntry, "require_mention" | "custom_trigger_word">): ChannelReplyMode {
  if (require_mention) return "mention";
  return phrase === null ? "all" : "custom";
}

/** Takes away the entry at the index or, without one, all of a channel. One that isn't there yet is added. */
export function toggleChannel(
  entries: readonly ChannelEntry[],
  channel: ExternalChannel & Partial<ChannelEntry>,
  index?: number,
): readonly ChannelEntry[] {
  if (index !== undefined) return entries.filter((_, each) => each !== index);
  const others = entries.filter((entry) => !isSameChannel(entry, channel));
  if (others.length < entries.length) return others;
  const { require_mention = true, custom_trigger_word = null } = channel;
  return [...entries, { ...originOf(channel), require_mention, custom_trigger_word }];
}

/** One more entry of a channel, for a phrase that is typed next. */
export function addPhrase(
  entries: readonly ChannelEntry[],
  channel: ExternalChannel,
): readonly ChannelEntry[] {
  return [...entries, { ...originOf(channel), require_mention: false, custom_trigger_word: "" }];
}

export function setMention(
  entries: readonly ChannelEntry[],
  index: number,
  require_mention: boolean,
): readonly ChannelEntry[] {
  return change(entries, index, { require_mention });
}

/** Without a phrase the entry answers mentions or every message, as it did before. */
export function setPhrase(
  entries: readonly ChannelEntry[],
  index: number,
  custom_trigger_word: string | null,
): readonly ChannelEntry[] {
  return change(entries, index, {
    custom_trigger_word,
    ...(custom_trigger_word !== null && { require_mention: false }),
  });
}

/** All channels as they are saved. An entry that the service knows keeps its id. */
export function toChannelWriteList(entries: readonly ChannelEntry[]): ChannelEntry[] {
  return withoutBlankPhrases(entries).map((entry) => ({
    ...(entry.id && { id: entry.id }),
    ...originOf(entry),
    require_mention: entry.require_mention ?? true,
    custom_trigger_word: entry.custom_trigger_word?.trim() || null,
  }));
}

/** A channel to choose, with the automation that answers there already. */
export type ListedChannel = ExternalChannel & Pick<BlueprintChannelOption, "blueprint">;

/**
 * What a search has found, below the chosen channels that it left out: they stay in view as long as they match what is
 * typed.
 */
export function listChannels(
  found: readonly BlueprintChannelOption[],
  entries: readonly ChannelEntry[],
  type: ExternalChannelType,
  typed: string,
): readonly ListedChannel[] {
  const name = typed.trim().toLowerCase();
  const missing = new Map<string, ListedChannel>();
  for (const entry of entries) {
    const isFound = found.some((channel) => isSameChannel(channel, entry));
    if (entry.type !== type || isFound || missing.has(entry.origin_id)) continue;
    if (!entry.origin_name.toLowerCase().includes(name)) continue;
    missing.set(entry.origin_id, { ...originOf(entry), blueprint: null });
  }
  return [
    ...missing.values(),
    ...found.map((channel) => ({ ...originOf(channel), blueprint: channel.blueprint })),
  ];
}

function change(
  entries: readonly ChannelEntry[],
  index: number,
  values: Partial<BlueprintChannel>,
): readonly ChannelEntry[] {
  return entries.map((entry, each) => (each === index ? { ...entry, ...values } : entry));
}

type ChannelOrigin = Omit<ExternalChannel, "origin_url"> & Pick<BlueprintChannelOption, "origin_url">;

/** What tells of the channel itself. Some have no address of their own. */
export function originOf({ type, origin_id, origin_name, origin_url }: ChannelOrigin): ExternalChannel {
  return { type, origin_id, origin_name, origin_url: origin_url ?? "" };
}
