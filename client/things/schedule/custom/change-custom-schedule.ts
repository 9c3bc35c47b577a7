import {
  ALL_DAYS,
  type CustomScheduleConfig,
  type ScheduleUnit,
  WORKING_DAYS,
} from "@/client/things/schedule/schedule";

const WITHIN_DAYS: readonly ScheduleUnit[] = ["minute", "hour"];
const ON_DAYS: readonly ScheduleUnit[] = ["minute", "hour", "week"];
const DEFAULT_OCCURRENCES = 10;

export function changeUnit(config: CustomScheduleConfig, unit: ScheduleUnit): CustomScheduleConfig {
  const isWithinDays = WITHIN_DAYS.includes(config.unit) && WITHIN_DAYS.includes(unit);
  // Steps of minutes would be far too wide as steps of hours.
  const interval = config.timeWindow && config.unit === "minute" && unit === "hour" ? 1 : config.interval;
  const chosenDays = config.daysOfWeek?.length ? config.daysOfWeek : WORKING_DAYS;
  const daysOfWeek = isWithinDays ? config.daysOfWeek : chosenDays;
  return { ...config, unit, interval, daysOfWeek: ON_DAYS.includes(unit) ? daysOfWeek : undefined };
}

/** The days that are shown as chosen: what runs within days runs on all of them unless some are chosen. */
export function shownDays({ unit, daysOfWeek }: CustomScheduleConfig): readonly number[] {
  if (daysOfWeek?.length) return daysOfWeek;
  return WITHIN_DAYS.includes(unit) ? ALL_DAYS : [];
}

export function changeEnd(
  config: CustomScheduleConfig,
  endType: CustomScheduleConfig["endType"],
): CustomScheduleConfig {
  const { endOccurrences } = config;
  // The count that is shown is the one that holds.
  return {
    ...config,
    endType,
    endOccurrences: endType === "occurrences" ? (endOccurrences ?? DEFAULT_OCCURRENCES) : endOccurrences,
  };
}
