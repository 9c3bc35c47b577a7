import type { CalendarEvent } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { CalendarEventPopover } from "./calendar-event-popover";

/** Tells about the meeting whose notes are in view. */
export function CalendarEventButton({ event }: { readonly event: CalendarEvent }) {
  return (
    <CalendarEventPopover event={event}>
      <Button variant="ghost" size="iconCompact" aria-label="Calendar event" className="text-icon-stroke">
        <Icon name="IconCalendar2" />
      </Button>
    </CalendarEventPopover>
  );
}
