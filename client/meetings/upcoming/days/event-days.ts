import { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";

export interface EventDayGroup {
  /** The start of the day. */
  readonly date: DateTime;
  readonly events: readonly CalendarEvent[];
}

interface GroupingOptions {
  /** Today leads the groups, even without events. */
  readonly includeTodayPlaceholder: boolean;
  readonly now?: DateTime;
}

/** Events by the days on which they start, in the order in which the days come up. */
export function groupEventsByDay(
  events: readonly CalendarEvent[],
  { includeTodayPlaceholder, now = DateTime.now() }: GroupingOptions,
): readonly EventDayGroup[] {
  const groups = new Map<string, { date: DateTime; events: CalendarEvent[] }>();
  const groupOf = (time: DateTime) => {
    const key = time.toISODate() ?? "";
    const group = groups.get(key) ?? { date: time.startOf("day"), events: [] };
    groups.set(key, group);
    return group;
  };
  if (includeTodayPlaceholder) groupOf(now);
  for (const event of events) {
    const start = DateTime.fromISO(event.start_at);
    if (start.isValid) groupOf(start).events.push(event);
  }
  return [...groups.values()];
}
