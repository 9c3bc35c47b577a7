/*
 * Checks the wording of schedules from two sides: stored rules, which are parsed before they are
 * described, and form settings, which are described as they are. The wording of bare rules, the
 * clock, the ordinals and the frequency choices are also tried alone. Some expected texts list
 * days in the order of the week, which depends on the locale, so it is fixed before the tests and
 * put back after them.
 */
import { DateTime, Settings } from "luxon";
import { afterAll, beforeAll, expect, test } from "vitest";
import {
  describeSchedule,
  describeTimeOfDayRule,
  formatScheduleTime,
  getFrequencyOptions,
  ordinalSuffix,
} from "./describe-schedule";
import type { CustomScheduleConfig } from "./schedule";

const { defaultLocale } = Settings;
beforeAll(() => {
  // Its weeks begin on Monday.
  Settings.defaultLocale = "en-GB";
});
afterAll(() => {
  Settings.defaultLocale = defaultLocale;
});

// Where a short wording fails, longer forms take over: every 3 days isn't a plain daily rule, and
// the last Friday can only be quoted as it is.
test.each([
  ["FREQ=DAILY;COUNT=1", "Once December 21, 2026, 09:00"],
  ["FREQ=DAILY", "Daily, 09:00"],
  ["FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR", "Weekdays, 09:00"],
  ["FREQ=WEEKLY;BYDAY=MO", "Weekly Mon, 09:00"],
  ["FREQ=MONTHLY;BYDAY=3MO", "Monthly on the 3rd Monday, 09:00"],
  ["FREQ=YEARLY;BYMONTH=12;BYMONTHDAY=21", "Every December 21, 09:00"],
  ["FREQ=MINUTELY;INTERVAL=15;BYDAY=MO,SU", "Every 15 minutes on Mon, Sun"],
  ["FREQ=HOURLY", "Every hour"],
  ["FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,WE", "Every 2 weeks on Monday, Wednesday at 09:00"],
  ["FREQ=MONTHLY;BYMONTHDAY=21", "Every month on the 21st at 09:00"],
  ["FREQ=DAILY;INTERVAL=3", "Every 3 days at 09:00"],
  ["FREQ=MONTHLY;BYDAY=-1FR", "Custom schedule: FREQ=MONTHLY;BYDAY=-1FR"],
  ["FREQ=WEEKLY;BYDAY=MO,WE;BYHOUR=9,17;BYMINUTE=0", "Weekly on Mon, Wed at 09:00, 17:00"],
  ["FREQ=DAILY;BYHOUR=8,12,17;BYMINUTE=0", "Daily at 08:00, 12:00, 17:00"],
])("the schedule %s reads %s", (rrule_expression, text) => {
  // A Monday, and the third of its month after the 7th and the 14th, so the monthly rule for 3MO
  // fits this start.
  const start_at = "2026-12-21T09:00:00.000+00:00";
  expect(describeSchedule({ rrule_expression, timezone: "UTC", start_at })).toBe(text);
});

// Every 2 hours gives five times, few enough to list; every hour gives nine in a row, written as a
// range. Every 15 minutes gives 36, and an end is no matter of days and times, so both fall back
// to the longer wording.
test.each<[Partial<CustomScheduleConfig>, string]>([
  [{ unit: "hour", interval: 2 }, "Weekdays at 09:00, 11:00, 13:00, 15:00, 17:00"],
  [{ unit: "hour" }, "Weekdays, hourly 09:00–17:00"],
  [{ unit: "minute", interval: 15 }, "Every 15 minutes on Mon, Tue, Wed, Thu, Fri from 09:00 to 17:45"],
  [
    { unit: "hour", endType: "occurrences", endOccurrences: 3 },
    "Every hour on Mon, Tue, Wed, Thu, Fri from 09:00 to 17:00",
  ],
])("office hours with %j read %s", (changes, text) => {
  const customConfig: CustomScheduleConfig = {
    interval: 1,
    unit: "hour",
    daysOfWeek: [1, 2, 3, 4, 5],
    endType: "never",
    timeWindow: { from: { hour: 9, minute: 0 }, to: { hour: 17, minute: 45 } },
    ...changes,
  };
  const start = {
    startDate: DateTime.fromISO("2026-12-21"),
    startTime: { hour: 9, minute: 0 },
    timezone: "UTC",
  };
  expect(describeSchedule({ ...start, frequency: "custom", customConfig })).toBe(text);
});

// One reason for null in each row: seven times that aren't consecutive hours, a position before a
// day, an hour above 23, a week without its day, and a count.
test.each([
  ["FREQ=DAILY;BYHOUR=1,3,5,7,9,11,13;BYMINUTE=0"],
  ["FREQ=WEEKLY;BYDAY=2MO"],
  ["FREQ=DAILY;BYHOUR=24"],
  ["FREQ=WEEKLY"],
  ["FREQ=DAILY;COUNT=3"],
])("%s is more than days and a few times", (rule) => {
  expect(describeTimeOfDayRule(rule, { hour: 9, minute: 0 })).toBeNull();
});

test("times follow the user's clock", () => {
  const times = [
    [0, 30],
    [9, 5],
    [12, 0],
    [17, 0],
  ] as const;
  expect(times.map(([hour, minute]) => formatScheduleTime(hour, minute))).toEqual([
    "00:30",
    "09:05",
    "12:00",
    "17:00",
  ]);
  expect(times.map(([hour, minute]) => formatScheduleTime(hour, minute, false))).toEqual([
    "12:30 AM",
    "9:05 AM",
    "12:00 PM",
    "5:00 PM",
  ]);
});

test("numbers get their English endings", () => {
  const numbers = [1, 2, 3, 4, 11, 12, 13, 21, 22, 23, 111];
  expect(numbers.map(ordinalSuffix).join()).toBe("1st,2nd,3rd,4th,11th,12th,13th,21st,22nd,23rd,111th");
});

// December 30, 2026 is a Wednesday, the fifth after the 2nd, 9th, 16th and 23rd.
test("the choices of how often are named after the first day", () => {
  expect(getFrequencyOptions(DateTime.fromISO("2026-12-30")).map(({ label }) => label)).toEqual([
    "Once",
    "Daily",
    "Weekly on Wednesdays",
    "Every weekday (Monday to Friday)",
    "Monthly on the 5th Wednesday",
    "Annually on December 30",
    "Custom",
  ]);
});
