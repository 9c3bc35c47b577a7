import { DateTime } from "luxon";
import type { CustomScheduleConfig, ScheduleConfig } from "./schedule";

/** Why a schedule can't be saved as it is set: it would run for ever against its maker's will, or never. */
export function scheduleProblem(config: ScheduleConfig, now: DateTime = DateTime.now()): string | undefined {
  const { frequency, startDate, startTime, timezone, customConfig, rawRRule } = config;
  if (rawRRule !== undefined) return undefined;
  const start = startDate.setZone(timezone, { keepLocalTime: true }).set(startTime);
  if (frequency === "once") return start < now ? "This time has passed. Choose a later one." : undefined;
  if (frequency !== "custom" || !customConfig) return undefined;
  return endProblem(customConfig, DateTime.max(start, now.setZone(timezone)));
}

/** @param firstRun No run comes before it. */
export function endProblem(
  { endType, endDate }: CustomScheduleConfig,
  firstRun: DateTime,
): string | undefined {
  if (endType !== "date") return undefined;
  if (!endDate) return "Choose the date after which it ends.";
  const end = endDate.setZone(firstRun.zone, { keepLocalTime: true }).endOf("day");
  return end < firstRun ? "It would end before its first run. Choose a later date." : undefined;
}
