/*
 * Pins down when a date range counts as the default one, so that the filter isn't marked as active
 * without cause.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { lastDaysIsoRange } from "@/client/kit/filters/date-range";
import { isDefaultAuditDateRange } from "./default-date-range";

/**
 * A fixed time in mid-afternoon: three hours earlier is 12:20 on the same day, which must give the
 * same seven-day range.
 */
const now = DateTime.fromISO("2027-03-30T15:20:00");

test("only the default dates themselves, or none, count as no filter", () => {
  const week = lastDaysIsoRange(7, now);
  expect(isDefaultAuditDateRange({}, week)).toBe(true);
  expect(isDefaultAuditDateRange(lastDaysIsoRange(7, now.minus({ hours: 3 })), week)).toBe(true);
  // One matching end isn't enough, since the missing end differs from the default's.
  expect(isDefaultAuditDateRange({ from: week.from }, week)).toBe(false);
  expect(isDefaultAuditDateRange(lastDaysIsoRange(30, now), week)).toBe(false);
});
