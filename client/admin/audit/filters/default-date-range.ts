/*
 * Defines the range of dates used while none is chosen, and tells whether given dates amount to
 * it.
 */
import { type DateRange, lastDaysIsoRange } from "@/client/kit/filters/date-range";

const DEFAULT_DAYS = 7;

export function defaultAuditDateRange(): Required<DateRange> {
  return lastDaysIsoRange(DEFAULT_DAYS);
}

export function isDefaultAuditDateRange({ from, to }: DateRange, defaultRange: DateRange): boolean {
  // Compares the ISO strings as text, so the same moment written with another offset counts as
  // different.
  return (!from && !to) || (from === defaultRange.from && to === defaultRange.to);
}
