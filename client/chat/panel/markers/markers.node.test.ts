/*
 * Checks, without a browser, the wording of message ages at their limits and the reading of tab
 * ids.
 */
import { expect, test } from "vitest";
import { parsePanelTabId } from "./panel-tab-id";
import { formatRelativeTime } from "./relative-time";

/**
 * Without an offset, both Date.parse and Luxon read this as local time, so the results hold in any
 * time zone.
 */
const CREATED = "2027-01-04T12:00:00";
const after = (seconds: number) => Date.parse(CREATED) + seconds * 1_000;

// Pairs such as 59 and 60 stand on either side of a limit. Minus 13 hours is 23:00 on the day
// before, so the date appears; minus 30 seconds is the same day and reads "now".
test.each([
  [-30, "now"],
  [59, "now"],
  [60, "1 minute ago"],
  [119, "1 minute ago"],
  [120, "2 minutes ago"],
  [3_599, "59 minutes ago"],
  [3_600, "1 hour ago"],
  [7_200, "2 hours ago"],
  // Just past midnight.
  [12 * 3_600, "Jan 4, 2027, 12:00"],
  [-13 * 3_600, "Jan 4, 2027, 12:00"],
  [Number.NaN, ""],
])("a message of %i seconds ago says when it came", (seconds, text) => {
  expect(formatRelativeTime(CREATED, after(seconds), true)).toBe(text);
});

test("a time that can't be read says nothing", () => {
  expect(formatRelativeTime("soon", after(0), true)).toBe("");
});

// Only the first colon splits an id, so "a:b" stays whole.
test.each([
  ["terminal", { kind: "terminal" }],
  ["space:pull_requests", { kind: "space", spaceKey: "pull_requests" }],
  ["attachment:a:b", { kind: "attachment", attachmentId: "a:b" }],
  ["file:f", { kind: "file", fileId: "f" }],
  ["space:elsewhere", undefined],
  ["attachment:", undefined],
  ["terminal:x", undefined],
  ["file", undefined],
])("%s names a tab or nothing", (id, reference) => {
  expect(parsePanelTabId(id)).toEqual(reference);
});
