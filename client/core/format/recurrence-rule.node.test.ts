import { expect, test } from "vitest";
import { describeRecurrenceRule } from "./recurrence-rule";

test.each([
  ["RRULE:FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,WE", "Every 2 weeks on Monday, Wednesday"],
  ["FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR", "Every weekday"],
  [
    "FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,TU,WE,TH,FR",
    "Every 2 weeks on Monday, Tuesday, Wednesday, Thursday, Friday",
  ],
  ["FREQ=WEEKLY;BYDAY=-1FR,XX", "Weekly on Friday, XX"],
  ["freq=DAILY;COUNT=1", "Once"],
  ["FREQ=DAILY;COUNT=10", "Daily"],
  ["FREQ=MONTHLY;BYDAY=3MO", "Monthly"],
  ["FREQ=YEARLY;INTERVAL=3", "Every 3 years"],
  ["FREQ=HOURLY", "Hourly"],
  ["RRULE:FREQ=SECONDLY", "RRULE:FREQ=SECONDLY"],
  ["", ""],
])("%s is called “%s”", (rule, words) => {
  expect(describeRecurrenceRule(rule)).toBe(words);
});
