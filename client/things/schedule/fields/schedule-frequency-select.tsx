/*
 * Offers the frequencies under labels worded for the start date, and reports the chosen value
 * without keeping it. The options are worked out on each render, so the labels follow when the
 * start date changes while the values stay the same.
 */
import type { DateTime } from "luxon";
import { cn } from "@/client/kit/cn";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { getFrequencyOptions } from "@/client/things/schedule/describe-schedule";
import type { ScheduleFrequency } from "@/client/things/schedule/schedule";

interface ScheduleFrequencySelectProps {
  /**
   * With an id, a label outside is expected to name the control; without one it names itself
   * "Frequency".
   */
  readonly id?: string;
  readonly value: ScheduleFrequency;
  readonly onChange: (frequency: ScheduleFrequency) => void;
  /** Some choices are named after it: "Weekly on Mondays". */
  readonly startDate: DateTime;
  readonly fullWidth?: boolean;
}

/** Chooses how often a schedule runs. */
export function ScheduleFrequencySelect({
  id,
  value,
  onChange,
  startDate,
  fullWidth = true,
}: ScheduleFrequencySelectProps) {
  const options = getFrequencyOptions(startDate);
  // An empty selection is dropped, so onChange gets nothing but a frequency.
  return (
    <Select items={options} value={value} onValueChange={(frequency) => frequency && onChange(frequency)}>
      <SelectTrigger
        id={id}
        aria-label={id ? undefined : "Frequency"}
        analyticsId="schedule-frequency"
        analyticsCategory="schedule"
        className={cn("max-w-full", fullWidth ? "w-full" : "min-w-36")}
      >
        <SelectValue placeholder="Select frequency" />
      </SelectTrigger>
      <SelectContent>
        {options.map((option) => (
          <SelectItem
            key={option.value}
            value={option.value}
            analyticsId={`schedule-frequency-${option.value}`}
            analyticsCategory="schedule"
          >
            {option.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
