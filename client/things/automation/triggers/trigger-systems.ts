/*
 * Merges the channel types and the event systems into one list of systems. The two are matched
 * through `channelTypeProviders`, which maps a channel type to a system key, such as
 * `slack_channel` to `slack`.
 */
import type { BlueprintChannelType, EventTriggerSystem, ExternalChannelType } from "@/api/types";
import { channelTypeProviders } from "@/client/kit/forms/channel-types";

/** A system whose channels or events can start an automation. */
export interface TriggerSystem {
  readonly key: string;
  readonly label: string;
  /**
   * Null for a system that has events but no channel.
   */
  readonly channelType: ExternalChannelType | null;
  readonly iconUrl: string | null;
  /**
   * False also for an event system whose list of event types is empty.
   */
  readonly hasEventTriggers: boolean;
  readonly connected: boolean;
}

/** The systems with events, then those that only have channels. */
export function buildTriggerSystems(
  channelTypes: readonly BlueprintChannelType[],
  eventSystems: readonly EventTriggerSystem[],
): TriggerSystem[] {
  // Where a channel matches, its name replaces the event system's label, and a connection on
  // either side is enough.
  const withEvents = eventSystems.map(({ key, label, icon_url, event_types, connected }) => {
    const channel = channelTypeOf(channelTypes, key);
    return {
      key,
      label: channel?.name ?? label,
      channelType: channel?.type ?? null,
      iconUrl: icon_url ?? null,
      hasEventTriggers: event_types.length > 0,
      connected: connected || channel?.connected === true,
    };
  });
  // Keys already covered by an event system, so that its channel is not listed a second time
  // below.
  const keys = new Set(withEvents.map(({ key }) => key));
  const others = channelTypes
    .filter(({ type }) => !keys.has(channelTypeProviders[type]))
    .map(({ type, name, connected }) => ({
      key: channelTypeProviders[type],
      label: name,
      channelType: type,
      iconUrl: null,
      hasEventTriggers: false,
      connected,
    }));
  return [...withEvents, ...others];
}

/** The kind of channel that a system has. */
export function channelTypeOf(
  channelTypes: readonly BlueprintChannelType[],
  systemKey: string | undefined,
): BlueprintChannelType | undefined {
  return channelTypes.find(({ type }) => channelTypeProviders[type] === systemKey);
}
