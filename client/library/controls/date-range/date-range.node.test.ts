/*
 * Checks how ranges are labelled and how days are widened to whole days. The times carry no zone,
 * so both the input and the expected moments are read in the local one.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { formatDateRangeLabel, lastDaysRange, pickedDaysRange } from "./date-range";

const day = (text: string) => DateTime.fromISO(text).toJSDate();

test.each([
  ["2026-01-05T10:00:00", "2026-01-05T12:00:00", "Jan 5"],
  ["2026-01-05T10:00:00", "2026-02-01T12:00:00", "Jan 5 - Feb 1"],
  ["2026-01-05T10:00:00", undefined, "From Jan 5"],
  [undefined, "2026-01-05T10:00:00", "Until Jan 5"],
  [undefined, undefined, undefined],
])("a range from %s to %s reads %s", (from, to, label) => {
  expect(formatDateRangeLabel(from, to)).toBe(label);
});

// Seven days include today: January 5 minus six days is December 30. The hours of the input, 15:00
// and 08:00, must not show in the result.
test("days are taken from their first to their last millisecond", () => {
  const week = { from: "2025-12-30T00:00:00.000", to: "2026-01-05T23:59:59.999" };
  const expected = { from: day(week.from).toISOString(), to: day(week.to).toISOString() };
  expect(lastDaysRange(7, DateTime.fromISO("2026-01-05T15:00:00"))).toEqual(expected);
  expect(pickedDaysRange({ from: day("2025-12-30T08:00:00"), to: day("2026-01-05") })).toEqual(expected);
});
