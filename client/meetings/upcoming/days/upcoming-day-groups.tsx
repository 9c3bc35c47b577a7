/*
 * Lays out day groups in the order given, each with its label on the left and its events on the
 * right. What an event looks like is left to the caller's render function; a group without events
 * shows a short notice instead.
 */
import { Fragment, type ReactNode } from "react";
import type { CalendarEvent } from "@/api/types";
import { DayLabel } from "./day-label";
import type { EventDayGroup } from "./event-days";
import { MonthHeader } from "./month-header";

interface UpcomingDayGroupsProps {
  readonly groupedEvents: readonly EventDayGroup[];
  readonly renderEvent: (event: CalendarEvent) => ReactNode;
}

/** Events under the labels of their days and months. */
export function UpcomingDayGroups({ groupedEvents, renderEvent }: UpcomingDayGroupsProps) {
  const groups = groupedEvents.map(({ date, events }, index) => {
    // Undefined for the first group, which therefore gets a month header. Later ones get it only
    // where the month changes: 31 March followed by 1 April brings a new header, 3 March followed
    // by 4 March doesn't.
    const previous = groupedEvents[index - 1];
    return (
      <Fragment key={date.toISODate()}>
        {!previous?.date.hasSame(date, "month") && <MonthHeader date={date} />}
        <div className="flex items-start @max-lg:flex-col @max-lg:items-stretch">
          <DayLabel date={date} />
          <div className="flex min-w-0 flex-1 flex-col gap-0.5">
            {events.length === 0 && <NoMoreEvents />}
            {events.map((event) => (
              <Fragment key={event.id}>{renderEvent(event)}</Fragment>
            ))}
          </div>
        </div>
      </Fragment>
    );
  });
  return <div className="@container flex flex-col gap-1">{groups}</div>;
}

/**
 * Speaks of today because groupEventsByDay leaves only the placeholder for today without events.
 */
function NoMoreEvents() {
  return (
    <p className="flex h-11 items-center gap-3 px-3 text-muted-foreground text-sm">
      <span aria-hidden className="h-7 w-0.5 rounded-full bg-border" />
      No more events today
    </p>
  );
}
