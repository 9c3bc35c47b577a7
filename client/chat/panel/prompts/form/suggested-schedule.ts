import { DateTime } from "luxon";
import { parseRRuleMap } from "@/client/core/format/recurrence-rule";
import { parseRRule } from "@/client/things/schedule/parse-rrule";
import { DAY_CODES, dayOfWeek, getLocalTimeZone } from "@/client/things/schedule/schedule";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";

/** The hour at which a suggested schedule begins: people are at work by then. */
const FIRST_HOUR = 9;
const DAYS_PER_YEAR = 366;

/** The assistant's rule as a schedule that begins on the morning of its first day from tomorrow on. */
export function suggestedSchedule(
  rruleExpression: string,
  now: DateTime = DateTime.now(),
): StoredSchedule & { readonly start_at: string | null } {
  const tomorrow = now.plus({ days: 1 }).startOf("day").set({ hour: FIRST_HOUR });
  const days = Array.from({ length: DAYS_PER_YEAR }, (_, index) => tomorrow.plus({ days: index }));
  const start = days.find((day) => fallsOn(rruleExpression, day)) ?? tomorrow;
  return { rrule_expression: rruleExpression, timezone: getLocalTimeZone(), start_at: start.toISO() };
}

function fallsOn(rule: string, day: DateTime): boolean {
  const parts = parseRRuleMap(rule);
  const weekdays = parts.get("FREQ") === "WEEKLY" ? parts.get("BYDAY")?.split(",") : undefined;
  if (weekdays) return weekdays.includes(DAY_CODES[dayOfWeek(day)] ?? "");
  return parseRRule(rule, day.zoneName ?? undefined, day).startDate.hasSame(day, "day");
}
