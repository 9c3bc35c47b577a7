/*
 * Seeds one failed and one written data export, dated back from the service's clock. sowExport
 * stores the record and returns it, and seedExports passes the second one on to writeDataExport;
 * the failed one is left as a record without that step.
 */
import { DAY_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { type DataExportRecord, dataExports, newDataExport, writeDataExport } from "../exports/data-exports";
import { people } from "../records/people";

/** Two earlier exports of Northwind's admins, of which one has failed. */
export async function seedExports(service: ServiceContext): Promise<void> {
  const failure: Partial<DataExportRecord> = {
    status: "failed",
    error_message: "The export took too long.\nPlease start a new one.",
  };
  sowExport(service, "user_ana", { daysAgo: 20, time: "09:12", ...failure });
  const written = sowExport(service, "user_ingrid", { daysAgo: 6, time: "16:55" });
  if (written) await writeDataExport(service, written);
}

interface Sown extends Partial<DataExportRecord> {
  readonly daysAgo: number;
  readonly time: string;
}

/**
 * Gives undefined when the creator isn't among the people, and the caller then skips the writing.
 */
function sowExport(service: ServiceContext, creatorId: string, { daysAgo, time, ...fields }: Sown) {
  const { store, clock } = service;
  const creator = people(store).get(creatorId);
  if (!creator) return undefined;
  // The sample date stands for its length, 10, which cuts an ISO time down to its day. With the
  // clock on 2026-12-31, 20 days ago gives 2026-12-11 and the file name usage-2026-12-11.csv.
  const day = new Date(clock.now() - daysAgo * DAY_MS).toISOString().slice(0, "2026-12-03".length);
  const record = newDataExport(service, creator, { type: "user_usage_summary_v1", format: "csv" });
  // The given fields come last, so that "failed" replaces the status of the new record.
  return dataExports(store).put({
    ...record,
    filename: `usage-${day}.csv`,
    created_at: `${day}T${time}:00.000Z`,
    ...fields,
  });
}
