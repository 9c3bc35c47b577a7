/*
 * Checks the date range and selection helpers behind the filter chips without rendering anything.
 * The date cases hand in a fixed `now` instead of reading the clock, and `at` builds the expected
 * instants from local times, so no zone offset is written into them.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { dateRangeValue, formatDateRangeLabel, lastDaysIsoRange, pickedDaysRange } from "./date-range";
import { selectionLabel, toggled } from "./selections";

/**
 * Stands in mid-afternoon, so a range that only counted back from `now` would miss the midnight
 * bounds. Where clocks go forward on 28 March 2027, the seven days from 24 March hold 167 hours,
 * not 168.
 */
const now = DateTime.fromISO("2027-03-30T15:20:00");
const at = (local: string) => DateTime.fromISO(local).toJSDate().toISOString();

test("the last days end with today, also over a change of the clocks", () => {
  expect(lastDaysIsoRange(7, now)).toEqual({
    from: at("2027-03-24T00:00:00.000"),
    to: at("2027-03-30T23:59:59.999"),
  });
  expect(lastDaysIsoRange(1, now).from).toBe(at("2027-03-30T00:00:00.000"));
});

test("a chip calls the last days by their preset only until midnight", () => {
  const week = lastDaysIsoRange(7, now);
  expect(dateRangeValue(week, now)).toBe("Last 7 days");
  // Read one day later, the same range ends yesterday, so its dates are spelled out.
  expect(dateRangeValue(week, now.plus({ days: 1 }))).toBe("Mar 24 - Mar 30");
});

test("a chip names the picked days", () => {
  const label = (from?: string, to?: string) =>
    formatDateRangeLabel(
      pickedDaysRange(from ? new Date(`${from}T12:00`) : undefined, to ? new Date(`${to}T12:00`) : undefined),
    );
  expect(label("2027-01-05", "2027-01-12")).toBe("Jan 5 - Jan 12");
  expect(label("2027-01-05", "2027-01-05")).toBe("Jan 5");
  expect(label("2027-01-05")).toBe("From Jan 5");
  expect(label(undefined, "2027-01-12")).toBe("Until Jan 12");
  expect(label()).toBeUndefined();
});

test("a chip keeps the order of selection and counts what it has no room for", () => {
  expect(toggled(toggled(["b"], "a"), "c")).toEqual(["b", "a", "c"]);
  expect(toggled(["b", "a", "c"], "a")).toEqual(["b", "c"]);
  expect([[], ["Ana"], ["Ana", "1 more"], ["Ana", "Ben", "Mila"]].map(selectionLabel)).toEqual([
    undefined,
    "Ana",
    "Ana, 1 more",
    "Ana +2",
  ]);
});
