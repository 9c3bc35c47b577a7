import { DateTime } from "luxon";

/** As it stands in the page's address and goes to the service. */
export interface UsagePeriod {
  readonly period_start?: string | undefined;
  readonly period_end?: string | undefined;
}

interface UsageDatePreset {
  readonly id: string;
  readonly label: string;
  /** The first day, given the start of the current one. Days are those of UTC. */
  readonly firstDay: (today: DateTime) => DateTime;
}

export const usageDatePresets: readonly UsageDatePreset[] = [
  { id: "last7", label: "Last 7 days", firstDay: (today) => today.minus({ days: 6 }) },
  { id: "last30", label: "Last 30 days", firstDay: (today) => today.minus({ days: 29 }) },
  { id: "last90", label: "Last 90 days", firstDay: (today) => today.minus({ days: 89 }) },
  { id: "mtd", label: "Month to date", firstDay: (today) => today.startOf("month") },
];

export function periodOfPreset({ firstDay }: UsageDatePreset, now: DateTime = DateTime.utc()): UsagePeriod {
  return {
    period_start: firstDay(now.toUTC().startOf("day")).toJSDate().toISOString(),
    period_end: now.toJSDate().toISOString(),
  };
}

interface DayRange {
  readonly from: Date | undefined;
  readonly to?: Date | undefined;
}

/** Whole days, as they are where the user is. */
export function periodOfDays(days: DayRange | undefined): UsagePeriod {
  return {
    period_start: days?.from && isoTime(DateTime.fromJSDate(days.from).startOf("day")),
    period_end: days?.to && isoTime(DateTime.fromJSDate(days.to).endOf("day")),
  };
}

export function daysOfPeriod({ period_start, period_end }: UsagePeriod): DayRange {
  return {
    from: period_start ? new Date(period_start) : undefined,
    to: period_end ? new Date(period_end) : undefined,
  };
}

function isoTime(time: DateTime): string | undefined {
  return time.toISO() ?? undefined;
}
