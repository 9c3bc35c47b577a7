/*
 * Turns each kind of trigger into a TriggerRow by choosing its icon, its sentence, its detail line
 * and its analytics ids. The shared row props pass through untouched, so clicks and removal work
 * the same for every kind. Schedule and event rows get their wording from hooks and helpers, while
 * the channel row builds its sentence from the channel's own settings.
 */
import type { BlueprintChannel, EventTrigger, ScheduleTrigger } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { formatChannelName } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { TriggerIcon } from "@/client/things/automation/trigger-icon";
import { useEventTriggerDisplay } from "@/client/things/automation/use-event-trigger-schema";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import { ChannelTypeHighlight } from "./channel-type-highlight";
import { NextRunCountdown } from "./next-run-countdown";
import { TriggerRow } from "./trigger-row";

/**
 * Spread as a whole into TriggerRow, so a prop added here reaches it without further wiring.
 */
interface RowProps {
  readonly readOnly: boolean;
  readonly onClick: () => void;
  readonly onRemove: () => void;
}

export function ChannelTriggerListRow({
  channel,
  ...row
}: RowProps & { readonly channel: BlueprintChannel }) {
  // The title ends in "in" and the detail line below it names the channel, so the two read as one
  // sentence. Change the wording of one only together with the other.
  const { type } = channel;
  return (
    <TriggerRow
      {...row}
      icon={<ChannelTypeIcon channelType={type} />}
      title={<ChannelRule {...channel} />}
      detail={<ChannelTypeHighlight type={type}>{formatChannelName(channel)}</ChannelTypeHighlight>}
      analyticsIds={["edit-trigger", "edit-channel-trigger", "remove-channel-trigger"]}
    />
  );
}

/** Which messages in the channel start a run. */
function ChannelRule({ type, require_mention = true, custom_trigger_word }: BlueprintChannel) {
  // A missing `require_mention` counts as true, and a required mention wins over a custom trigger
  // word: with both set, the word is not shown.
  if (require_mention) {
    return (
      <>
        Runs when someone mentions <ChannelTypeHighlight type={type}>@Korvel</ChannelTypeHighlight> in
      </>
    );
  }
  // An empty word is treated like none, so the rule then covers every post.
  if (!custom_trigger_word) return "Runs when someone posts in";
  return (
    <>
      Runs when someone says <ChannelTypeHighlight type={type}>{custom_trigger_word}</ChannelTypeHighlight> in
    </>
  );
}

interface ScheduleRowProps extends RowProps {
  readonly trigger: ScheduleTrigger;
  /** Nothing comes due while the automation is off. */
  readonly isOn: boolean;
}

/**
 * While the automation is off, or no next run is known, `detail` is falsy and the row has one
 * line. Otherwise the countdown is its own component, so its ticks do not redraw the row.
 */
export function ScheduleTriggerListRow({ trigger, isOn, ...row }: ScheduleRowProps) {
  const uses24HourClock = useUses24HourClock();
  return (
    <TriggerRow
      {...row}
      icon={<Icon name="IconClock" />}
      title={describeSchedule(trigger, uses24HourClock)}
      detail={isOn && trigger.next_run_at && <NextRunCountdown nextRunAt={trigger.next_run_at} />}
      analyticsIds={["edit-trigger", "edit-channel-trigger", "remove-schedule-trigger"]}
    />
  );
}

export function EventTriggerListRow({ trigger, ...row }: RowProps & { readonly trigger: EventTrigger }) {
  // The summary is split off because everything left in `display` is spread into TriggerIcon as
  // props.
  const { filterSummary, ...display } = useEventTriggerDisplay(trigger);
  return (
    <TriggerRow
      {...row}
      icon={<TriggerIcon {...display} />}
      title={`Runs on ${display.eventTypeLabel}`}
      detail={
        filterSummary && (
          <Tooltip content={filterSummary}>
            <span>({filterSummary})</span>
          </Tooltip>
        )
      }
      analyticsIds={["edit-event-trigger", "edit-event-trigger", "remove-event-trigger"]}
    />
  );
}
