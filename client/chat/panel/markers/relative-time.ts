/*
 * Puts a message's time into words, as an age on the same day and as a date otherwise.
 */
import { DateTime } from "luxon";
import { countOf } from "@/client/core/format/words";

const MINUTE_S = 60;
const HOUR_S = 3_600;

/** "now", "2 minutes ago" or "3 hours ago" on the same day, else the date with its time. */
export function formatRelativeTime(createdAt: string, nowMs: number, use24h: boolean): string {
  const created = DateTime.fromISO(createdAt);
  const now = DateTime.fromMillis(nowMs);
  if (!created.isValid || !now.isValid) return "";
  // Calendar days count, not hours: at 00:01 a message from 23:59 already shows its date.
  if (!created.hasSame(now, "day")) {
    return `${created.toLocaleString(DateTime.DATE_MED)}, ${formatClockTime(created, use24h)}`;
  }
  // Rounded down, so 119 seconds give "1 minute ago". A time slightly ahead gives a negative
  // number and reads "now".
  const seconds = Math.floor(now.diff(created).as("seconds"));
  if (seconds < MINUTE_S) return "now";
  if (seconds < HOUR_S) return ago(Math.floor(seconds / MINUTE_S), "minute");
  return ago(Math.floor(seconds / HOUR_S), "hour");
}

export function formatClockTime(time: DateTime, use24h: boolean): string {
  return time.toLocaleString(use24h ? DateTime.TIME_24_SIMPLE : DateTime.TIME_SIMPLE);
}

function ago(count: number, unit: string): string {
  return `${countOf(count, unit)} ago`;
}
