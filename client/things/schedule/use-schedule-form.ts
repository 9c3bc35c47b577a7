import { useId } from "react";
import { DEFAULT_CUSTOM_CONFIG, type ScheduleFrequency } from "./schedule";
import { scheduleProblem } from "./schedule-problem";
import { type ScheduleConfigOptions, useScheduleConfig } from "./use-schedule-config";

const TIMEZONE_ID = "schedule-timezone";

export interface ScheduleEditorProps extends Pick<ScheduleConfigOptions, "initialValue" | "onChange"> {
  readonly className?: string;
  /** Keeps clicks from what stands around the form. */
  readonly stopClickPropagation?: boolean;
  /** A frequency that isn't the user's to choose. */
  readonly frequency?: ScheduleFrequency | undefined;
}

type ScheduleFormOptions = Omit<ScheduleEditorProps, "className" | "stopClickPropagation">;

/** What each control of a schedule's form shows and does. The forms differ in how they lay them out. */
export function useScheduleForm({ initialValue, onChange, frequency: fixedFrequency }: ScheduleFormOptions) {
  const id = useId();
  const { config, updateConfig, updateSchedule } = useScheduleConfig({
    initialValue,
    onChange,
    controlledFrequency: fixedFrequency,
  });
  const { startDate, startTime, timezone, customConfig = DEFAULT_CUSTOM_CONFIG, rawRRule: rule } = config;
  const isStoredRule = rule !== undefined;
  return {
    frequency: {
      id: `${id}-frequency`,
      value: isStoredRule ? "custom" : config.frequency,
      onChange: (frequency: ScheduleFrequency) => updateSchedule({ frequency }),
      startDate,
    },
    date: {
      id: `${id}-start`,
      value: startDate,
      onChange: (day: typeof startDate) => updateConfig({ startDate: day }),
      analyticsId: "schedule-date-picker",
    },
    time: {
      value: startTime,
      onChange: (time: typeof startTime) => updateConfig({ startTime: time }),
    },
    timezone: {
      id: TIMEZONE_ID,
      value: timezone,
      onChange: (zone: string) => updateConfig({ timezone: zone }),
    },
    /** There while a rule is stored that the form can't say. */
    storedRule: isStoredRule ? { rule, startTime } : undefined,
    /** There while the user sets the steps. */
    custom:
      !isStoredRule && config.frequency === "custom"
        ? {
            value: customConfig,
            onChange: (next: typeof customConfig) => updateSchedule({ customConfig: next }),
            showTimeWindow: true,
          }
        : undefined,
    problem: scheduleProblem(config),
  } as const;
}
