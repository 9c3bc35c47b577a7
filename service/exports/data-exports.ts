import type { DataExport, DataExportCreate } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { files, newFile, removeFile, storeFile } from "../files/files";
import { signedQuery } from "../files/signatures";
import { type Person, people, userAnswer } from "../records/people";
import { collection, type StoredRecord } from "../store/store";
import { csvText } from "./csv";
import { usageRows } from "./usage-rows";

export interface DataExportRecord extends StoredRecord {
  readonly organization_id: string;
  readonly creator_id: string;
  readonly type: string;
  readonly format: string;
  readonly filename: string;
  readonly status: DataExport["status"];
  readonly error_message: string | null;
  readonly created_at: string;
  readonly file_id: string | null;
  readonly file_size_rows: number | null;
}

export const dataExports = collection<DataExportRecord>("data-exports");

/** How long an export waits, and after how long it is written. */
const PENDING_MS = 3000;
const RUNNING_UNTIL_MS = 8000;

export function newDataExport(
  { clock }: ServiceContext,
  creator: Person,
  { type, format }: DataExportCreate,
): DataExportRecord {
  const created_at = clock.iso();
  return {
    id: createId("export"),
    organization_id: creator.organization_id,
    creator_id: creator.id,
    type,
    format,
    filename: `usage-${created_at.slice(0, "2026-12-03".length)}.${format}`,
    status: "pending",
    error_message: null,
    created_at,
    file_id: null,
    file_size_rows: null,
  };
}

export function isInProgress({ status }: DataExportRecord): boolean {
  return status === "pending" || status === "running";
}

/**
 * Takes the organisation's exports as far as they should have come by now. Done whenever somebody looks at them: none
 * is left behind by a service that was stopped in the middle.
 */
export async function continueDataExports(service: ServiceContext, organizationId: string): Promise<void> {
  const { store, clock } = service;
  const unfinished = dataExports(store)
    .list()
    .filter((record) => record.organization_id === organizationId && isInProgress(record));
  for (const record of unfinished) {
    const age = clock.now() - Date.parse(record.created_at);
    if (age >= RUNNING_UNTIL_MS) await writeDataExport(service, record);
    else if (age >= PENDING_MS) dataExports(store).patch(record.id, { status: "running" });
  }
}

export async function writeDataExport(service: ServiceContext, record: DataExportRecord): Promise<void> {
  const { store } = service;
  try {
    const rows = await usageRows(service, record.organization_id);
    // Two people may have looked at the same time.
    if (dataExports(store).get(record.id)?.status === "completed") return;
    const file = newFile(service, {
      organization_id: record.organization_id,
      // Nobody's own: it is open to admins only, and who made it may not stay one.
      owner_id: null,
      filename: record.filename,
      content_type: "text/csv; charset=utf-8",
      size: 0,
    });
    const { id } = storeFile(service, { ...file, is_listed: false }, csvText(rows));
    dataExports(store).patch(record.id, {
      status: "completed",
      file_id: id,
      file_size_rows: rows.length - 1,
    });
  } catch (error) {
    console.error(`${record.id} couldn't be written`, error);
    dataExports(store).patch(record.id, {
      status: "failed",
      error_message: "The file couldn't be written. Please start a new export.",
    });
  }
}

export function removeDataExport(service: ServiceContext, record: DataExportRecord): void {
  const file = fileOf(service, record);
  dataExports(service.store).remove(record.id);
  if (file) removeFile(service, file);
}

export function dataExportAnswer(
  service: ServiceContext,
  record: DataExportRecord,
  reader: Person,
): DataExport {
  const creator = people(service.store).get(record.creator_id);
  const file = fileOf(service, record);
  return {
    id: record.id,
    type: record.type,
    format: record.format,
    filename: record.filename,
    status: record.status,
    error_message: record.error_message,
    created_at: record.created_at,
    creator: creator ? userAnswer(service, creator) : { id: record.creator_id },
    file_size_rows: record.file_size_rows,
    file_size_bytes: file?.size ?? null,
    download_url: file && reader.role === "admin" ? downloadAddress(service, record, reader) : null,
  };
}

/** Opens in any browser, also where nobody is signed in, and tells who was given it. */
function downloadAddress(service: ServiceContext, { id }: DataExportRecord, reader: Person): string {
  const access = signedQuery(service, "read", downloadAccess(id, reader.id));
  return `${service.address}/api/data/exports/${id}/download?user_id=${encodeURIComponent(reader.id)}&${access}`;
}

/** What the signature of a download's address stands for. */
export function downloadAccess(exportId: string, readerId: string): string {
  return `${exportId}\n${readerId}`;
}

export function fileOf({ store }: ServiceContext, { file_id }: DataExportRecord) {
  return file_id ? files(store).get(file_id) : undefined;
}
