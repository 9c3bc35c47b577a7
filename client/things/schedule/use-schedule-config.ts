import { useEffect, useEffectEvent, useState } from "react";
import type { ScheduleConfig, ScheduleFrequency } from "./schedule";
import { scheduleProblem } from "./schedule-problem";
import { type StoredSchedule, scheduleConfigFromTrigger, toScheduleTrigger } from "./schedule-trigger";

export interface ScheduleConfigOptions {
  /** What the form begins with. Later ones are not heeded. */
  readonly initialValue?: StoredSchedule | null | undefined;
  /**
   * Hears of the schedule at once and after every change: of nothing while it can't be saved, which the form explains.
   * One that nobody has changed comes back to the letter.
   */
  readonly onChange: (schedule: StoredSchedule | undefined) => void;
  /** A frequency that isn't the user's to choose. */
  readonly controlledFrequency?: ScheduleFrequency | undefined;
}

/** What the forms of a schedule edit, and how it is stored. */
export function useScheduleConfig({ initialValue, onChange, controlledFrequency }: ScheduleConfigOptions) {
  const [initial] = useState(() => ({
    trigger: initialValue,
    config: scheduleConfigFromTrigger(initialValue),
  }));
  const [config, setConfig] = useState(initial.config);
  if (controlledFrequency && config.frequency !== controlledFrequency)
    setConfig(withFrequency(config, controlledFrequency));

  const report = useEffectEvent(onChange);
  useEffect(() => {
    const untouched = config === initial.config ? initial.trigger : undefined;
    report(scheduleProblem(config) ? undefined : (untouched ?? toScheduleTrigger(config)));
  }, [config, initial]);

  return {
    config,
    /** Takes another day, time or zone. A stored rule that can't be edited stays. */
    updateConfig: (changes: Partial<Pick<ScheduleConfig, "startDate" | "startTime" | "timezone">>) =>
      setConfig((current) => ({ ...current, ...changes })),
    /** Takes how often it runs, in place of whatever rule was stored. */
    updateSchedule: ({
      frequency,
      ...changes
    }: Partial<Pick<ScheduleConfig, "frequency" | "customConfig">>) =>
      setConfig((current) => {
        const changed = { ...current, ...changes, rawRRule: undefined };
        return frequency ? withFrequency(changed, frequency) : changed;
      }),
  };
}

/** Only custom schedules show their end: no other may keep one that nobody sees. */
function withFrequency(config: ScheduleConfig, frequency: ScheduleFrequency): ScheduleConfig {
  if (frequency === config.frequency) return config;
  const { customConfig } = config;
  return {
    ...config,
    frequency,
    customConfig: customConfig && {
      ...customConfig,
      endType: "never",
      endDate: undefined,
      endOccurrences: undefined,
    },
  };
}
