import { DateTime } from "luxon";

/** Moments as the service reads them. Either end may be open. */
export interface DateRange {
  readonly from?: string | undefined;
  readonly to?: string | undefined;
}

export const dateRangePresets = [
  { id: "today", label: "Today", days: 1 },
  { id: "last7", label: "Last 7 days", days: 7 },
  { id: "last30", label: "Last 30 days", days: 30 },
] as const;

/** So many days up to the end of today. */
export function lastDaysRange(days: number, now: DateTime = DateTime.now()): DateRange {
  return wholeDaysRange(now.minus({ days: days - 1 }), now);
}

/** The whole days that were picked in a calendar. */
export function pickedDaysRange(days: { readonly from?: Date | undefined; readonly to?: Date | undefined }) {
  return wholeDaysRange(days.from && DateTime.fromJSDate(days.from), days.to && DateTime.fromJSDate(days.to));
}

/** "Jan 5", "Jan 5 - Jan 12", "From Jan 5" or "Until Jan 12". */
export function formatDateRangeLabel(from?: string, to?: string): string | undefined {
  const [start, end] = [from, to].map((text) => (text ? DateTime.fromISO(text) : undefined));
  if (start && end) {
    return start.hasSame(end, "day") ? dayLabel(start) : `${dayLabel(start)} - ${dayLabel(end)}`;
  }
  if (start) return `From ${dayLabel(start)}`;
  return end && `Until ${dayLabel(end)}`;
}

function wholeDaysRange(from: DateTime | undefined, to: DateTime | undefined): DateRange {
  return { from: from && isoText(from.startOf("day")), to: to && isoText(to.endOf("day")) };
}

function dayLabel(date: DateTime): string {
  return date.toLocaleString({ month: "short", day: "numeric" }, { locale: "en-US" });
}

function isoText(date: DateTime): string {
  return date.toJSDate().toISOString();
}
