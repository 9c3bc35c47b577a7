/*
 * Tests the way from settings to recurrence rules and back, and the rounding of time windows. Most
 * tests are tables whose rows pair an input with its result. The helpers start from one fixed
 * Tuesday at 09:00, so a row names just what differs from a plain daily schedule. The
 * stored-schedule tests also check when a rule is kept to the letter instead of being turned into
 * settings.
 */
import { DateTime, Settings } from "luxon";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildRRule } from "./build-rrule";
import { parseRRule } from "./parse-rrule";
import { type CustomScheduleConfig, defaultScheduleConfig, type ScheduleConfig } from "./schedule";
import { parseScheduleTrigger, scheduleConfigFromTrigger, toScheduleTrigger } from "./schedule-trigger";
import { normalizeCustomConfig } from "./time-window";

/**
 * Saved before the hook below replaces it, so that the last hook can put it back.
 */
const { defaultZone } = Settings;
beforeAll(() => {
  // Dates made inside a test body without a zone, and calls that fall back to the local zone,
  // count in Berlin time. The rows of the tables are filled earlier, while the tests are being
  // collected.
  Settings.defaultZone = "Europe/Berlin";
});
afterAll(() => {
  Settings.defaultZone = defaultZone;
});

/** A Tuesday, the fourth of its month. */
const TUESDAY = "2026-12-22T09:00:00.000+01:00";
const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
/**
 * By the hour, 17:00 is itself the last possible run. By the minute, the window is stretched to
 * the last run within the hour of 17, such as 17:45 for steps of 15.
 */
const OFFICE_HOURS = { from: { hour: 9, minute: 0 }, to: { hour: 17, minute: 0 } };

/**
 * Rules that need a day take it from the start: the 22nd gives BYMONTHDAY=22, and since 22 / 7
 * rounds up to 4, a monthly schedule gives BYDAY=4TU.
 */
function scheduled(changes: Partial<ScheduleConfig> = {}): ScheduleConfig {
  return {
    startDate: DateTime.fromISO(TUESDAY),
    startTime: { hour: 9, minute: 0 },
    timezone: "Europe/Berlin",
    frequency: "daily",
    ...changes,
  };
}

/**
 * The changes go into customConfig. To alter the zone or the start as well, spread the result into
 * a new object.
 */
function custom(changes: Partial<CustomScheduleConfig>): ScheduleConfig {
  return scheduled({
    frequency: "custom",
    customConfig: { interval: 1, unit: "day", endType: "never", ...changes },
  });
}

describe("rules", () => {
  // Days come out in week order, so [5, 1] gives MO,FR. All seven days add no BYDAY to an hourly
  // rule but are written out in a weekly one, and a daily rule ignores them. The end of 31 January
  // in Berlin, 23:59:59 at +01:00, is 22:59:59 in UTC.
  test.each<[rule: string, config: ScheduleConfig]>([
    ["FREQ=DAILY;COUNT=1", scheduled({ frequency: "once" })],
    ["FREQ=DAILY", scheduled({ frequency: "daily" })],
    ["FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR", scheduled({ frequency: "weekdays" })],
    ["FREQ=WEEKLY;BYDAY=TU", scheduled({ frequency: "weekly" })],
    ["FREQ=MONTHLY;BYDAY=4TU", scheduled({ frequency: "monthly" })],
    ["FREQ=YEARLY;BYMONTH=12;BYMONTHDAY=22", scheduled({ frequency: "annually" })],
    ["FREQ=MINUTELY;INTERVAL=45", custom({ unit: "minute", interval: 45 })],
    ["FREQ=HOURLY;INTERVAL=2", custom({ unit: "hour", interval: 2, daysOfWeek: EVERY_DAY })],
    ["FREQ=HOURLY;BYDAY=MO,FR", custom({ unit: "hour", daysOfWeek: [5, 1] })],
    ["FREQ=DAILY;INTERVAL=3", custom({ unit: "day", interval: 3, daysOfWeek: [1] })],
    ["FREQ=WEEKLY;BYDAY=SU,MO,TU,WE,TH,FR,SA", custom({ unit: "week", daysOfWeek: EVERY_DAY })],
    ["FREQ=WEEKLY;INTERVAL=2;BYDAY=TU", custom({ unit: "week", interval: 2 })],
    ["FREQ=MONTHLY;BYMONTHDAY=22", custom({ unit: "month" })],
    ["FREQ=YEARLY;INTERVAL=2;BYMONTH=12;BYMONTHDAY=22", custom({ unit: "year", interval: 2 })],
    ["FREQ=DAILY;COUNT=5", custom({ endType: "occurrences", endOccurrences: 5 })],
    [
      "FREQ=DAILY;UNTIL=20270131T225959Z",
      custom({ endType: "date", endDate: DateTime.fromISO("2027-01-31") }),
    ],
    [
      "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR;BYHOUR=9,11,13,15,17;BYMINUTE=0",
      custom({ unit: "hour", interval: 2, daysOfWeek: [1, 2, 3, 4, 5], timeWindow: OFFICE_HOURS }),
    ],
    // No run fits before the window ends.
    ["FREQ=HOURLY;INTERVAL=9", custom({ unit: "hour", interval: 9, timeWindow: OFFICE_HOURS })],
    ["FREQ=MONTHLY;BYDAY=-1FR", scheduled({ rawRRule: "FREQ=MONTHLY;BYDAY=-1FR" })],
  ])("what was set up makes the rule %s", (rule, config) => {
    // Steps of 2 hours from 9 to 17 become the list 9,11,13,15,17. With steps of 9 the second run
    // would come at 18, past the window, so a plain hourly rule is left.
    expect(buildRRule(config)).toBe(rule);
  });

  // Hours and minutes turn into a window when their gaps are even: 9,13,17 is every 4 hours, and
  // minutes 0,30 fill the hour, as 2 * 30 = 60, so the window lasts until 10:30.
  test.each<[string, Partial<CustomScheduleConfig>]>([
    ["FREQ=HOURLY;INTERVAL=2", { unit: "hour", interval: 2 }],
    ["FREQ=daily", { unit: "day", interval: 1 }],
    ["", { unit: "day", interval: 1, endType: "never" }],
    ["FREQ=DAILY;COUNT=5", { unit: "day", endType: "occurrences", endOccurrences: 5 }],
    ["FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,WE", { unit: "week", interval: 2, daysOfWeek: [1, 3] }],
    [
      "FREQ=DAILY;BYHOUR=9,10;BYMINUTE=0,30",
      {
        unit: "minute",
        interval: 30,
        timeWindow: { from: { hour: 9, minute: 0 }, to: { hour: 10, minute: 30 } },
      },
    ],
    [
      "FREQ=WEEKLY;BYDAY=MO;BYHOUR=9,13,17;BYMINUTE=0",
      { unit: "hour", interval: 4, timeWindow: OFFICE_HOURS },
    ],
  ])("%j is shown as its own settings", (rule, config) => {
    // toMatchObject compares just the settings a row names, which is why the last row can leave
    // out its Monday.
    expect(parseRRule(rule)).toMatchObject({ frequency: "custom", customConfig: config });
  });

  test("a schedule ends with the day where it runs, wherever it was set up", () => {
    // The end day is made in Berlin, but the schedule runs in Los Angeles. There 31 January ends
    // at 23:59:59 with -08:00, which is 07:59:59 in UTC on 1 February.
    const config = custom({ endType: "date", endDate: DateTime.fromISO("2027-01-31") });
    const stored = toScheduleTrigger({ ...config, timezone: "America/Los_Angeles" });
    expect(stored.rrule_expression).toBe("FREQ=DAILY;UNTIL=20270201T075959Z");
    const read = parseScheduleTrigger(stored);
    expect([read.rawRRule, read.customConfig?.endDate?.toISODate()]).toEqual([undefined, "2027-01-31"]);
  });

  // The schedule runs in Berlin, where the end of the day in Los Angeles is already 08:59:59 on 1
  // February, yet it has to be read as 31 January. Noon shows the same day, but the rule must stay
  // as it is, because an end built from that day would fall at another time.
  test.each([
    ["the end of the day in Los Angeles", "20270201T075959Z", true],
    ["the end of the day in Kolkata", "20270131T182959Z", true],
    ["the end of the day in Auckland", "20270131T105959Z", true],
    ["a day alone", "20270131", true],
    ["noon", "20270131T120000Z", false],
  ])("an end at %s (%s) is shown as that day; it can be edited: %j", (_, until, canBeEdited) => {
    const rule = `FREQ=DAILY;UNTIL=${until}`;
    const read = parseScheduleTrigger({
      rrule_expression: rule,
      timezone: "Europe/Berlin",
      start_at: TUESDAY,
    });
    expect(read.customConfig?.endDate?.toISODate()).toBe("2027-01-31");
    expect(read.rawRRule).toBe(canBeEdited ? undefined : rule);
  });

  // The 31st of January 2027 is a Sunday.
  test.each([
    ["FREQ=WEEKLY;BYDAY=WE,MO", "2027-02-03"],
    ["FREQ=MONTHLY;BYDAY=2TU", "2027-01-12"],
    ["FREQ=MONTHLY;BYDAY=-1FR", "2026-12-18"],
    ["FREQ=MONTHLY;BYMONTHDAY=30", "2027-03-30"],
    ["FREQ=MONTHLY;BYMONTHDAY=31", "2027-01-31"],
    ["FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=30", "2028-01-30"],
    ["FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=29", "2028-02-29"],
    ["FREQ=DAILY", "2027-01-31"],
  ])("a rule %s without a start begins on %s", (rule, day) => {
    // Passed in so that the results don't depend on the clock. The 30th of January is over and
    // February has no 30th, so that rule begins on 30 March; 29 February waits for the leap year
    // 2028.
    const now = DateTime.fromISO("2027-01-31T15:30");
    expect(parseRRule(rule, "Europe/Berlin", now).startDate.toISODate()).toBe(day);
  });
});

describe("stored schedules", () => {
  // The time is that of the start, which falls on a Tuesday. BYDAY=TU can therefore be rebuilt
  // from the start, while BYDAY=WE can't and is kept. The hours 8,12,17 have gaps of 4 and 5, make
  // no window, and are kept too.
  test.each<[rule: string, time: string, frequency: string, isKept: boolean]>([
    ["FREQ=DAILY;COUNT=1", "09:00", "once", false],
    ["RRULE:FREQ=DAILY;BYHOUR=9;BYMINUTE=30", "09:30", "daily", false],
    ["FREQ=DAILY;BYHOUR=9;BYMINUTE=30", "10:00", "daily", true],
    ["FREQ=WEEKLY;BYDAY=FR,MO,WE,TU,TH", "09:00", "weekdays", false],
    ["FREQ=WEEKLY;BYDAY=TU", "09:00", "weekly", false],
    ["FREQ=WEEKLY;BYDAY=WE", "09:00", "weekly", true],
    ["FREQ=MONTHLY;BYDAY=-1FR", "09:00", "custom", true],
    ["FREQ=DAILY;BYHOUR=8,12,17;BYMINUTE=0", "08:00", "daily", true],
    ["FREQ=DAILY;BYHOUR=9,10;BYMINUTE=0,30", "09:00", "custom", false],
    ["FREQ=HOURLY;INTERVAL=2", "09:00", "custom", false],
    ["FREQ=MONTHLY;BYDAY=MO,TU;BYSETPOS=1", "09:00", "custom", true],
    ["freq=DAILY", "09:00", "daily", false],
    ["FREQ=daily", "09:00", "custom", false],
  ])("%s at %s is %s, kept to the letter: %s", (rule, time, frequency, isKept) => {
    const start_at = `2026-12-22T${time}:00.000+01:00`;
    const config = parseScheduleTrigger({ rrule_expression: rule, timezone: "Europe/Berlin", start_at });
    expect(config.frequency).toBe(frequency);
    // An undefined rawRRule means that the settings alone say everything the rule says.
    expect(config.rawRRule).toBe(isKept ? rule : undefined);
  });

  test("a picked day stays that day in a zone west of the computer's", () => {
    // The picked day is midnight in Berlin, which is still 18:00 on the 21st in New York.
    // Converting the moment instead of the calendar day would store a Monday.
    const picked = scheduled({ startDate: DateTime.fromISO("2026-12-22"), timezone: "America/New_York" });
    const stored = toScheduleTrigger({ ...picked, frequency: "weekly" });
    expect(stored).toEqual({
      rrule_expression: "FREQ=WEEKLY;BYDAY=TU",
      timezone: "America/New_York",
      start_at: "2026-12-22T09:00:00.000-05:00",
    });
    expect(parseScheduleTrigger(stored)).toMatchObject({
      frequency: "weekly",
      startTime: { hour: 9, minute: 0 },
    });
  });

  test("late in the evening a new schedule begins on the next day", () => {
    // One hour later it is 00:20:10 on the 23rd, which is cut to the full hour, so the day moves
    // on together with the time.
    const config = scheduleConfigFromTrigger(null, DateTime.fromISO("2026-12-22T23:20:10"));
    expect(toScheduleTrigger(config)).toEqual({
      rrule_expression: "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR",
      timezone: "Europe/Berlin",
      start_at: "2026-12-23T00:00:00.000+01:00",
    });
    // A full hour is not taken as it stands: 08:00 leads to 09:00.
    expect(defaultScheduleConfig(DateTime.fromISO("2026-12-22T08:00")).startTime).toEqual({
      hour: 9,
      minute: 0,
    });
  });

  test("a zone that nobody knows counts as none", () => {
    const trigger = { rrule_expression: "FREQ=DAILY", timezone: "Mars/Olympus", start_at: TUESDAY };
    // The fallback is the local zone, which is Berlin through the setting above.
    expect(parseScheduleTrigger(trigger).timezone).toBe("Europe/Berlin");
  });
});

describe("time windows", () => {
  const at = (hour: number, minute = 0) => ({ hour, minute });
  // The end of the schedule plays no part in the rounding, so rows omit it and the test adds the
  // same endType to both sides.
  type Window = Pick<CustomScheduleConfig, "unit" | "interval" | "timeWindow">;
  // Minute steps drop to the nearest allowed one, 7 to 6 and 60 to 30, and the start to its full
  // hour. A start at 23:15 moves to 22:15 to leave room for a second run; that caps the step at 1
  // hour, and as no run ends by 17, the first possible end, 23:15, is taken. From 9 in steps of 5,
  // the run at 19 is past 18, so the window ends at 14.
  test.each<[given: Window, kept: Window]>([
    [
      { unit: "minute", interval: 15, timeWindow: { from: at(9, 20), to: at(17) } },
      { unit: "minute", interval: 15, timeWindow: { from: at(9), to: at(17, 45) } },
    ],
    [
      { unit: "minute", interval: 7, timeWindow: OFFICE_HOURS },
      { unit: "minute", interval: 6, timeWindow: { from: at(9), to: at(17, 54) } },
    ],
    [
      { unit: "minute", interval: 60, timeWindow: OFFICE_HOURS },
      { unit: "minute", interval: 30, timeWindow: { from: at(9), to: at(17, 30) } },
    ],
    [
      { unit: "hour", interval: 3, timeWindow: { from: at(23, 15), to: at(17) } },
      { unit: "hour", interval: 1, timeWindow: { from: at(22, 15), to: at(23, 15) } },
    ],
    [
      { unit: "hour", interval: 5, timeWindow: { from: at(9), to: at(18) } },
      { unit: "hour", interval: 5, timeWindow: { from: at(9), to: at(14) } },
    ],
    [
      { unit: "week", interval: 1, timeWindow: OFFICE_HOURS },
      { unit: "week", interval: 1 },
    ],
  ])("%j becomes %j", (given, kept) => {
    // toEqual treats a key set to undefined like an absent one, so the weekly row passes although
    // timeWindow is still a key of the result.
    expect(normalizeCustomConfig({ ...given, endType: "never" })).toEqual({ ...kept, endType: "never" });
  });
});
