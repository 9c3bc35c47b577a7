/*
 * Draws one event as a list row with a cover button laid over it, so that a click on the row calls
 * onOpen. The minute clock feeds eventTiming, and its answer decides the rest: anything but
 * "later" highlights the row and moves the actions into the place of the trailing content. With a
 * date tile the time text also names the day; without one a thin marker stands there instead.
 * Badges, trailing content and actions come ready made from the caller, and the row only places
 * them.
 */
import { DateTime } from "luxon";
import { type ReactNode, useId } from "react";
import type { CalendarEvent } from "@/api/types";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { ListRow } from "@/client/kit/lists/list-row";
import { useMinuteClock } from "@/client/meetings/upcoming/days/minute-clock";
import { eventTimeRange, eventTiming } from "./event-timing";

/** In a narrow list the actions stand under the title, if they are there all the time. */
const WRAPPED_CLASSES = {
  near: "@max-lg:flex-wrap @max-lg:*:last:w-full @max-lg:*:last:pl-5.5",
  later:
    "pointer-coarse:@max-lg:flex-wrap pointer-coarse:@max-lg:*:last:w-full pointer-coarse:@max-lg:*:last:pl-5.5",
};

interface UpcomingEventRowProps {
  readonly event: CalendarEvent;
  readonly onOpen: () => void;
  /** Without it the row stands beside the label of its day. */
  readonly showDateTile?: boolean;
  readonly isFocused?: boolean;
  readonly analyticsId?: string;
  readonly analyticsCategory?: string;
  readonly badges?: ReactNode;
  /** People and progress, which give way to the actions unless the meeting is near. */
  readonly trailing?: ReactNode;
  readonly actions?: ReactNode;
}

/** One event to come: when it is, what is set for it and what can be done about it. */
export function UpcomingEventRow({
  event,
  onOpen,
  showDateTile = true,
  isFocused = false,
  analyticsId = "upcoming-event-item",
  analyticsCategory = "meetings-page",
  badges,
  trailing,
  actions,
}: UpcomingEventRowProps) {
  const uses24HourClock = useUses24HourClock();
  // The clock's value is an input here, so the timing is worked out anew whenever it changes, even
  // if the event stays the same.
  const timing = eventTiming(event, useMinuteClock());
  const isHighlighted = timing !== "later";
  // The cover button has no text of its own. It is named by the title and time spans through ids
  // built on this one, so the "-title" and "-time" endings must match in both places.
  const textId = useId();
  // Luxon reads this into the viewer's zone by default, so an event at 23:30 UTC falls on the next
  // day for someone two hours ahead.
  const start = DateTime.fromISO(event.start_at);
  const range = eventTimeRange(event, uses24HourClock);
  // For a start on 4 March the label is "Mar 4" and then the range, or the range alone without the
  // tile. "Now · " goes before either while the event is on.
  const label = showDateTile ? `${start.toFormat("MMM d")} ${range}` : range;
  return (
    <ListRow
      data-timing={timing}
      link={
        <Button
          variant="base"
          size="fitContent"
          data-slot="cover-link"
          aria-labelledby={`${textId}-title ${textId}-time`}
          analyticsId={analyticsId}
          analyticsCategory={analyticsCategory}
          onClick={onOpen}
          className="absolute inset-0 active:translate-none active:scale-none"
        />
      }
      icon={showDateTile ? <DateTile date={start} /> : <EventMarker isHighlighted={isHighlighted} />}
      title={
        <span className="flex items-center gap-1.5">
          <span id={`${textId}-title`} className="truncate">
            {event.title || "Untitled meeting"}
          </span>
          {badges}
        </span>
      }
      detail={
        <span id={`${textId}-time`} className={cn(timing === "now" && "text-link")}>
          {timing === "now" ? `Now · ${label}` : label}
        </span>
      }
      trailing={isHighlighted ? actions : trailing}
      actions={isHighlighted ? undefined : actions}
      className={cn(
        isHighlighted ? WRAPPED_CLASSES.near : WRAPPED_CLASSES.later,
        isHighlighted && "bg-main-50 hover:bg-main-100",
        event.user_preferences?.mute_notifications && "opacity-70",
        isFocused && "ring-2 ring-primary",
      )}
    />
  );
}

/**
 * For a Wednesday the 4th this shows "Wed", put in capitals by the styles, over "4" without a
 * leading zero.
 */
function DateTile({ date }: { readonly date: DateTime }) {
  return (
    <span className="flex size-9 flex-col items-center justify-center rounded-md bg-accent leading-tight">
      <span className="text-muted-foreground text-xxs uppercase">{date.toFormat("ccc")}</span>
      <span className="font-semibold text-sm tabular-nums">{date.toFormat("d")}</span>
    </span>
  );
}

/**
 * Hidden from screen readers, as it is a bar that differs in colour alone.
 */
function EventMarker({ isHighlighted }: { readonly isHighlighted: boolean }) {
  return (
    <span
      aria-hidden
      className={cn("mx-1 h-7 w-0.5 rounded-full", isHighlighted ? "bg-primary" : "bg-border-strong")}
    />
  );
}
