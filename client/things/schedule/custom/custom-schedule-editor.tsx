/*
 * Edits a custom schedule: its step and unit, its days, its hours and its end. The component is
 * controlled, so each field builds a whole new config from `value` and hands it up. All of these
 * changes pass through one function that normalises the config before the parent gets it. Which
 * fields are drawn follows from the unit and the end type in that same config.
 */
import { useId } from "react";
import { RadioGroup } from "@/client/kit/forms/radio-group";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { FormRow, FormRows } from "@/client/things/schedule/fields/form-rows";
import { CUSTOM_UNITS, type CustomScheduleConfig } from "@/client/things/schedule/schedule";
import {
  MINUTE_WINDOW_INTERVALS,
  maxInterval,
  normalizeCustomConfig,
} from "@/client/things/schedule/time-window";
import { changeEnd, changeUnit, shownDays } from "./change-custom-schedule";
import { RadioChoice } from "./radio-choice";
import { ScheduleDayToggles } from "./schedule-day-toggles";
import { ScheduleEndDateField } from "./schedule-end-date-field";
import { ScheduleHoursField } from "./schedule-hours-field";
import { WholeNumberInput } from "./whole-number-input";

/**
 * The highest number of occurrences that the end field accepts.
 */
const MAX_OCCURRENCES = 999;

export interface CustomScheduleEditorProps {
  readonly value: CustomScheduleConfig;
  /**
   * Receives the whole normalised config, not just the part that changed, and must feed it back as
   * `value` for the change to show.
   */
  readonly onChange: (config: CustomScheduleConfig) => void;
  /** Offers to limit it to some hours of the day. */
  readonly showTimeWindow?: boolean;
  readonly disabled?: boolean;
  readonly className?: string;
}

/** Sets at which steps a schedule repeats, on which days, and when it ends. */
export function CustomScheduleEditor({
  value,
  onChange,
  showTimeWindow = false,
  disabled = false,
  className,
}: CustomScheduleEditorProps) {
  // Names the day toggles by the label of their row.
  const daysId = useId();
  const { unit } = value;
  // The only way out to the parent. A field that called `onChange` directly could hand up a config
  // whose parts don't fit together.
  const change = (config: CustomScheduleConfig) => onChange(normalizeCustomConfig(config));
  // Minutes and hours offer both days and hours of the day, weeks only days. An empty choice of
  // days is dropped, so the last chosen day cannot be switched off.
  const isWithinDays = unit === "hour" || unit === "minute";
  return (
    <FormRows className={className}>
      <FormRow label="Repeat every">
        <IntervalField value={value} onChange={change} disabled={disabled} />
        <UnitSelect value={value} onChange={change} disabled={disabled} />
      </FormRow>
      {(isWithinDays || unit === "week") && (
        <FormRow label="Repeat on" labelId={daysId}>
          <ScheduleDayToggles
            aria-labelledby={daysId}
            value={shownDays(value)}
            onChange={(daysOfWeek) => daysOfWeek.length > 0 && change({ ...value, daysOfWeek })}
            disabled={disabled}
          />
        </FormRow>
      )}
      {showTimeWindow && isWithinDays && (
        <ScheduleHoursField value={value} onChange={change} disabled={disabled} />
      )}
      <EndField value={value} onChange={change} disabled={disabled} />
    </FormRows>
  );
}

/**
 * Shared by the fields below, which get the normalising `change` as their `onChange`.
 */
interface FieldProps {
  readonly value: CustomScheduleConfig;
  readonly onChange: (config: CustomScheduleConfig) => void;
  readonly disabled: boolean;
}

function IntervalField({ value, onChange, disabled }: FieldProps) {
  const { interval, unit, timeWindow } = value;
  // Hides the browser's timer function of the same name within this component.
  const setInterval = (next: number) => onChange({ ...value, interval: next });
  // Any whole number up to `maxInterval` will do, except for minutes within a time window, which
  // have a fixed list of steps.
  if (unit !== "minute" || !timeWindow)
    return (
      <WholeNumberInput
        aria-label="Repeat every"
        analyticsId="schedule-custom-interval"
        analyticsCategory="schedule"
        value={interval}
        onChange={setInterval}
        max={maxInterval(value)}
        disabled={disabled}
      />
    );
  // An empty choice is ignored, so the interval always stays a number.
  return (
    <Select value={interval} disabled={disabled} onValueChange={(next) => next && setInterval(next)}>
      <SelectTrigger
        aria-label="Repeat every"
        analyticsId="schedule-custom-window-interval"
        analyticsCategory="schedule"
        className="min-w-16"
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {MINUTE_WINDOW_INTERVALS.map((step) => (
          <SelectItem
            key={step}
            value={step}
            analyticsId="schedule-custom-window-interval-option"
            analyticsCategory="schedule"
          >
            {step}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}

function UnitSelect({ value, onChange, disabled }: FieldProps) {
  // The words follow the interval, singular for 1 and plural for the rest.
  const units = CUSTOM_UNITS.map(({ value: unit, singular, plural }) => ({
    value: unit,
    label: value.interval === 1 ? singular : plural,
  }));
  // A new unit can change more than the unit. With a time window, 15 minutes becomes 1 hour rather
  // than 15, and going from hours without chosen days to weeks fills in the working days.
  return (
    <Select
      items={units}
      value={value.unit}
      disabled={disabled}
      onValueChange={(unit) => unit && onChange(changeUnit(value, unit))}
    >
      <SelectTrigger
        aria-label="Unit"
        analyticsId="schedule-custom-unit"
        analyticsCategory="schedule"
        className="min-w-28"
      >
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {units.map(({ value: unit, label }) => (
          <SelectItem
            key={unit}
            value={unit}
            analyticsId={`schedule-unit-${unit}`}
            analyticsCategory="schedule"
          >
            {label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}

function EndField({ value, onChange, disabled }: FieldProps) {
  const labelId = useId();
  // The fallback of 1 only matters for a config that arrives without a count, since `changeEnd`
  // fills in 10 when occurrences are chosen and none are set.
  const { endType, endDate, endOccurrences = 1 } = value;
  // The date and the count appear only under their own choice. `changeEnd` leaves both in the
  // config when the choice moves on, and `endParts` writes just the one that `endType` names.
  return (
    <FormRow label="Ends" labelId={labelId} isTall>
      <RadioGroup
        aria-labelledby={labelId}
        value={endType}
        disabled={disabled}
        onValueChange={(next) => onChange(changeEnd(value, next))}
      >
        <RadioChoice value="never" label="Never" />
        <RadioChoice value="date" label="After a specific date" />
        {endType === "date" && (
          <div className="pl-6">
            <ScheduleEndDateField
              value={endDate}
              onChange={(day) => onChange({ ...value, endDate: day })}
              disabled={disabled}
            />
          </div>
        )}
        <RadioChoice value="occurrences" label="After a set number of occurrences" />
        {endType === "occurrences" && (
          <div className="flex items-center gap-2 pl-6">
            <WholeNumberInput
              aria-label="Occurrences"
              analyticsId="schedule-end-occurrences"
              analyticsCategory="schedule"
              value={endOccurrences}
              onChange={(count) => onChange({ ...value, endOccurrences: count })}
              max={MAX_OCCURRENCES}
              disabled={disabled}
            />
            occurrences
          </div>
        )}
      </RadioGroup>
    </FormRow>
  );
}
