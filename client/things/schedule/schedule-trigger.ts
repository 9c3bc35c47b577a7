/*
 * Translates between a stored trigger and the settings that the editor works on. Reading checks
 * itself: the parsed settings are built into a rule again, and if that differs in meaning from the
 * stored rule, the stored text is kept in rawRRule. Writing joins day, time and zone into one
 * moment beside the rule.
 */
import { DateTime, IANAZone } from "luxon";
import type { ScheduleTriggerWrite } from "@/api/types";
import { parseRRuleMap } from "@/client/core/format/recurrence-rule";
import { buildRRule } from "./build-rrule";
import { parseRRule } from "./parse-rrule";
import { endingDay } from "./rule-end";
import {
  DEFAULT_CUSTOM_CONFIG,
  defaultScheduleConfig,
  getLocalTimeZone,
  type ScheduleConfig,
  type TimeOfDay,
} from "./schedule";

/** What a trigger stores of its schedule. */
export type StoredSchedule = Pick<ScheduleTriggerWrite, "rrule_expression" | "timezone" | "start_at">;

/** What the editor begins with: the stored schedule, or one that suits most. */
export function scheduleConfigFromTrigger(
  trigger: StoredSchedule | null | undefined,
  now: DateTime = DateTime.now(),
): ScheduleConfig {
  if (!trigger) return defaultScheduleConfig(now);
  const config = parseScheduleTrigger(trigger, now);
  return { ...config, customConfig: config.customConfig ?? DEFAULT_CUSTOM_CONFIG };
}

export function parseScheduleTrigger(
  { rrule_expression, timezone, start_at }: StoredSchedule,
  now: DateTime = DateTime.now(),
): ScheduleConfig {
  const zone = timezone && IANAZone.isValidZone(timezone) ? timezone : getLocalTimeZone();
  const parsed = parseRRule(rrule_expression, zone, now);
  const start = DateTime.fromISO(start_at ?? "", { zone });
  const { hour, minute } = start;
  // If start_at can't be read as a date, the start that parseRRule chose stands.
  const config = start.isValid ? { ...parsed, startDate: start, startTime: { hour, minute } } : parsed;
  // With a start at 09:30, "FREQ=DAILY;BYHOUR=9;BYMINUTE=30" equals plain "FREQ=DAILY"; with a
  // start at 10:00 it doesn't, and the rule is kept raw.
  const isSame =
    canonicalRRule(rrule_expression, config.startTime, zone) ===
    canonicalRRule(buildRRule(config), config.startTime, zone);
  return isSame ? config : { ...config, rawRRule: rrule_expression };
}

export function toScheduleTrigger(config: ScheduleConfig): Required<StoredSchedule> {
  const { startDate, startTime, timezone } = config;
  // The zone changes before the time is set, so the picked day stays and the hour counts in the
  // schedule's zone.
  const start = startDate.setZone(timezone, { keepLocalTime: true }).set({ ...startTime, second: 0 });
  return { rrule_expression: buildRRule(config), timezone, start_at: start.toISO() };
}

/** A form that is the same for rules that mean the same. */
export function canonicalRRule(rule: string, startTime: TimeOfDay, timezone = getLocalTimeZone()): string {
  const parts = parseRRuleMap(rule);
  const frequency = parts.get("FREQ")?.toUpperCase();
  // Parts dropped because they repeat a default or the start time. In an hourly rule BYHOUR limits
  // the runs, so there it counts.
  const saysNothing: Readonly<Record<string, (value: string) => boolean>> = {
    INTERVAL: (value) => value === "1",
    BYSECOND: (value) => value === "0",
    BYHOUR: (value) => frequency !== "HOURLY" && frequency !== "MINUTELY" && isNumber(value, startTime.hour),
    BYMINUTE: (value) => frequency !== "MINUTELY" && isNumber(value, startTime.minute),
  };
  return [...parts]
    .filter(([key, value]) => !saysNothing[key]?.(value))
    .map(([key, value]) => [key, (key === "UNTIL" && endingDay(value, timezone)) || value] as const)
    .map(([key, value]) => `${key}=${value.toUpperCase().split(",").sort()}`)
    .sort()
    .join(";");
}

function isNumber(text: string, number: number): boolean {
  // "09" matches 9, but a list such as "9,17" fails the pattern and stays in the rule.
  return /^\d{1,2}$/.test(text) && Number(text) === number;
}
