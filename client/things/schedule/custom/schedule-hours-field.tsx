/*
 * Lets a schedule that repeats by minutes or hours run all day or only between two times. The
 * presence of `timeWindow` in the config is the whole state: it selects the radio button and
 * decides whether the two time pickers are drawn. Each change goes up as a complete config.
 */
import { useId } from "react";
import { RadioGroup } from "@/client/kit/forms/radio-group";
import { FormRow } from "@/client/things/schedule/fields/form-rows";
import { WindowTimeSelect } from "@/client/things/schedule/fields/window-time-select";
import {
  type CustomScheduleConfig,
  DEFAULT_TIME_WINDOW,
  type TimeWindow,
} from "@/client/things/schedule/schedule";
import { stepTimes, windowStartOptions } from "@/client/things/schedule/time-window";
import { RadioChoice } from "./radio-choice";

interface ScheduleHoursFieldProps {
  readonly value: CustomScheduleConfig;
  readonly onChange: (config: CustomScheduleConfig) => void;
  readonly disabled?: boolean;
}

/** Limits what runs within days to some hours of them. */
export function ScheduleHoursField({ value, onChange, disabled = false }: ScheduleHoursFieldProps) {
  const labelId = useId();
  const { unit, interval, timeWindow } = value;
  // An undefined window means all day.
  const setWindow = (window: TimeWindow | undefined) => onChange({ ...value, timeWindow: window });
  // Choosing set times begins with the default window, not with one that was set before. The end
  // times on offer are counted in steps from the chosen start, so they change with the start, unit
  // and interval. Picking a new start keeps the old end here and leaves it to `onChange` to make
  // the two fit.
  return (
    <FormRow label="Hours" labelId={labelId} isTall>
      <RadioGroup
        aria-labelledby={labelId}
        value={timeWindow ? "window" : "all-day"}
        disabled={disabled}
        onValueChange={(choice) => setWindow(choice === "window" ? DEFAULT_TIME_WINDOW : undefined)}
      >
        <RadioChoice value="all-day" label="All day" />
        <RadioChoice value="window" label="Between set times" />
      </RadioGroup>
      {timeWindow && (
        <div className="flex flex-wrap items-center gap-2 pl-6">
          From
          <WindowTimeSelect
            aria-label="From"
            value={timeWindow.from}
            options={windowStartOptions(unit, interval, timeWindow.from)}
            onChange={(from) => setWindow({ ...timeWindow, from })}
            disabled={disabled}
            analyticsId="schedule-custom-window-start"
          />
          to
          <WindowTimeSelect
            aria-label="To"
            value={timeWindow.to}
            options={stepTimes(unit, timeWindow.from, interval).map((time) => ({ time }))}
            onChange={(to) => setWindow({ ...timeWindow, to })}
            disabled={disabled}
            analyticsId="schedule-custom-window-end"
          />
        </div>
      )}
    </FormRow>
  );
}
