import type { DateTime } from "luxon";
import { describeRecurrenceRule, parseRRuleMap } from "@/client/core/format/recurrence-rule";

const DAY_CODES = ["MO", "TU", "WE", "TH", "FR", "SA", "SU"];
const WEEK_DAYS = 7;
const ORDINALS = ["1st", "2nd", "3rd", "4th", "5th"];
const PREFIX = "RRULE:";

/** How often something can happen that begins on a certain day. */
export interface Frequency {
  readonly value: string;
  readonly label: string;
  readonly rule: string | null;
}

/** Parts of a rule that say what is so anyway. */
const SILENT_PARTS = new Set(["INTERVAL=1", "WKST=MO", "WKST=SU"]);

export function frequenciesFrom(start: DateTime): readonly Frequency[] {
  const code = DAY_CODES[start.weekday - 1] ?? "";
  const week = Math.ceil(start.day / WEEK_DAYS);
  const weekday = start.toFormat("cccc");
  return [
    { value: "never", label: "Does not repeat", rule: null },
    { value: "daily", label: "Daily", rule: "FREQ=DAILY" },
    { value: "weekly", label: `Weekly on ${weekday}s`, rule: `FREQ=WEEKLY;BYDAY=${code}` },
    {
      value: "weekdays",
      label: "Every weekday (Monday to Friday)",
      rule: "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR",
    },
    {
      value: "monthly",
      label: `Monthly on the ${ORDINALS[week - 1]} ${weekday}`,
      rule: `FREQ=MONTHLY;BYDAY=${week}${code}`,
    },
    {
      value: "annually",
      label: `Annually on ${start.toFormat("MMMM d")}`,
      rule: `FREQ=YEARLY;BYMONTH=${start.month};BYMONTHDAY=${start.day}`,
    },
  ];
}

/** The choice that says what a stored rule does, and that rule itself where no choice does. */
export function frequencyOf(rule: string | null, start: DateTime): Frequency {
  const meaning = ruleMeaning(rule);
  const known = frequenciesFrom(start).find((frequency) => ruleMeaning(frequency.rule) === meaning);
  return known ?? { value: "stored", label: describeRecurrenceRule(rule ?? ""), rule };
}

/** The rule for a new first day: what happened every Monday then happens every Tuesday. */
export function ruleOnDay(rule: string | null, from: DateTime, to: DateTime): string | null {
  const { value } = frequencyOf(rule, from);
  const moved = frequenciesFrom(to).find((frequency) => frequency.value === value);
  return moved ? likeBefore(moved.rule, rule) : rule;
}

/** Some systems write a word in front of their rules. */
export function likeBefore(rule: string | null, before: string | null): string | null {
  return rule && before?.startsWith(PREFIX) ? PREFIX + rule : rule;
}

function ruleMeaning(rule: string | null): string {
  return [...parseRRuleMap(rule ?? "")]
    .map(([key, value]) => `${key}=${value.toUpperCase().split(",").sort().join()}`)
    .filter((part) => !SILENT_PARTS.has(part))
    .sort()
    .join(";");
}
