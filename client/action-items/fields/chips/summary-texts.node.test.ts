/*
 * Checks the short texts that chips show for dates, triggers and plain values. A table pairs
 * partial date attributes with the text expected, and one further test covers the other two
 * describers. All dates are told against one fixed clock, so the results don't depend on the day
 * of the run.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { BlueprintChannel } from "@/api/types";
import {
  type DateTimeFieldAttributes,
  dateTimeField,
} from "@/shared/document/schema/action-items/field-nodes";
import { actionItemsSchema } from "@/shared/document/schema/document-schema";
import { describeDates, describeTriggers, describeValue } from "./summary-texts";

/**
 * The year matters here: a date in 2027 is written without its year, while "2028-03-10T14:00"
 * becomes "Mar 10, 2028, 14:00".
 */
const clock = { use24h: true, now: DateTime.fromISO("2027-01-05T12:00") };

/**
 * Building a node lets the schema fill in the attributes that a case leaves out.
 */
const dates = (values: Partial<DateTimeFieldAttributes>) =>
  describeDates(actionItemsSchema.node(dateTimeField.name, values).attrs as DateTimeFieldAttributes, clock);

test.each<[Partial<DateTimeFieldAttributes>, string]>([
  [{}, "Select a date..."],
  [{ startDateTime: "2027-03-10" }, "Mar 10"],
  [{ startDateTime: "2028-03-10T14:00" }, "Mar 10, 2028, 14:00"],
  [{ startDateTime: "2027-03-10T14:00", allowTime: false }, "Mar 10"],
  [{ startDateTime: "2027-03-10", recur: "FREQ=DAILY" }, "Mar 10 · Daily"],
  [{ startDateTime: "2027-03-10", isRangeSelectionMode: true }, "Select a date..."],
  [{ startDateTime: "2027-03-10", endDateTime: "2027-03-12", isRangeSelectionMode: true }, "Mar 10 – Mar 12"],
  [
    { startDateTime: "2027-03-10T14:00", endDateTime: "2027-03-10T15:30", isRangeSelectionMode: true },
    "Mar 10, 14:00 – 15:30",
  ],
  [{ recur: "FREQ=DAILY" }, "Select a date... · Daily"],
  [{ recur: "FREQ=DAILY", readOnly: true }, "Daily"],
  [{ startDateTime: "soon" }, "soon"],
])("dates %j are shown as “%s”", (values, text) => {
  expect(dates(values)).toBe(text);
});

test("triggers and other values are told in a few words", () => {
  const channel: BlueprintChannel = {
    require_mention: true,
    id: "1",
    type: "slack_channel",
    origin_id: "C1",
    origin_name: "#launch",
    origin_url: "",
  };
  // Only the number of triggers is told, so the same object may stand for two of them.
  const trigger = { id: "2", type: "rrule", rrule_expression: "FREQ=DAILY" } as never;
  expect(describeTriggers([channel], [trigger, trigger])).toBe("#launch, 2 triggers");
  expect(describeTriggers([], [])).toBe("No triggers");
  expect([null, [], ["a", 2], false].map(describeValue)).toEqual(["Not set", "Not set", "a, 2", "No"]);
});
