import { DateTime } from "luxon";
import { formatShortDate } from "@/client/core/format/format-dates";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "@/shared/durations";

/** How long ago something was, for narrow places: "now", "5 min", "2 h", "3 d", then the day itself. */
export function formatAge(isoTime: string, now: DateTime = DateTime.now()): string {
  const ageMs = now.toMillis() - DateTime.fromISO(isoTime).toMillis();
  if (Number.isNaN(ageMs)) return "";
  if (ageMs < MINUTE_MS) return "now";
  if (ageMs < HOUR_MS) return `${Math.floor(ageMs / MINUTE_MS)} min`;
  if (ageMs < DAY_MS) return `${Math.floor(ageMs / HOUR_MS)} h`;
  // Up to there days have names, which are longer.
  if (ageMs < 8 * DAY_MS) return `${Math.floor(ageMs / DAY_MS)} d`;
  return formatShortDate(isoTime, now);
}
