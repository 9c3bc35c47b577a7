/*
 * Turns a schedule into a short English phrase, from the form's settings or from a stored rule
 * that is parsed into them first. A raw rule, and a custom schedule with a time window, are tried
 * against the strict wording for days and times; when that gives null, a looser phrase or the
 * quoted rule stands in. The rest is worded straight from the frequency and the start date, whose
 * weekday and day of the month fill the labels.
 */
import type { DateTime } from "luxon";
import { parseRRuleMap } from "@/client/core/format/recurrence-rule";
import { buildRRule } from "./build-rrule";
import {
  ALL_DAYS,
  type CustomScheduleConfig,
  DAY_CODES,
  dayOfWeek,
  LONG_DAY_NAMES,
  type ScheduleConfig,
  type ScheduleFrequency,
  SHORT_DAY_NAMES,
  sortDaysByWeekStart,
  type TimeOfDay,
  WORKING_DAYS,
  weekOfMonth,
} from "./schedule";
import { parseScheduleTrigger, type StoredSchedule } from "./schedule-trigger";
import { parseNumberList, windowRunTimes } from "./time-window";

/** How many times of a day are listed one by one. */
const MAX_LISTED_TIMES = 6;

/** Says in a few words when a schedule runs: "Weekdays, 09:00". */
export function describeSchedule(schedule: ScheduleConfig | StoredSchedule, use24h = true): string {
  const config = "frequency" in schedule ? schedule : parseScheduleTrigger(schedule);
  const { startDate, startTime, rawRRule, frequency } = config;
  const time = formatScheduleTime(startTime.hour, startTime.minute, use24h);
  // Comes before the switch, because a raw rule says more than the frequency can.
  if (rawRRule !== undefined)
    return describeTimeOfDayRule(rawRRule, startTime, use24h) ?? `Custom schedule: ${rawRRule}`;
  switch (frequency) {
    case "once":
      return `Once ${formatScheduleDate(startDate)}, ${time}`;
    case "daily":
      return `Daily, ${time}`;
    case "weekdays":
      return `Weekdays, ${time}`;
    case "weekly":
      return `Weekly ${SHORT_DAY_NAMES[dayOfWeek(startDate)]}, ${time}`;
    case "monthly":
      return `Monthly on the ${weekdayOfMonth(startDate)}, ${time}`;
    case "annually":
      return `Every ${startDate.toFormat("MMMM d")}, ${time}`;
    case "custom":
      return describeWindow(config, use24h) ?? describeCustomSchedule(config.customConfig, startDate, time);
  }
}

/**
 * Null when the settings yield no window times, so that the caller words the custom schedule
 * without them. The rule built from the settings is described first, so a window and a stored rule
 * of the same days and times read alike; every 15 minutes has too many times for that and reads
 * from the first to the last run instead.
 */
function describeWindow(config: ScheduleConfig, use24h: boolean): string | null {
  const { customConfig, startDate, startTime } = config;
  const times = customConfig && windowRunTimes(customConfig);
  if (!times) return null;
  const write = (hour = 0, minute = 0) => formatScheduleTime(hour, minute, use24h);
  const first = write(times.hours[0], times.minutes[0]);
  // The last run, not the end of the window: every hour from 09:00 until 17:45 ends at 17:00.
  const last = write(times.hours.at(-1), times.minutes.at(-1));
  return (
    describeTimeOfDayRule(buildRRule(config), startTime, use24h) ??
    `${describeCustomSchedule(customConfig, startDate, first)} from ${first} to ${last}`
  );
}

export function describeCustomSchedule(
  config: CustomScheduleConfig | undefined,
  startDate: DateTime,
  time: string,
): string {
  if (!config) return `At ${time}`;
  const { interval, unit, daysOfWeek = [] } = config;
  const often = interval === 1 ? `Every ${unit}` : `Every ${interval} ${unit}s`;
  // For minutes and hours, no days and all seven mean the same, so neither is spelled out.
  const isSomeDays = daysOfWeek.length > 0 && daysOfWeek.length < ALL_DAYS.length;
  switch (unit) {
    case "minute":
    case "hour":
      return isSomeDays ? `${often} on ${listDays(daysOfWeek, SHORT_DAY_NAMES)}` : often;
    case "week":
      return daysOfWeek.length > 0
        ? `${often} on ${listDays(daysOfWeek, LONG_DAY_NAMES)} at ${time}`
        : `${often} at ${time}`;
    case "month":
      return `${often} on the ${ordinalSuffix(startDate.day)} at ${time}`;
    default:
      return `${often} at ${time}`;
  }
}

/**
 * Another key, such as COUNT, UNTIL or BYMONTHDAY, would change the runs in a way the text doesn't
 * mention, so its presence rules the short wording out. WKST may stay: it makes no difference
 * while the interval is 1.
 */
const TIME_OF_DAY_KEYS = new Set(["FREQ", "INTERVAL", "BYDAY", "BYHOUR", "BYMINUTE", "BYSECOND", "WKST"]);

/** Describes a rule that says only on which days and at which times something runs. Null for any other rule. */
export function describeTimeOfDayRule(rule: string, startTime: TimeOfDay, use24h = true): string | null {
  const parts = parseRRuleMap(rule);
  const frequency = parts.get("FREQ");
  // A weekly rule without BYDAY takes its day from the start date, which isn't passed in here.
  const isByDay = frequency === "DAILY" || (frequency === "WEEKLY" && parts.has("BYDAY"));
  const isEveryTime = (parts.get("INTERVAL") ?? "1") === "1" && (parts.get("BYSECOND") ?? "0") === "0";
  if (!isByDay || !isEveryTime || ![...parts.keys()].every((key) => TIME_OF_DAY_KEYS.has(key))) return null;

  const days = plainDays(parts.get("BYDAY"));
  // Without BYHOUR or BYMINUTE the start time fills in: FREQ=DAILY that starts at nine reads
  // "Daily, 09:00".
  const hours = parseNumberList(parts.get("BYHOUR"), 23, startTime.hour);
  const minutes = parseNumberList(parts.get("BYMINUTE"), 59, startTime.minute);
  if (!days || !hours || !minutes) return null;

  const label = describeDays(days);
  const times = hours.flatMap((hour) => minutes.map((minute) => formatScheduleTime(hour, minute, use24h)));
  if (times.length === 1) return `${label}, ${times[0]}`;
  // Hours 9, 10, 11 match 9 + 0, 9 + 1, 9 + 2 and read as a range however many they are; 9, 11, 13
  // fail at the second and are listed. A single time has already returned.
  const isHourly = minutes.length === 1 && hours.every((hour, index) => hour === (hours[0] ?? 0) + index);
  if (isHourly) return `${label}, hourly ${times[0]}–${times.at(-1)}`;
  return times.length <= MAX_LISTED_TIMES ? `${label} at ${times.join(", ")}` : null;
}

/** Null when a day isn't just that day of the week: "2MO". */
function plainDays(byDay: string | undefined): readonly number[] | null {
  if (!byDay) return ALL_DAYS;
  // "2MO" isn't among the codes and gives -1, which makes the whole list null.
  const days = byDay.split(",").map((code) => DAY_CODES.indexOf(code.toUpperCase()));
  // Duplicates go, since describeDays tells "Daily" and "Weekdays" by the length of the list.
  return days.includes(-1) ? null : [...new Set(days)];
}

function describeDays(days: readonly number[]): string {
  if (days.length === ALL_DAYS.length) return "Daily";
  if (days.length === WORKING_DAYS.length && WORKING_DAYS.every((day) => days.includes(day)))
    return "Weekdays";
  const names = listDays(days, SHORT_DAY_NAMES);
  return days.length === 1 ? `Weekly ${names}` : `Weekly on ${names}`;
}

function listDays(days: readonly number[], names: readonly string[]): string {
  return sortDaysByWeekStart(days)
    .map((day) => names[day])
    .join(", ");
}

/** "09:05", or "9:05 AM" on a 12-hour clock. */
export function formatScheduleTime(hour: number, minute: number, use24h = true): string {
  const minutes = String(minute).padStart(2, "0");
  if (use24h) return `${String(hour).padStart(2, "0")}:${minutes}`;
  // Hours 0 and 12 both leave 0, which becomes 12; 17 leaves 5.
  return `${hour % 12 || 12}:${minutes} ${hour < 12 ? "AM" : "PM"}`;
}

/** "December 22, 2026". */
export function formatScheduleDate(date: DateTime): string {
  return date.toFormat("MMMM d, yyyy");
}

/**
 * English ordinals fall into just these four groups: 21 is "one", 22 "two", 23 "few", and 11 to 13
 * are "other".
 */
const SUFFIXES: Readonly<Record<string, string>> = { one: "st", two: "nd", few: "rd", other: "th" };
const ordinals = new Intl.PluralRules("en", { type: "ordinal" });

export function ordinalSuffix(number: number): string {
  return `${number}${SUFFIXES[ordinals.select(number)]}`;
}

/** "3rd Monday". */
function weekdayOfMonth(date: DateTime): string {
  return `${ordinalSuffix(weekOfMonth(date))} ${LONG_DAY_NAMES[dayOfWeek(date)]}`;
}

export interface FrequencyOption {
  readonly value: ScheduleFrequency;
  readonly label: string;
}

/** How often something can run that begins on a certain day. */
export function getFrequencyOptions(startDate: DateTime): readonly FrequencyOption[] {
  return [
    { value: "once", label: "Once" },
    { value: "daily", label: "Daily" },
    { value: "weekly", label: `Weekly on ${LONG_DAY_NAMES[dayOfWeek(startDate)]}s` },
    { value: "weekdays", label: "Every weekday (Monday to Friday)" },
    { value: "monthly", label: `Monthly on the ${weekdayOfMonth(startDate)}` },
    { value: "annually", label: `Annually on ${startDate.toFormat("MMMM d")}` },
    { value: "custom", label: "Custom" },
  ];
}
