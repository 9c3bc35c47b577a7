/*
 * Passes its props on to the shared day toggles and adds the week's first day and the analytics
 * names.
 */
import { DayToggles } from "@/client/kit/forms/day-toggles";
import { weekStartDay } from "@/client/things/schedule/schedule";

interface ScheduleDayTogglesProps {
  readonly value: readonly number[];
  readonly onChange: (days: number[]) => void;
  readonly disabled?: boolean;
  readonly className?: string;
  readonly "aria-labelledby"?: string;
}

/** The days of the week on which a schedule runs. */
export function ScheduleDayToggles(props: ScheduleDayTogglesProps) {
  // The fixed props come after the spread, so callers cannot override them.
  return (
    <DayToggles
      {...props}
      weekStartDay={weekStartDay()}
      analyticsIdPrefix="schedule-day"
      analyticsCategory="schedule"
    />
  );
}
