import { DateTime } from "luxon";
import { useState } from "react";
import type { CalendarEvent } from "@/api/types";
import { useToday } from "@/client/core/ui/use-today";
import { groupEventsByDay } from "./event-days";

const PAGE_SIZE = 5;

/** Turns the pages of the events to come, five at a time. Other events begin with the first page. */
export function useUpcomingEventPages(events: readonly CalendarEvent[]) {
  const today = useToday();
  const [pageIndex, setPageIndex] = useState(0);
  // The same events are handed in anew when their settings change: who changed them stays where they are.
  const ids = events.map(({ id }) => id).join();
  const [shownIds, setShownIds] = useState(ids);
  if (ids !== shownIds) {
    setShownIds(ids);
    setPageIndex(0);
  }
  const start = pageIndex * PAGE_SIZE;
  return {
    pageIndex,
    groupedEvents: groupEventsByDay(events.slice(start, start + PAGE_SIZE), {
      includeTodayPlaceholder: pageIndex === 0,
      now: DateTime.fromJSDate(today),
    }),
    hasPrev: pageIndex > 0,
    hasNext: events.length > start + PAGE_SIZE,
    onPrev: () => setPageIndex((index) => Math.max(0, index - 1)),
    onNext: () => setPageIndex((index) => index + 1),
    onReset: () => setPageIndex(0),
  };
}
