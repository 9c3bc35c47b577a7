/*
 * Translates channels and triggers between the form in which a proposed change holds them and the
 * one the automation views work with. On the way in, each entry gets an id and left-out fields get
 * a value; on the way out, the channel ids are dropped again and toTriggerWriteList sees to the
 * triggers.
 */
import type {
  AutomationTrigger,
  AutomationTriggerWrite,
  BlueprintChannel,
  BlueprintChannelWrite,
} from "@/api/types";
import { originOf } from "@/client/things/automation/channels/channel-triggers";
import { eventSystemKey } from "@/client/things/automation/event-triggers";
import { toTriggerWriteList, unsavedTriggerId } from "@/client/things/automation/trigger-writes";
import { getLocalTimeZone } from "@/client/things/schedule/schedule";

/** What starts a proposed automation, as its change holds it. */
interface ProposedTriggers {
  readonly channels: readonly BlueprintChannelWrite[];
  readonly triggers: readonly AutomationTriggerWrite[];
}

/** The same as the views of automations want it. */
export interface ListedTriggers {
  /**
   * Entries may share an id, when one origin has several trigger words.
   */
  readonly channels: BlueprintChannel[];
  readonly triggers: AutomationTrigger[];
}

/** A proposed channel is known by its origin alone. */
export function toListedChannels(channels: readonly BlueprintChannelWrite[]): BlueprintChannel[] {
  // The defaults stand in for undefined alone: a `require_mention` of false stays false.
  return channels.map(({ require_mention = true, custom_trigger_word = null, ...channel }) => ({
    ...originOf(channel),
    id: channel.origin_id,
    require_mention,
    custom_trigger_word,
  }));
}

export function toListedTriggers(triggers: readonly AutomationTriggerWrite[]): AutomationTrigger[] {
  return triggers.map((trigger) => {
    const id = trigger.id ?? unsavedTriggerId();
    if (trigger.type === "rrule") {
      const { type, rrule_expression, timezone, start_at = null } = trigger;
      // `{ type: "rrule", rrule_expression: "FREQ=DAILY" }` gets the time zone of this device, and
      // null for both the start and the next run.
      return {
        id,
        type,
        rrule_expression,
        timezone: timezone ?? getLocalTimeZone(),
        start_at,
        next_run_at: null,
      };
    }
    // The system isn't part of a proposed trigger; it is worked out from the event type.
    const { event_type, filters = null, data = null } = trigger;
    return { id, type: "event", event_type, event_system_key: eventSystemKey(event_type), filters, data };
  });
}

/** Lists that were worked on, as the change holds them. */
export function toProposedTriggers({ channels, triggers }: ListedTriggers): ProposedTriggers {
  // Nothing is lost with the id, as `origin_id` holds the same value.
  return {
    channels: channels.map(({ id: _, ...channel }) => channel),
    triggers: toTriggerWriteList(triggers),
  };
}
