/*
 * Checks, without a browser, the text that answers are turned into and the first day given to a
 * suggested schedule.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { parseScheduleTrigger } from "@/client/things/schedule/schedule-trigger";
import { composePromptReply } from "./compose-prompt-reply";
import type { PromptAnswers } from "./prompt-answers";
import { suggestedSchedule } from "./suggested-schedule";

const slack = { type: "slack_channel", origin_id: "C1", origin_name: "general", origin_url: "" } as const;
const repo = { type: "github_repo", origin_id: "R1", origin_name: "site", origin_url: "" } as const;
/**
 * 4 January 2027 is a Monday, and 15:00 at +01:00 is Madrid's winter time, so the 12-hour clock
 * gives "Mon, 3:00 PM".
 */
const weekly = {
  rrule_expression: "FREQ=WEEKLY;BYDAY=MO",
  timezone: "Europe/Madrid",
  start_at: "2027-01-04T15:00:00+01:00",
};

test.each<[string, PromptAnswers, string]>([
  [
    "says what to do without any answer",
    { "When?": { schedule: null }, "Who?": { text: " " } },
    "Please continue.",
  ],
  ["leaves out what wasn't answered", { "Who?": { text: " Ana " }, "Why?": { text: "" } }, "Who?\nAna"],
  [
    "names channels with their kind, and times on the viewer's clock",
    { "When?": { schedule: weekly }, "Where?": { selectedChannels: [slack, repo] } },
    "When?\nWeekly Mon, 3:00 PM (Europe/Madrid)\n\nWhere?\nSlack channel #general, GitHub repo site",
  ],
])("a reply %s", (_, answers, reply) => {
  expect(composePromptReply(answers, { use24h: false })).toBe(reply);
});

test("a reply keeps the order of the questions, whatever was answered first", () => {
  // JavaScript lists integer-like keys in ascending order, "1" before "2", however the object was
  // written. Only the questions option can therefore put "2" first.
  const answers = { "2": { text: "b" }, "1": { text: "a" }, "Earlier form?": { text: "yes" } };
  const reply = composePromptReply(answers, { use24h: true, questions: ["2", "1"] });
  expect(reply).toBe("Earlier form?\nyes\n\n2\nb\n\n1\na");
});

// The clock stands at Sunday 31 January 2027, so the search starts on Monday 1 February. The
// second Wednesday is then the 10th, and 30 January has just passed, which moves the yearly rule
// to 2028.
test.each([
  ["FREQ=DAILY", "2027-02-01"],
  ["FREQ=WEEKLY;BYDAY=MO", "2027-02-01"],
  ["FREQ=WEEKLY;BYDAY=TU,FR", "2027-02-02"],
  ["FREQ=MONTHLY;BYDAY=2WE", "2027-02-10"],
  ["FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=30", "2028-01-30"],
])("a suggested schedule (%s) begins on a day of its own and can be edited", (rule, day) => {
  const schedule = suggestedSchedule(rule, DateTime.fromISO("2027-01-31T22:10:00"));
  expect(DateTime.fromISO(schedule.start_at ?? "").toFormat("yyyy-MM-dd HH:mm")).toBe(`${day} 09:00`);
  expect(parseScheduleTrigger(schedule).rawRRule).toBeUndefined();
});
