/*
 * Finds the canvas that belongs to a card's calendar event with two queries in a row. The first
 * searches by event id and repeats until it has a result that is cached too; the second loads that
 * canvas by its id.
 */
import { useQuery } from "@tanstack/react-query";
import type { CalendarEvent, Canvas } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";
import { canvasQueryOptions, getCachedCanvas } from "@/client/core/queries/canvases";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";

/** Notes may begin at any moment. */
const LOOK_EVERY_MS = 500;

interface EventWithCanvas {
  readonly calendarEvent: CalendarEvent | undefined;
  readonly canvas: Canvas | undefined;
}

/** The event of a calendar card, and the canvas of its notes once there is one. */
export function useCalendarEventCanvas(item: NotificationItem): EventWithCanvas {
  const calendarEvent = item.type === "incoming-calendar-event" ? item.calendarEvent : undefined;
  // An empty id stands for cards without an event and keeps the search disabled.
  const eventId = calendarEvent?.cross_calendar_occurrence_id ?? calendarEvent?.id ?? "";
  const search = useQuery({
    ...apiQueryOptions("get", "/canvas/", {
      params: {
        query: { calendar_event_external_id: [eventId], view: "all", folder_id: "all", size: 1 },
      },
    }),
    enabled: eventId !== "",
    // A hit alone isn't enough: while its canvas isn't in the cache yet, the search goes on every
    // 500 ms.
    refetchInterval: ({ state }) => {
      const found = state.data?.data[0];
      return found && getCachedCanvas(found.id) ? false : LOOK_EVERY_MS;
    },
  });
  const canvasId = search.data?.data[0]?.id;
  // The empty id only satisfies the options; without a search result the query is disabled and
  // never sends it.
  const { data } = useQuery({ ...canvasQueryOptions(canvasId ?? ""), enabled: canvasId !== undefined });
  return { calendarEvent, canvas: data?.data };
}
