/*
 * Handles an organisation's data exports from start to deletion. Creating one stores a record and
 * answers with it straight away, and listing has continueDataExports take the work further before
 * it reads the records. A download needs no session: it goes by an address signed for one person,
 * whose status and role are checked again each time. Starts and downloads leave audit events.
 */
import { readFile } from "node:fs/promises";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import {
  continueDataExports,
  dataExportAnswer,
  dataExports,
  downloadAccess,
  fileOf,
  isInProgress,
  newDataExport,
  removeDataExport,
} from "../exports/data-exports";
import { addressName, filePath } from "../files/files";
import { isSignedFor } from "../files/signatures";
import { recordAuditEvent } from "../records/audit-events";
import { people } from "../records/people";
import { checkIsAdmin } from "../rights/admins";
import { operations } from "./operations";
import { page } from "./page";

export const exports = operations({
  async listDataExports({ user, query, store, service }) {
    // Awaited before the records are read, so that the list shows the statuses this step arrives
    // at.
    await continueDataExports(service, user.organization_id);
    const newestFirst = dataExports(store)
      .list()
      .filter(({ organization_id }) => organization_id === user.organization_id)
      .sort((a, b) => b.created_at.localeCompare(a.created_at));
    // Spread after the 50, a size in the query takes its place.
    return page(newestFirst, { size: 50, ...query }, (record) => dataExportAnswer(service, record, user));
  },

  createDataExport({ user, body, store, service }) {
    checkIsAdmin(user, "create exports");
    // Record and audit event are stored together, so no export starts without a trace.
    return store.transaction(() => {
      const record = dataExports(store).put(newDataExport(service, user, body));
      recordAuditEvent(service, "data_export_started", user, { export_id: record.id, kind: "usage" });
      return { data: dataExportAnswer(service, record, user) };
    });
  },

  deleteDataExport({ user, path, store, service }) {
    checkIsAdmin(user, "delete exports");
    const record = dataExports(store).get(path.data_export_id);
    // A missing record fails the same comparison, so exports of other organisations look as if
    // they didn't exist.
    if (record?.organization_id !== user.organization_id) throw notFound("Data export");
    if (isInProgress(record)) {
      throw new ServiceError(409, "Cannot delete an export while it is still being generated");
    }
    removeDataExport(service, record);
    return { data: null };
  },

  async downloadDataExport({ path, query, raw, store, service }) {
    // The reader is whoever the address names. An unknown id is refused by the status test, before
    // the signature is looked at.
    const reader = people(store).get(query.user_id);
    const access = downloadAccess(path.data_export_id, reader?.id ?? "");
    if (reader?.status !== "active" || !isSignedFor(service, "read", access, new URL(raw.url).searchParams)) {
      throw forbidden("This address is no longer valid");
    }
    // The signature shows whom the address was made for, not that this person is still an admin.
    checkIsAdmin(reader, "download exports");
    const record = dataExports(store).get(path.data_export_id);
    const file = record && fileOf(service, record);
    // The file's own address would stay open to who isn't an admin any more.
    const bytes = file && (await readFile(filePath(service, file)).catch(() => undefined));
    // No record, no file and a failed read all end up here, ahead of the audit event, so just
    // downloads whose bytes were read are recorded.
    if (!bytes) throw notFound("Data export");
    recordAuditEvent(service, "data_export_downloaded", reader, { export_id: record.id, kind: "usage" });
    // With no-store the browser can't answer from its cache, which would pass by the checks above.
    return new Response(bytes, {
      headers: {
        "content-type": file.content_type,
        "content-disposition": `attachment; filename*=UTF-8''${addressName(file)}`,
        "x-content-type-options": "nosniff",
        "cache-control": "no-store",
      },
    });
  },
});
