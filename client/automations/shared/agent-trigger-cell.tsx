/*
 * Shows what starts an automation as up to two chips, with the rest in a popover behind a "+n"
 * button. Triggers and channels are first merged into one list of items. One component then finds
 * the icon and the text for an item's type and hands both to a render function, so the chip and
 * the popover row differ only in layout. A separate check tells callers whether the cell will
 * contain that button.
 */
import type { ReactNode } from "react";
import type { AutomationTrigger, BlueprintChannel, EventTrigger, ScheduleTrigger } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { cn } from "@/client/kit/cn";
import { ChannelTypeIcon } from "@/client/kit/forms/channel-type-icon";
import { formatChannelName } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { TriggerIcon } from "@/client/things/automation/trigger-icon";
import { useEventTriggerDisplay } from "@/client/things/automation/use-event-trigger-schema";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import { type AutomationTriggerItem, buildAutomationTriggerItems } from "./automation-trigger-items";

/** The others wait behind a button: a row has no room for more. */
const SHOWN = 2;

interface AgentTriggerCellProps {
  readonly triggers: readonly AutomationTrigger[] | undefined;
  readonly channels: readonly BlueprintChannel[] | undefined;
}

/** What starts an automation, short enough for a row. */
export function AgentTriggerCell({ triggers, channels }: AgentTriggerCellProps) {
  const items = buildAutomationTriggerItems(triggers, channels);
  // With five items, two become chips and three go behind "+3". With two or fewer this is empty
  // and no button is drawn.
  const further = items.slice(SHOWN);
  if (items.length === 0) return <span className="text-muted-foreground">No trigger added</span>;
  return (
    <div className="flex min-w-0 items-center gap-1.5">
      {items.slice(0, SHOWN).map((item) => (
        <TriggerChip key={item.id} item={item} />
      ))}
      {further.length > 0 && (
        <Popover>
          <PopoverTrigger
            variant="outline"
            size="xs"
            aria-label={`${further.length} more`}
            className="shrink-0 px-1.5"
            analyticsId="agent-triggers-overflow"
            analyticsCategory="agent-trigger"
          >
            +{further.length}
          </PopoverTrigger>
          <PopoverContent align="end" className="w-64 p-0">
            <ul className="divide-y divide-border">
              {further.map((item) => (
                <TriggerOverflowRow key={item.id} item={item} />
              ))}
            </ul>
          </PopoverContent>
        </Popover>
      )}
    </div>
  );
}

/** Whether the cell holds a control, which can't stand in a link. */
export function hasFurtherTriggers({
  triggers = [],
  channels = [],
}: Partial<AgentTriggerCellProps>): boolean {
  // Has to count the same merged items against the same limit as the cell. Otherwise a caller
  // could put the cell in a link although it holds a button. Exactly two items give false, three
  // give true.
  return buildAutomationTriggerItems(triggers, channels).length > SHOWN;
}

interface TriggerProps {
  readonly item: AutomationTriggerItem;
}

/**
 * The text may be cut off in a narrow row, so schedules and events repeat it in full as a tooltip.
 */
function TriggerChip({ item }: TriggerProps) {
  return (
    <TriggerFace item={item} className="size-3.5 opacity-75">
      {(icon, text) => (
        <span
          // A channel's name is short, and its logo says the rest.
          data-editor-tooltip={item.type === "channel" ? undefined : text}
          className="flex h-6 min-w-0 items-center gap-1.5 rounded-md bg-accent px-1.5 text-xs"
        >
          {icon}
          <span className="truncate">{text}</span>
        </span>
      )}
    </TriggerFace>
  );
}

/**
 * Schedules go without their clock here, while events and channels keep their icons. Long texts
 * wrap instead of being cut off, as the popover has room for them.
 */
function TriggerOverflowRow({ item }: TriggerProps) {
  return (
    <TriggerFace item={item} className="size-4">
      {(icon, text) => (
        <li className="flex min-h-9 items-center gap-2 px-3 py-1.5 text-sm">
          {item.type !== "schedule" && icon}
          <span className="wrap-anywhere min-w-0">{text}</span>
        </li>
      )}
    </TriggerFace>
  );
}

interface FaceProps {
  /** Of the icon. */
  readonly className: string;
  /**
   * Receives the finished icon and text and decides where they go, or whether the icon is used at
   * all.
   */
  readonly children: (icon: ReactNode, text: string) => ReactNode;
}

/** Finds the icon and the words of a trigger. */
function TriggerFace({ item, ...face }: FaceProps & TriggerProps) {
  // Schedules and events get components of their own because their texts need hooks, which mustn't
  // be called conditionally within this switch. A channel needs none and is drawn directly.
  switch (item.type) {
    case "schedule":
      return <ScheduleFace {...face} trigger={item.trigger} />;
    case "event":
      return <EventFace {...face} trigger={item.trigger} />;
    case "channel":
      return face.children(
        // The text names the channel already.
        <span aria-hidden className="flex shrink-0">
          <ChannelTypeIcon channelType={item.channel.type} className={face.className} />
        </span>,
        formatChannelName(item.channel),
      );
  }
}

function ScheduleFace({ trigger, className, children }: FaceProps & { readonly trigger: ScheduleTrigger }) {
  // The wording depends on the viewer's clock setting, so the same schedule can read differently
  // for two people.
  const text = describeSchedule(trigger, useUses24HourClock());
  return children(<Icon name="IconClock" className={cn("shrink-0", className)} />, text);
}

function EventFace({ trigger, className, children }: FaceProps & { readonly trigger: EventTrigger }) {
  // One lookup supplies both the props of the icon and the label, which keeps the two matched to
  // the same event type.
  const display = useEventTriggerDisplay(trigger);
  return children(
    <span aria-hidden className="flex shrink-0">
      <TriggerIcon {...display} className={className} />
    </span>,
    display.eventTypeLabel,
  );
}
