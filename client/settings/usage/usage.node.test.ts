/*
 * Checks the calculations behind the usage page without rendering it: periods, their labels,
 * amounts and which automations can be turned off. Luxon's default zone is New York throughout,
 * five hours behind UTC on the dates used here, so that a day of UTC and a day of where the user
 * is differ. Presets are expected to go by the former, picked ranges and labels by the latter.
 */
import { DateTime, Settings } from "luxon";
import { afterAll, beforeAll, expect, it, test } from "vitest";
import {
  categoryBreakdowns,
  creditBalance,
  runningAutomationOf,
  usageByMember,
  usageSeries,
} from "./usage-data";
import {
  bucketTickLabel,
  bucketTooltipLabel,
  formatCompactCredits,
  formatUsagePeriodLabel,
} from "./usage-formats";
import { periodOfDays, periodOfPreset, usageDatePresets } from "./usage-period";

/**
 * The zone is a setting shared by all of Luxon, so it is read before `beforeAll` overwrites it and
 * put back at the end.
 */
const { defaultZone } = Settings;
beforeAll(() => {
  Settings.defaultZone = "America/New_York";
});
afterAll(() => {
  Settings.defaultZone = defaultZone;
});

// Today is one of the days counted: "last7" goes back six days from January 1 to December 26, and
// "last90" goes back 89 to October 4.
it.each([
  ["last7", "2026-12-26T00:00:00.000Z"],
  ["last30", "2026-12-03T00:00:00.000Z"],
  ["last90", "2026-10-04T00:00:00.000Z"],
  ["mtd", "2027-01-01T00:00:00.000Z"],
])("%s begins with a whole day of UTC", (id, period_start) => {
  // In New York the year hasn't begun.
  const now = DateTime.utc(2027, 1, 1, 2, 30);
  // It is 21:30 on December 31 in New York at `now`. Counted in days of that zone, "mtd" would
  // begin with December 1.
  const preset = usageDatePresets.find((each) => each.id === id);
  // An id that no preset has gives undefined here, which fails the comparison.
  expect(preset && periodOfPreset(preset, now)).toEqual({
    period_start,
    period_end: "2027-01-01T02:30:00.000Z",
  });
});

// A day in New York runs from 05:00 UTC to 04:59:59.999 UTC of the next date. The first pair is
// thus December 8 alone, although its dates in UTC are the 8th and the 9th.
it.each([
  ["2026-12-08T05:00:00.000Z", "2026-12-09T04:59:59.999Z", "Dec 8"],
  ["2026-12-08T05:00:00.000Z", "2026-12-12T04:59:59.999Z", "Dec 8 - Dec 11"],
  ["2026-12-08T05:00:00.000Z", undefined, "From Dec 8"],
  [undefined, "2026-12-09T04:59:59.999Z", "Until Dec 8"],
  [undefined, undefined, undefined],
])("a period from %s to %s is called by the days of where one is", (start, end, label) => {
  expect(formatUsagePeriodLabel(start, end)).toBe(label);
});

test("a range with one day only has no end, and a cleared one is no period", () => {
  const from = DateTime.fromISO("2026-12-08T12:00").toJSDate();
  // `toEqual` passes over keys whose value is undefined, so `period_end` may be present without a
  // value.
  expect(periodOfDays({ from })).toEqual({
    period_start: expect.stringMatching(/^2026-12-08T00:00:00\.000/),
  });
  expect(periodOfDays(undefined)).toEqual({});
});

test("buckets and large amounts have their own short names", () => {
  const start = "2026-12-07T14:00:00.000Z";
  // 14:00 UTC is 09:00 in New York.
  expect([bucketTickLabel(start, "hour"), bucketTickLabel(start, "week")]).toEqual(["09:00", "Dec 7"]);
  expect(bucketTooltipLabel(start, "hour")).toBe("Dec 7, 09:00");
  expect(bucketTooltipLabel(start, "week")).toBe("Week of Dec 7");
  // 9,999 is still written out, while 10,000 is shortened.
  expect([formatCompactCredits(9999), formatCompactCredits(10_000)]).toEqual(["9,999", "10K"]);
});

test("amounts count whether they come as numbers, as texts or not at all", () => {
  const bucket_start = "2026-12-07T00:00:00.000Z";
  // Points that hold nothing but zeros give no series at all, even when the zero is a text.
  expect(usageSeries({ bucket: "day", points: [{ bucket_start, chats_credits: "0.00" }] })).toBeUndefined();
  const rows = usageSeries({
    bucket: "day",
    points: [{ bucket_start, chats_credits: "2.5", agents_credits: 1 }],
  });
  // A kind that the point leaves out becomes 0, so each row can be added up and drawn.
  expect(rows).toMatchObject([{ chats_credits: 2.5, agents_credits: 1, video_credits: 0 }]);

  const none = { agents_credits: 0, chats_credits: 0, coding_credits: 0 };
  const { members, total } = usageByMember([
    { user_id: "little", total_credits: "9.5", ...none },
    { user_id: "much", total_credits: "10", ...none },
  ]);
  // The order goes by number, largest first. Compared as texts, "9.5" would come before "10".
  expect([members.map(({ userId }) => userId), total]).toEqual([["much", "little"], 19.5]);
});

// What was granted is the used part plus the balance: 75 + 25 and 120 - 20 both make 100. The
// share isn't capped, so overuse gives 120, and an empty summary gives 0 instead of a division by
// zero.
it.each([
  [{}, { granted: 0, share: 0, level: "normal" }],
  [
    { total_credits_used: "75", credit_balance: 25 },
    { granted: 100, share: 75, level: "high" },
  ],
  [
    { total_credits_used: 120, credit_balance: "-20" },
    { granted: 100, share: 120, level: "critical" },
  ],
])("of %o so much is used: %o", (summary, expected) => {
  expect(creditBalance(summary)).toMatchObject(expected);
});

test("only an automation that runs and has a page can be turned off", () => {
  const automation = (blueprint_id: string, more: object) => ({
    blueprint_id,
    total_credits: 1,
    run_count: 0,
    ...more,
  });
  const [agents, chats, ...others] = categoryBreakdowns({
    agents_total: "3",
    agents: [
      automation("runs", { canvas_id: "memo_1", enabled: true }),
      automation("draft", { canvas_id: "memo_2", enabled: false }),
      automation("unknown", { canvas_id: "memo_3" }),
      automation("homeless", { enabled: true }),
    ],
    chats_total: 1,
    chats: [{ chat_id: "chat_1", total_credits: 1, canvas_id: "memo_4" }],
    coding_total: "0.00",
    coding: [],
  });
  // The answer is the canvas to turn off. "draft" is disabled, "unknown" doesn't say whether it
  // runs, and "homeless" has no canvas.
  expect(agents?.items.map(runningAutomationOf)).toEqual(["memo_1", null, null, null]);
  // A canvas alone isn't enough: a chat has one, too, but is no automation.
  expect(chats?.items.map(runningAutomationOf)).toEqual([null]);
  // The coding category has a total of "0.00" and no items, so it is left out.
  expect(others).toEqual([]);
});
