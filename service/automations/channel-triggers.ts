import type { BlueprintChannel, BlueprintChannelWrite, ExternalChannel } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { ServiceError } from "../contract/service-error";

/** Who says nothing of mentions waits for them. */
type SentChannel = ExternalChannel & Partial<BlueprintChannelWrite>;

/** The channels of an automation after an edit, which always sends all of them. */
export function takeChannels(
  known: readonly BlueprintChannel[],
  sent: readonly SentChannel[],
): BlueprintChannel[] {
  return withoutBlankPhrases(sent).map((channel) => {
    const { type, origin_id, origin_name, origin_url } = channel;
    if (!isWebAddress(origin_url)) throw new ServiceError(422, `${origin_name} has no web address`);
    return {
      id: known.find(({ id }) => id === channel.id)?.id ?? createId("channel"),
      ...{ type, origin_id, origin_name, origin_url },
      require_mention: channel.require_mention ?? true,
      custom_trigger_word: channel.custom_trigger_word?.trim() || null,
    };
  });
}

/**
 * An entry whose phrase was left blank would answer every message. It is dropped, or waits for a mention where the
 * channel has no other.
 */
function withoutBlankPhrases(sent: readonly SentChannel[]): SentChannel[] {
  const isBlank = ({ require_mention = true, custom_trigger_word: word }: SentChannel) =>
    !require_mention && typeof word === "string" && word.trim() === "";
  return sent.flatMap((channel, index) => {
    if (!isBlank(channel)) return channel;
    const others = sent.filter((other) => other !== channel && isSameChannel(other, channel));
    const isLeft = others.every(isBlank) && sent.findIndex((each) => isSameChannel(each, channel)) === index;
    return isLeft ? { ...channel, require_mention: true, custom_trigger_word: null } : [];
  });
}

export function isSameChannel(
  a: Pick<ExternalChannel, "type" | "origin_id">,
  b: Pick<ExternalChannel, "type" | "origin_id">,
): boolean {
  return a.type === b.type && a.origin_id === b.origin_id;
}

/** Some channels have no address of their own. */
function isWebAddress(address: string): boolean {
  return address === "" || (URL.canParse(address) && /^https?:$/.test(new URL(address).protocol));
}
