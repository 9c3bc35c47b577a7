import { DateTime, Settings } from "luxon";
import { beforeAll, expect, test } from "vitest";
import { formatBytes } from "./format-bytes";
import { formatDateLabel, formatDateParts, formatDateTimeLabel, formatShortDate } from "./format-dates";
import { colorFromName, getInitials, userDisplayName } from "./people";
import { isValidEmailAddress, pluralize } from "./words";

beforeAll(() => {
  Settings.defaultLocale = "en-US";
});

test.each([
  [0, ""],
  [undefined, ""],
  [512, "512 B"],
  [1024, "1 KB"],
  [1536, "1.5 KB"],
  [10 * 1024, "10 KB"],
  [1024 ** 2, "1 MB"],
  [1024 ** 5, "1024 TB"],
])("%s bytes read %j", (bytes, text) => {
  expect(formatBytes(bytes)).toBe(text);
});

const NOW = DateTime.local(2025, 3, 20, 15, 0);

test.each([
  [{ minutes: 30 }, "Today 14:30", "Today 14:30", "Today", "Today, 14:30"],
  [{ days: 1 }, "Yesterday, 15:00", "Yesterday, 15:00", "Yesterday", "Mar 19, 15:00"],
  [{ days: -3 }, "In 3 days, 15:00", "In 3 days, 15:00", "In 3 days", "Mar 23, 15:00"],
  [{ days: 8 }, "Mar 12, 15:00", "Mar 12", "Mar 12", "Mar 12, 15:00"],
  [{ years: 1 }, "March 20, 2024", "March 20, 2024", "March 20, 2024", "Mar 20, 2024, 15:00"],
])("a time %j ago is called by its distance", (ago, dateTimeLabel, dateLabel, relativeText, timeText) => {
  const date = NOW.minus(ago);
  expect(formatDateTimeLabel(date, true, NOW)).toBe(dateTimeLabel);
  expect(formatDateLabel(date, true, NOW)).toBe(dateLabel);
  expect(formatDateParts(date.toISO() ?? "", true, NOW)).toMatchObject({ relativeText, timeText });
});

test("narrow places call a month by its short name in every year", () => {
  const shown = [{ days: 1 }, { days: 8 }, { years: 1 }].map((ago) =>
    formatShortDate(NOW.minus(ago).toISO() ?? "", NOW),
  );
  expect(shown).toEqual(["Yesterday", "Mar 12", "Mar 20, 2024"]);
});

test("afternoons show on the clock that the person reads, midnight as 00 and 12", () => {
  expect(formatDateTimeLabel(NOW, false, NOW)).toMatch(/^Today 03:00\sPM$/);
  expect(formatDateTimeLabel(NOW.startOf("day"), true, NOW)).toBe("Today 00:00");
  expect(formatDateTimeLabel(NOW.startOf("day"), false, NOW)).toMatch(/^Today 12:00\sAM$/);
});

test("a time that can't be read shows nothing", () => {
  expect(formatDateParts("soon", true)).toEqual({ relativeText: "", timeText: "", isoTimeText: "" });
});

test("only a count of one is singular", () => {
  expect([0, 1, 2, -1].map((count) => pluralize("member", count))).toEqual([
    "members",
    "member",
    "members",
    "members",
  ]);
});

test.each([
  ["Ana Lopez", "A", "AL"],
  ["ana", "a", "a"],
  [" ana", " ", "a"],
  ["  ana", " ", "  "],
  ["🦊 Fox", "🦊", "🦊F"],
  ["", "", ""],
])("the initials of %j", (name, one, two) => {
  expect([getInitials(name), getInitials(name, true)]).toEqual([one, two]);
});

test("a name keeps its colour, however long it is", () => {
  expect(colorFromName("")).toBe("var(--color-main-700)");
  expect(colorFromName("b")).toBe("var(--color-icon-stroke)");
  expect(colorFromName("a very long name ".repeat(50))).toMatch(/^var\(--color-/);
});

test("a person without a name is called by the e-mail address", () => {
  expect(userDisplayName({ full_name: "", email: "ana@example.com" })).toBe("ana@example.com");
});

test.each([
  ["ana@example.com", true],
  ["ana.lopez+notes@mail.example.co", true],
  ["ana@example", false],
  ["ana@exa mple.com", false],
  ["ana@@example.com", false],
  ["Ana <ana@example.com>", false],
  ["ana@-example.com", false],
])("%s is an address: %s", (text, isValid) => {
  expect(isValidEmailAddress(text)).toBe(isValid);
});
