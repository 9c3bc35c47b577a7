/*
 * Draws a list of times and gives back the one chosen, while the value stays with the caller. The
 * select works with text, so each time is turned into a key and, on a choice, looked up again
 * among the options. The text that people read is written apart from the key and follows their
 * clock setting.
 */
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { formatScheduleTime } from "@/client/things/schedule/describe-schedule";
import type { TimeOfDay } from "@/client/things/schedule/schedule";

export interface TimeOption {
  readonly time: TimeOfDay;
  readonly disabled?: boolean;
}

export interface WindowTimeSelectProps {
  readonly value: TimeOfDay;
  readonly options: readonly TimeOption[];
  readonly onChange: (time: TimeOfDay) => void;
  readonly disabled?: boolean;
  readonly analyticsId: string;
  readonly optionAnalyticsId?: string;
  /** Names the control. */
  readonly "aria-label": string;
}

/** Chooses one of some times of the day. It also shows a time that isn't among them. */
export function WindowTimeSelect({
  value,
  options,
  onChange,
  disabled = false,
  analyticsId,
  optionAnalyticsId = `${analyticsId}-option`,
  "aria-label": name,
}: WindowTimeSelectProps) {
  const use24h = useUses24HourClock();
  const choose = (key: string | null) => {
    // The caller gets the option's own time, not one parsed from the key. A null key, or one that
    // fits no option, changes nothing.
    const option = options.find(({ time }) => keyOf(time) === key);
    if (option) onChange(option.time);
  };
  // The trigger writes the value itself instead of relying on a matching item, so 09:07 shows even
  // in a list of quarter hours.
  return (
    <Select value={keyOf(value)} disabled={disabled} onValueChange={choose}>
      <SelectTrigger
        aria-label={name}
        analyticsId={analyticsId}
        analyticsCategory="schedule"
        className="min-w-24 tabular-nums"
      >
        <SelectValue placeholder="Select time">
          {formatScheduleTime(value.hour, value.minute, use24h)}
        </SelectValue>
      </SelectTrigger>
      <SelectContent className="max-h-72 tabular-nums">
        {options.map(({ time, disabled: isDisabled = false }) => (
          <SelectItem
            key={keyOf(time)}
            value={keyOf(time)}
            disabled={isDisabled}
            analyticsId={optionAnalyticsId}
            analyticsCategory="schedule"
          >
            {formatScheduleTime(time.hour, time.minute, use24h)}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}

/**
 * Needs no padding, since keys are only compared with each other; the colon keeps 1:11 and 11:1
 * apart.
 */
function keyOf({ hour, minute }: TimeOfDay): string {
  return `${hour}:${minute}`;
}
