import { DateTime } from "luxon";
import { getErrorCode } from "@/client/core/api/api-error";
import { apiQueryOptions } from "@/client/core/api/queries";

const DAYS_AHEAD = 14;
const SIZE = 50;
const FRESH_MS = 30_000;

/** The service finds no calendar that it could read: there is none, or its account has to be connected again. */
const NO_CALENDAR_CODES: readonly (string | null)[] = [
  "calendar_not_connected",
  "google_calendar_not_activated",
  "outlook_calendar_credentials_invalid",
  "outlook_mailbox_not_enabled",
];

/** The calendar of today and the two weeks after it. */
export function upcomingCalendarEventsQuery(today: Date) {
  const start = DateTime.fromJSDate(today).startOf("day");
  const time_min = start.toISO() ?? "";
  const time_max = start.plus({ days: DAYS_AHEAD }).endOf("day").toISO() ?? "";
  const params = { query: { time_min, time_max, size: SIZE } };
  return { ...apiQueryOptions("get", "/calendar/events", { params }), staleTime: FRESH_MS };
}

export function isCalendarNotConnected(error: unknown): boolean {
  return NO_CALENDAR_CODES.includes(getErrorCode(error));
}
