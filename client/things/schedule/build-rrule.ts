/*
 * Writes a schedule's settings as a recurrence rule: the parts for the frequency come first, then
 * those for the end, joined by semicolons. The start date supplies the weekday, day of the month
 * or month that a frequency needs. A raw rule skips all of this and is returned as it is.
 */
import type { DateTime } from "luxon";
import { writeRuleEnd } from "./rule-end";
import {
  ALL_DAYS,
  type CustomScheduleConfig,
  DAY_CODES,
  dayOfWeek,
  type ScheduleConfig,
  weekOfMonth,
} from "./schedule";
import { windowRunTimes } from "./time-window";

/** The recurrence rule that says what was set up. */
export function buildRRule(config: ScheduleConfig): string {
  if (config.rawRRule !== undefined) return config.rawRRule;
  return [...frequencyParts(config), ...endParts(config)].join(";");
}

function frequencyParts({ frequency, startDate, customConfig }: ScheduleConfig): readonly string[] {
  const { month, day } = startDate;
  switch (frequency) {
    case "once":
      // The count is the whole end of this rule; `endParts` adds nothing for "once", as a rule may
      // not hold both COUNT and UNTIL.
      return ["FREQ=DAILY", "COUNT=1"];
    case "daily":
      return ["FREQ=DAILY"];
    case "weekdays":
      return ["FREQ=WEEKLY", "BYDAY=MO,TU,WE,TH,FR"];
    case "weekly":
      return ["FREQ=WEEKLY", `BYDAY=${dayCode(startDate)}`];
    case "monthly":
      // Goes by weekday, not by date: week 2 and a Tuesday give BYDAY=2TU.
      return ["FREQ=MONTHLY", `BYDAY=${weekOfMonth(startDate)}${dayCode(startDate)}`];
    case "annually":
      return ["FREQ=YEARLY", `BYMONTH=${month}`, `BYMONTHDAY=${day}`];
    case "custom":
      return customConfig ? customRuleParts(customConfig, startDate) : ["FREQ=DAILY"];
  }
}

function customRuleParts(config: CustomScheduleConfig, startDate: DateTime): string[] {
  const { unit, daysOfWeek = [] } = config;
  // A step of 1 is what a rule means without INTERVAL, so it is left out.
  const interval = config.interval > 1 ? [`INTERVAL=${config.interval}`] : [];
  // Sorts a copy by number, which leaves the config's own array as it was. In a template the codes
  // are joined by commas, as in BYDAY=MO,WE.
  const codes = daysOfWeek.toSorted((one, other) => one - other).map((day) => DAY_CODES[day]);
  // All seven days say no more than none.
  const someDays = codes.length > 0 && codes.length < ALL_DAYS.length ? [`BYDAY=${codes}`] : [];
  switch (unit) {
    case "minute":
    case "hour": {
      const times = windowRunTimes(config);
      if (!times) return [unit === "minute" ? "FREQ=MINUTELY" : "FREQ=HOURLY", ...interval, ...someDays];
      // The run times are listed outright, so the interval must stay out: INTERVAL=2 would now
      // skip days or weeks. Each hour pairs with each minute, so hours 9,10 and minutes 0,30 run
      // at 9:00, 9:30, 10:00 and 10:30.
      const frequency = someDays.length > 0 ? "FREQ=WEEKLY" : "FREQ=DAILY";
      return [frequency, ...someDays, `BYHOUR=${times.hours}`, `BYMINUTE=${times.minutes}`];
    }
    case "day":
      return ["FREQ=DAILY", ...interval];
    case "week":
      // Always names its days, even all seven, and takes the start date's weekday when none are
      // chosen.
      return ["FREQ=WEEKLY", ...interval, `BYDAY=${codes.length > 0 ? codes : dayCode(startDate)}`];
    case "month":
      // Unlike the "monthly" frequency this goes by date, so a start on the 31st skips the shorter
      // months.
      return ["FREQ=MONTHLY", ...interval, `BYMONTHDAY=${startDate.day}`];
    case "year":
      return ["FREQ=YEARLY", ...interval, `BYMONTH=${startDate.month}`, `BYMONTHDAY=${startDate.day}`];
  }
}

function endParts({ frequency, timezone, customConfig }: ScheduleConfig): readonly string[] {
  // A custom config's end also holds for the preset frequencies, such as "daily".
  if (!customConfig || frequency === "once") return [];
  const { endType, endDate, endOccurrences } = customConfig;
  // An end that was chosen but not filled in falls through, and the rule has no end.
  if (endType === "date" && endDate) return [`UNTIL=${writeRuleEnd(endDate, timezone)}`];
  if (endType === "occurrences" && endOccurrences) return [`COUNT=${endOccurrences}`];
  return [];
}

function dayCode(date: DateTime): string {
  return DAY_CODES[dayOfWeek(date)] ?? "";
}
