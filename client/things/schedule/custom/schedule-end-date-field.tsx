/*
 * Wraps the schedule's date picker for choosing an end, with its own label, icon and first day.
 */
import { DateTime } from "luxon";
import { Icon } from "@/client/kit/icons/icon";
import { ScheduleDateSelect } from "@/client/things/schedule/fields/schedule-date-select";

interface ScheduleEndDateFieldProps {
  readonly value: DateTime | undefined;
  readonly onChange: (day: DateTime) => void;
  readonly disabled?: boolean;
}

/** Picks the last day of a schedule, tomorrow at the earliest. */
export function ScheduleEndDateField({ value, onChange, disabled = false }: ScheduleEndDateFieldProps) {
  // The first day is worked out anew at each render from the current time, so it moves on when a
  // render follows midnight.
  return (
    <ScheduleDateSelect
      aria-label="End date"
      value={value}
      onChange={onChange}
      firstDay={DateTime.now().plus({ days: 1 })}
      disabled={disabled}
      analyticsId="schedule-end-date"
      icon={<Icon name="IconCalendar2" />}
    />
  );
}
