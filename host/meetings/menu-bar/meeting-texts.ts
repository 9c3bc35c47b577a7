import type { TimedEvent } from "@/host/meetings/calendar/calendar-events";
import { MINUTE_MS } from "@/shared/durations";

const HOUR_MINUTES = 60;

/** A title on one line, cut to so many characters with the "…" that tells of it. */
export function shortTitle({ event }: TimedEvent, limit: number): string {
  const title = event.title?.replace(/[\s\p{Cc}]+/gu, " ").trim();
  return truncateTrayTitle(title || "(No title)", limit);
}

export function truncateTrayTitle(text: string, limit: number): string {
  if (text.length <= limit) return text;
  const end = limit - 1;
  // An emoji takes two places, and half of one is none.
  const isSplitting = /[\uD800-\uDBFF]/.test(text.charAt(end - 1));
  return `${text.slice(0, isSplitting ? end - 1 : end).trimEnd()}…`;
}

/** Such as "in 5m" or "in 1h 30m". */
export function formatRelativeStart(time: number, now: number): string {
  if (time <= now) return "now";
  const minutes = Math.ceil((time - now) / MINUTE_MS);
  if (minutes < HOUR_MINUTES) return `in ${minutes}m`;
  const rest = minutes % HOUR_MINUTES;
  return `in ${Math.floor(minutes / HOUR_MINUTES)}h${rest > 0 ? ` ${rest}m` : ""}`;
}

/** Such as "10:00 - 10:30", by the machine's time zone. */
export function formatEventTimeRange({ start, end }: TimedEvent): string {
  return `${clockTime(start)} - ${clockTime(end)}`;
}

function clockTime(time: number): string {
  const date = new Date(time);
  return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, "0")).join(":");
}
