import type { ReactNode } from "react";
import type { BlueprintChannel, EventTrigger, ScheduleTrigger } from "@/api/types";
import type { AutomationTriggerItem } from "@/client/automations/shared/automation-trigger-items";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { formatChannelName, getChannelTypeLabel } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import { TriggerIcon } from "@/client/things/automation/trigger-icon";
import { useEventTriggerDisplay } from "@/client/things/automation/use-event-trigger-schema";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";

/** One of the things that start an automation, in two lines. Draws a `li`. */
export function TriggerDetail({ item }: { readonly item: AutomationTriggerItem }) {
  switch (item.type) {
    case "schedule":
      return <ScheduleDetail trigger={item.trigger} />;
    case "event":
      return <EventDetail trigger={item.trigger} />;
    case "channel":
      return (
        <TriggerDetailItem
          icon={<ChannelTypeIcon channelType={item.channel.type} className="size-3.5" />}
          primary={formatChannelName(item.channel)}
          secondary={`${getChannelTypeLabel(item.channel.type)} · ${replyMode(item.channel)}`}
        />
      );
  }
}

function ScheduleDetail({ trigger }: { readonly trigger: ScheduleTrigger }) {
  const uses24HourClock = useUses24HourClock();
  return (
    <TriggerDetailItem
      icon={<Icon name="IconClock" size={14} />}
      primary={describeSchedule(trigger, uses24HourClock)}
      secondary={trigger.timezone}
    />
  );
}

function EventDetail({ trigger }: { readonly trigger: EventTrigger }) {
  const { systemLabel, filterSummary, ...display } = useEventTriggerDisplay(trigger);
  return (
    <TriggerDetailItem
      icon={<TriggerIcon {...display} className="size-3.5" />}
      primary={
        <>
          {display.eventTypeLabel}
          {systemLabel && <span className="ml-1.5 text-secondary-foreground text-xs">{systemLabel}</span>}
        </>
      }
      secondary={filterSummary || "No filters"}
      tooltip={filterSummary}
    />
  );
}

interface TriggerDetailItemProps {
  readonly icon: ReactNode;
  readonly primary: ReactNode;
  readonly secondary: string | null;
  readonly tooltip?: string | null;
}

function TriggerDetailItem({ icon, primary, secondary, tooltip }: TriggerDetailItemProps) {
  return (
    <li className="flex min-w-0 gap-2">
      <IconTile className="mt-0.5 size-6">{icon}</IconTile>
      <div className="min-w-0 flex-1 leading-5">
        <p className="wrap-anywhere">{primary}</p>
        {secondary && (
          <p
            data-editor-tooltip={tooltip ?? undefined}
            className="truncate text-secondary-foreground text-xs leading-4"
          >
            {secondary}
          </p>
        )}
      </div>
    </li>
  );
}

/** Which messages in a channel the automation answers. */
function replyMode({ require_mention = true, custom_trigger_word }: BlueprintChannel): string {
  if (require_mention) return "Requires @Korvel mention";
  return custom_trigger_word ? `Trigger phrase: ${custom_trigger_word}` : "Auto-responds";
}
