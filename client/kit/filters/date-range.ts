import { DateTime } from "luxon";

/** Times as texts that the service reads. Either end may be open. */
export interface DateRange {
  readonly from?: string | undefined;
  readonly to?: string | undefined;
}

/** So many days up to the end of today. */
export function lastDaysRange(days: number, now: DateTime = DateTime.now()) {
  return { from: now.minus({ days: days - 1 }).startOf("day"), to: now.endOf("day") };
}

export function lastDaysIsoRange(days: number, now?: DateTime): Required<DateRange> {
  const { from, to } = lastDaysRange(days, now);
  return { from: isoText(from), to: isoText(to) };
}

export const dateRangePresets = [
  { id: "today", label: "Today", days: 1 },
  { id: "last7", label: "Last 7 days", days: 7 },
  { id: "last30", label: "Last 30 days", days: 30 },
] as const;

/** What a chip says of a range: the preset that gives it today, or else its days. */
export function dateRangeValue(range: DateRange, now?: DateTime): string | undefined {
  const preset = dateRangePresets.find(({ days }) => {
    const { from, to } = lastDaysIsoRange(days, now);
    return range.from === from && range.to === to;
  });
  return preset?.label ?? formatDateRangeLabel(range);
}

/** "Jan 5", "Jan 5 - Jan 12", "From Jan 5" or "Until Jan 12". */
export function formatDateRangeLabel({ from, to }: DateRange): string | undefined {
  const [start, end] = [from, to].map((text) => (text ? DateTime.fromISO(text) : undefined));
  if (start && end) {
    return start.hasSame(end, "day") ? dayLabel(start) : `${dayLabel(start)} - ${dayLabel(end)}`;
  }
  if (start) return `From ${dayLabel(start)}`;
  return end && `Until ${dayLabel(end)}`;
}

/** The whole days that were picked in a calendar. */
export function pickedDaysRange(from: Date | undefined, to: Date | undefined): DateRange {
  return {
    from: from && isoText(DateTime.fromJSDate(from).startOf("day")),
    to: to && isoText(DateTime.fromJSDate(to).endOf("day")),
  };
}

function dayLabel(date: DateTime): string {
  return date.toLocaleString({ month: "short", day: "numeric" }, { locale: "en-US" });
}

function isoText(date: DateTime): string {
  return date.toJSDate().toISOString();
}
