/*
 * Draws a blueprint's channels, schedules and event triggers as one list, in that order. Each item
 * becomes a row whose callbacks are bound here to that item, so the rows themselves need no
 * knowledge of ids or types. The list keeps no state: edits and removals go up to the caller, and
 * the change shows when new props come down.
 */
import type { BlueprintChannel, EventTrigger, ExternalChannelType, ScheduleTrigger } from "@/api/types";
import { CardList } from "@/client/kit/basics/card";
import { ChannelTriggerListRow, EventTriggerListRow, ScheduleTriggerListRow } from "./trigger-rows";

interface TriggerRowListProps {
  readonly channels: readonly BlueprintChannel[];
  readonly scheduleTriggers: readonly ScheduleTrigger[];
  readonly eventTriggers: readonly EventTrigger[];
  /** Whether the automation is turned on. */
  readonly isOn?: boolean | undefined;
  readonly readOnly?: boolean;
  /**
   * A channel is edited by its type, unlike the other two kinds, which hand over the trigger
   * itself.
   */
  readonly onEditChannel: (type: ExternalChannelType) => void;
  readonly onRemoveChannel: (id: string) => void;
  readonly onEditSchedule: (trigger: ScheduleTrigger) => void;
  readonly onEditEvent: (trigger: EventTrigger) => void;
  /**
   * Serves schedules and events alike, since both are removed by trigger id. Channels have their
   * own callback.
   */
  readonly onRemoveTrigger: (id: string) => void;
}

/** All that starts an automation, in the words of its readers. */
export function TriggerRowList({
  channels,
  scheduleTriggers,
  eventTriggers,
  isOn = false,
  readOnly = false,
  onEditChannel,
  onRemoveChannel,
  onEditSchedule,
  onEditEvent,
  onRemoveTrigger,
}: TriggerRowListProps) {
  // The hint replaces the list only when all three groups are empty.
  if (channels.length + scheduleTriggers.length + eventTriggers.length === 0) {
    return (
      <p className="text-secondary-foreground text-sm">No triggers yet. Add one below to get started.</p>
    );
  }
  // Rendered as a `ul` because each row draws a `li`. Only schedule rows are told whether the
  // automation is on, as they alone show a next run.
  return (
    <CardList render={<ul />} className="w-full *:px-0">
      {channels.map((channel) => (
        <ChannelTriggerListRow
          key={channel.id}
          channel={channel}
          readOnly={readOnly}
          onClick={() => onEditChannel(channel.type)}
          onRemove={() => onRemoveChannel(channel.id)}
        />
      ))}
      {scheduleTriggers.map((trigger) => (
        <ScheduleTriggerListRow
          key={trigger.id}
          trigger={trigger}
          isOn={isOn}
          readOnly={readOnly}
          onClick={() => onEditSchedule(trigger)}
          onRemove={() => onRemoveTrigger(trigger.id)}
        />
      ))}
      {eventTriggers.map((trigger) => (
        <EventTriggerListRow
          key={trigger.id}
          trigger={trigger}
          readOnly={readOnly}
          onClick={() => onEditEvent(trigger)}
          onRemove={() => onRemoveTrigger(trigger.id)}
        />
      ))}
    </CardList>
  );
}
