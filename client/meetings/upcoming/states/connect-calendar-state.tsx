/*
 * Shows the invitation to connect a calendar in the same dashed box, beside today's label, that
 * the empty list uses, and hands all its props on to the connect buttons.
 */
import { ConnectCalendarButtons } from "@/client/meetings/upcoming/calendars/connect-calendar-buttons";
import type { CalendarConnections } from "@/client/meetings/upcoming/calendars/use-calendar-connections";
import { DashedBox, TodayBox } from "./today-box";

/**
 * Whatever CalendarConnections holds reaches the buttons through the spread.
 */
interface ConnectCalendarStateProps extends CalendarConnections {
  readonly analyticsCategory: string;
}

/** Stands in place of the events of people without a calendar. */
export function ConnectCalendarState(props: ConnectCalendarStateProps) {
  return (
    <TodayBox>
      <DashedBox
        title="Connect your calendar"
        description="See your next meetings here, and start their notes with one click."
      >
        <ConnectCalendarButtons {...props} />
      </DashedBox>
    </TodayBox>
  );
}
