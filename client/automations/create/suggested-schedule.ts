/*
 * Turns a template's suggested schedule into a recurrence trigger with a first run. The start is
 * found in steps: go to tomorrow, wait for the wanted weekday, then set the time of day and
 * convert to a UTC string.
 */
import { DateTime } from "luxon";
import type { AutomationTemplate, ScheduleTriggerWrite } from "@/api/types";
import { getLocalTimeZone } from "@/client/things/schedule/schedule";

type SuggestedSchedule = NonNullable<AutomationTemplate["suggested_schedule"]>;

const DAYS_PER_WEEK = 7;
const MONDAY = 1;
const FRIDAY = 5;

/** What starts the automations of a template; one without a schedule waits to be mentioned. */
export function suggestedScheduleTrigger(
  { suggested_schedule: schedule }: Pick<AutomationTemplate, "suggested_schedule">,
  now: DateTime = DateTime.now(),
): ScheduleTriggerWrite | null {
  if (!schedule) return null;
  return {
    type: "rrule",
    rrule_expression: schedule.rrule_expression,
    timezone: getLocalTimeZone(),
    start_at: suggestedStartAt(schedule, now),
  };
}

/** Tomorrow at the earliest, so that there is time to look the automation over. */
export function suggestedStartAt(
  { suggested_start_day: day, suggested_start_time: time }: SuggestedSchedule,
  now: DateTime,
): string {
  // Calendar days in the zone of now, so a change of clocks doesn't move the hour.
  const tomorrow = now.plus({ days: 1 });
  // "08:00" gives 8 and 0; a time without minutes starts on the full hour.
  const [hour = 0, minute = 0] = time.split(":").map(Number);
  const start = tomorrow.plus({ days: daysToWait(day, tomorrow.weekday) }).set({ hour, minute });
  return start.startOf("minute").toJSDate().toISOString();
}

function daysToWait(day: SuggestedSchedule["suggested_start_day"], weekday: number): number {
  // Days from weekday to the wanted one, 0 to 6. From Saturday to Monday: (1 - 6 + 7) % 7 = 2.
  const daysUntil = (wanted: number) => (wanted - weekday + DAYS_PER_WEEK) % DAYS_PER_WEEK;
  switch (day) {
    case "next_weekday":
      // Saturday (6) waits two days and Sunday (7) one.
      return weekday > FRIDAY ? daysUntil(MONDAY) : 0;
    case "next_monday":
      return daysUntil(MONDAY);
    case "next_friday":
      return daysUntil(FRIDAY);
    default:
      return 0;
  }
}
