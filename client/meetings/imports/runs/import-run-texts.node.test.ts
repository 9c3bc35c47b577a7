/*
 * Checks the texts of an import by laying small differences over one completed run and comparing
 * time, source and counts as a single line. The zone is set to UTC and the present moment is
 * passed in, so the expected "Today 09:05" doesn't depend on where or when the tests run.
 */
import { DateTime, Settings } from "luxon";
import { afterAll, beforeAll, expect, test } from "vitest";
import type { MeetingImportRun } from "@/api/types";
import { importRunTexts } from "./import-run-texts";

const run: MeetingImportRun = {
  id: "run_1",
  provider_id: "granola",
  status: "completed",
  error_message: null,
  created_at: "2027-01-01T09:05:00Z",
  file_name: null,
  surface_kind: "file_upload",
  created_count: 3,
  skipped_count: 0,
  failed_count: 0,
  skipped_row_count: 0,
};

beforeAll(() => {
  Settings.defaultZone = "utc";
});
// Luxon's default zone is global to the module, hence the way back.
afterAll(() => {
  Settings.defaultZone = "system";
});

test.each([
  [{}, "Today 09:05 · File upload · 3 created · 0 skipped"],
  [{ skipped_row_count: 1 }, "Today 09:05 · File upload · 3 created · 0 skipped · 1 row skipped"],
  [
    { file_name: "notes.csv", failed_count: 2, skipped_row_count: 4 },
    "Today 09:05 · notes.csv · 3 created · 0 skipped · 2 failed · 4 rows skipped",
  ],
  [{ surface_kind: "api_key", created_at: "soon" }, "Unknown time · API key · 3 created · 0 skipped"],
])("an import with %j reads %j", (differences, expected) => {
  // Noon of the day on which the run was created, which makes it "Today".
  const now = DateTime.fromISO("2027-01-01T12:00:00Z");
  const { time, source, counts } = importRunTexts({ ...run, ...differences }, true, now);
  expect([time, source, counts].join(" · ")).toBe(expected);
});
