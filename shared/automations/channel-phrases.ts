import type { BlueprintChannelWrite, ExternalChannel } from "@/api/types";

/** An outside id is only unique among channels of one type. */
export function isSameChannel(
  one: Pick<ExternalChannel, "type" | "origin_id">,
  other: Pick<ExternalChannel, "type" | "origin_id">,
): boolean {
  return one.type === other.type && one.origin_id === other.origin_id;
}

/** Who says nothing of mentions waits for them. */
type TriggerChannel = ExternalChannel & Partial<BlueprintChannelWrite>;

/**
 * An entry whose phrase was left blank would answer every message. It is dropped, or waits for a mention where the
 * channel has no other.
 */
export function withoutBlankPhrases<Channel extends TriggerChannel>(channels: readonly Channel[]): Channel[] {
  return channels.flatMap((channel, index) => {
    if (!isBlank(channel)) return channel;
    const entries = channels.filter((other) => isSameChannel(other, channel));
    const isLeft = entries.every(isBlank) && entries[0] === channels[index];
    return isLeft ? { ...channel, require_mention: true, custom_trigger_word: null } : [];
  });
}

function isBlank({ require_mention = true, custom_trigger_word: phrase }: TriggerChannel): boolean {
  return !require_mention && typeof phrase === "string" && phrase.trim() === "";
}
