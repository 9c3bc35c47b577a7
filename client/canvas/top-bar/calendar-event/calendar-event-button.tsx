/*
 * Offers a calendar icon that opens the event's popover, and has the canvas read again after the
 * meeting's preferences were changed from there.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { CalendarEvent } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { CalendarEventPopover } from "./calendar-event-popover";

interface CalendarEventButtonProps {
  readonly canvasId: string;
  readonly event: CalendarEvent;
}

/** Tells about the meeting whose notes are in view. */
export function CalendarEventButton({ canvasId, event }: CalendarEventButtonProps) {
  const queryClient = useQueryClient();
  // Invalidating marks the canvas's cached data as stale and fetches it again if it is in use.
  // Nothing here waits for that, hence the void.
  const readAgain = () =>
    void queryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
  return (
    <CalendarEventPopover event={event} onPreferencesUpdated={readAgain}>
      <Button variant="ghost" size="iconCompact" aria-label="Calendar event" className="text-icon-stroke">
        <Icon name="IconCalendar2" />
      </Button>
    </CalendarEventPopover>
  );
}
