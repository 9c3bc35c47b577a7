import { DateTime } from "luxon";
import { getLocalTimeZone } from "@/client/things/schedule/schedule";
import type { StoredSchedule } from "@/client/things/schedule/schedule-trigger";

/** When people have begun to work. */
const FIRST_HOUR = 9;

/** The assistant's rule as a schedule that begins tomorrow morning. */
export function suggestedSchedule(
  rruleExpression: string,
  now: DateTime = DateTime.now(),
): StoredSchedule & { readonly start_at: string | null } {
  const start = now.plus({ days: 1 }).startOf("day").set({ hour: FIRST_HOUR });
  return { rrule_expression: rruleExpression, timezone: getLocalTimeZone(), start_at: start.toISO() };
}
