/*
 * Binds the general time picker to the quarter hours of a day, with its own label and analytics
 * names.
 */
import type { TimeOfDay } from "@/client/things/schedule/schedule";
import { QUARTER_HOURS } from "@/client/things/schedule/time-window";
import { WindowTimeSelect } from "./window-time-select";

interface ScheduleTimeSelectProps {
  readonly value: TimeOfDay;
  readonly onChange: (time: TimeOfDay) => void;
}

/**
 * Made once, as the list is the same for every schedule; none of its times is disabled.
 */
const OPTIONS = QUARTER_HOURS.map((time) => ({ time }));

/** Chooses the time at which a schedule runs. */
export function ScheduleTimeSelect({ value, onChange }: ScheduleTimeSelectProps) {
  return (
    <WindowTimeSelect
      aria-label="Start time"
      value={value}
      options={OPTIONS}
      onChange={onChange}
      analyticsId="schedule-time-picker"
      optionAnalyticsId="schedule-time-option"
    />
  );
}
