/*
 * Turns the text of a rule into the settings of the schedule form. The text is first read into a
 * Rule, which is then sorted under one of the form's frequencies. The first day is worked out from
 * the same Rule and the current time, and the details are filled in only for a custom schedule. A
 * caller that wants the same answer each time has to pass both the zone and the time.
 */
import { DateTime } from "luxon";
import { parseRRuleMap } from "@/client/core/format/recurrence-rule";
import { readRuleEnd } from "./rule-end";
import {
  type CustomScheduleConfig,
  DAY_CODES,
  dayOfWeek,
  getLocalTimeZone,
  type ScheduleConfig,
  type ScheduleFrequency,
  type ScheduleUnit,
  WORKING_DAYS,
} from "./schedule";
import { timeWindowFromRule } from "./time-window";

const DEFAULT_START_TIME = { hour: 9, minute: 0 };
const POSITION = /^[+-]?\d+/;

/**
 * DAILY is absent because a frequency not found here becomes "day".
 */
const UNITS: Readonly<Record<string, ScheduleUnit>> = {
  MINUTELY: "minute",
  HOURLY: "hour",
  WEEKLY: "week",
  MONTHLY: "month",
  YEARLY: "year",
};

interface Rule {
  readonly frequency: string | undefined;
  readonly interval: number;
  readonly count: number | undefined;
  /**
   * Kept beside lastDay so that a rule whose end can't be read still counts as custom.
   */
  readonly until: string | undefined;
  readonly lastDay: DateTime | undefined;
  readonly byDay: string | undefined;
  readonly days: readonly number[];
  readonly monthDay: number | undefined;
  readonly month: number | undefined;
  readonly window: ReturnType<typeof timeWindowFromRule>;
}

/** What the editor shows of a rule. A rule says neither the first day nor the time of day: both are guessed. */
export function parseRRule(
  text: string,
  timezone: string = getLocalTimeZone(),
  now: DateTime = DateTime.now(),
): ScheduleConfig {
  const rule = readRule(text, timezone);
  const frequency = classifyRRule(rule);
  return {
    startDate: inferStartDate(rule, now.setZone(timezone)),
    startTime: DEFAULT_START_TIME,
    timezone,
    frequency,
    customConfig: frequency === "custom" ? customConfigFromRule(rule) : undefined,
  };
}

function readRule(text: string, timezone: string): Rule {
  const parts = parseRRuleMap(text);
  return {
    frequency: parts.get("FREQ"),
    interval: Math.max(1, wholeNumber(parts.get("INTERVAL")) ?? 1),
    count: wholeNumber(parts.get("COUNT")),
    until: parts.get("UNTIL"),
    lastDay: readRuleEnd(parts.get("UNTIL") ?? "", timezone),
    byDay: parts.get("BYDAY"),
    days: dayList(parts.get("BYDAY")),
    monthDay: wholeNumber(parts.get("BYMONTHDAY")),
    month: wholeNumber(parts.get("BYMONTH")),
    window: timeWindowFromRule(parts),
  };
}

function wholeNumber(text: string | undefined): number | undefined {
  const number = Number.parseInt(text ?? "", 10);
  return Number.isNaN(number) ? undefined : number;
}

/**
 * "3MO" and "-1FR" count as MO and FR; unknown codes and duplicates fall out. The order stays, and
 * inferStartDate goes by the first.
 */
function dayList(byDay = ""): number[] {
  const days = byDay.split(",").map((item) => DAY_CODES.indexOf(item.replace(POSITION, "")));
  return [...new Set(days.filter((day) => day >= 0))];
}

function classifyRRule(rule: Rule): ScheduleFrequency {
  const { frequency, days, byDay = "" } = rule;
  // Must come first, as the next line makes a rule with any count custom.
  if (rule.count === 1) return "once";
  if (rule.window || rule.interval !== 1 || rule.count !== undefined || rule.until) return "custom";
  if (frequency === "DAILY") return "daily";
  if (frequency === "WEEKLY" && isWorkingDays(days)) return "weekdays";
  if (frequency === "WEEKLY" && days.length === 1) return "weekly";
  // A position from the start of the month, as in "3MO". The last Friday, "-1FR", doesn't match
  // and stays custom.
  if (frequency === "MONTHLY" && /^\d/.test(byDay)) return "monthly";
  if (frequency === "YEARLY" && rule.month !== undefined && rule.monthDay !== undefined) return "annually";
  return "custom";
}

function isWorkingDays(days: readonly number[]): boolean {
  return days.length === WORKING_DAYS.length && WORKING_DAYS.every((day) => days.includes(day));
}

function customConfigFromRule({
  frequency,
  interval,
  days,
  count,
  lastDay,
  window,
}: Rule): CustomScheduleConfig {
  const unit = UNITS[frequency ?? ""] ?? "day";
  // In a monthly or yearly rule the days may carry positions, as in "3MO", which dayList has
  // dropped.
  const hasDays = days.length > 0 && (unit === "week" || unit === "hour" || unit === "minute");
  // Order matters: the window's fields win over interval and unit, and a count or a last day over
  // "never". With both, the count wins.
  return {
    interval,
    unit,
    ...window,
    ...(hasDays && { daysOfWeek: days }),
    endType: "never",
    ...(count
      ? { endType: "occurrences", endOccurrences: count }
      : lastDay && { endType: "date", endDate: lastDay }),
  };
}

function inferStartDate({ frequency, byDay = "", days, month, monthDay }: Rule, now: DateTime): DateTime {
  const [firstDay] = days;
  // Moves by the difference of the day numbers: from Wednesday, 3, to Friday, 5, is 2 days on.
  if (frequency === "WEEKLY" && firstDay !== undefined) return now.plus({ days: firstDay - dayOfWeek(now) });

  const position = Number.parseInt(byDay, 10);
  if (frequency === "MONTHLY" && position && firstDay !== undefined) {
    const first = now.set({ day: 1 });
    // Adding 7 keeps the result from going negative. For "3MO" in December 2026, which begins on a
    // Tuesday, (1 - 2 + 7) % 7 is 6, so the first Monday is the 7th, and 14 days more give the
    // 21st.
    const daysToFirst = (firstDay - dayOfWeek(first) + 7) % 7;
    return first.plus({ days: daysToFirst + (position - 1) * 7 });
  }
  if (monthDay === undefined) return now;
  if (frequency === "YEARLY" && month !== undefined) return nextDate(now, { month, day: monthDay }, "years");
  if (frequency === "MONTHLY") return nextDate(now, { day: monthDay }, "months");
  return now;
}

/** How many years may lie between two 29ths of February. */
const MAX_STEPS = 8;

/** The next day of that date, today included: some months have no 31st. */
function nextDate(now: DateTime, date: { month?: number; day: number }, step: "months" | "years"): DateTime {
  // From March 2096 the next February 29 is in 2104, at the eighth step, as 2100 is no leap year.
  for (let steps = 0; steps <= MAX_STEPS; steps++) {
    const { year, month } = now.set({ day: 1 }).plus({ [step]: steps });
    // luxon marks February 30 as invalid instead of moving it into March, so such a month is
    // skipped.
    const found = DateTime.fromObject({ year, month, ...date }, { zone: now.zone });
    if (found.isValid && found >= now.startOf("day")) return found;
  }
  // Reached for a day that no month has, such as 32.
  return now;
}
