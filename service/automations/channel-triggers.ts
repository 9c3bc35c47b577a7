import type { BlueprintChannel, BlueprintChannelWrite, ExternalChannel } from "@/api/types";
import { withoutBlankPhrases } from "@/shared/automations/channel-phrases";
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

/** Some channels have no address of their own. */
function isWebAddress(address: string): boolean {
  return address === "" || (URL.canParse(address) && /^https?:$/.test(new URL(address).protocol));
}
