/*
 * Checks how activity is merged and how ages are worded, with fixed times and no browser.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { WikiDigestRow } from "@/api/types";
import { formatAge } from "./format-age";
import { mergeWikiActivity } from "./wiki-activity";

const digestRow = (id: string, last_activity_at: string): WikiDigestRow => ({
  id,
  title: `Digest of ${id}`,
  last_activity_at,
  new_page: false,
  can_edit: true,
  chips: [],
});
/**
 * The title differs from the digest's, so an entry shows which source named it.
 */
const recentPage = (id: string, updated_at: string) => ({ id, title: `Page ${id}`, updated_at });

test("a page stands in the activity once, by its newest name and time", () => {
  const digest = { rows: [digestRow("a", "2026-12-04T10:00:00Z"), digestRow("b", "2026-12-01T10:00:00Z")] };
  const pages = [
    recentPage("b", "2026-12-05T10:00:00Z"),
    recentPage("a", "2026-12-03T10:00:00Z"),
    recentPage("c", "2026-12-04T10:00:00Z"),
    recentPage("d", "unknown"),
  ];
  const entries = mergeWikiActivity(digest, pages).map(({ title, activityAt, digestRow: row }) => [
    title,
    activityAt,
    row?.id,
  ]);
  // `a` keeps the digest's time, the 4th over the 3rd, but takes the page's title. It ties with
  // `c` and stays ahead, as digest rows go in first and the sort is stable. `d` has no readable
  // time and goes last.
  expect(entries).toEqual([
    ["Page b", "2026-12-05T10:00:00Z", "b"],
    ["Page a", "2026-12-04T10:00:00Z", "a"],
    ["Page c", "2026-12-04T10:00:00Z", undefined],
    ["Page d", "unknown", undefined],
  ]);
  expect(mergeWikiActivity(null)).toEqual([]);
});

// Now is noon on the 20th. The first time lies 30 seconds ahead, and a negative age still reads
// "now". 23.5 hours are rounded down to 23.
test.each([
  ["2026-12-20T12:00:30Z", "now"],
  ["2026-12-20T11:05:00Z", "55 min"],
  ["2026-12-19T12:30:00Z", "23 h"],
  ["2026-12-13T11:00:00Z", "7 d"],
  ["2026-12-04T12:00:00Z", "Dec 4"],
  ["soon", ""],
])("what happened at %s is %j old", (time, age) => {
  expect(formatAge(time, DateTime.fromISO("2026-12-20T12:00:00Z"))).toBe(age);
});
