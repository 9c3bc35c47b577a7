/*
 * Derives what a list row says about an import from its raw record, and tells whether the import
 * is still going on. The same test of activity decides about the spinner and the polling.
 */
import { DateTime } from "luxon";
import type { MeetingImportRun } from "@/api/types";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { countOf } from "@/client/core/format/words";

/** The service still works on it. */
export function isActiveRun({ status }: Pick<MeetingImportRun, "status">): boolean {
  return status === "queued" || status === "running";
}

/** When the run began, what was imported and what became of it. */
export function importRunTexts(run: MeetingImportRun, use24HourClock: boolean, now?: DateTime) {
  // Empty texts count as missing: a created_at of "soon" gives "Unknown time", and a null file
  // name falls back to the kind.
  const { created_at, file_name, surface_kind } = run;
  return {
    time: formatDateTimeLabel(DateTime.fromISO(created_at), use24HourClock, now) || "Unknown time",
    source: file_name || (surface_kind === "api_key" ? "API key" : "File upload"),
    counts: countTexts(run).join(" · "),
  };
}

function countTexts({ created_count, skipped_count, failed_count, skipped_row_count }: MeetingImportRun) {
  // Created and skipped appear even at zero, the other two only above it.
  return [
    `${created_count} created`,
    `${skipped_count} skipped`,
    ...(failed_count > 0 ? [`${failed_count} failed`] : []),
    ...(skipped_row_count > 0 ? [`${countOf(skipped_row_count, "row")} skipped`] : []),
  ];
}
