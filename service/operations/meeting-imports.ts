/*
 * Lists the providers and a person's import runs, and starts a run from a key or from an uploaded
 * file. Both ways end in startImport, which gets a description of the run and what was read.
 */
import { ServiceError } from "../contract/service-error";
import { inWorker } from "../long-work/in-worker";
import { importRunAnswers, startImport } from "../meeting-imports/import-runs";
import { importSurface, meetingImportProviders } from "../meeting-imports/providers";
import { sampleMeetingNotes } from "../samples/sample-meeting-notes";
import { operations } from "./operations";

export const meetingImports = operations({
  listMeetingImportProviders: () => ({ data: [...meetingImportProviders] }),

  listMeetingImportRuns: ({ user, store }) => ({ data: importRunAnswers(store, user) }),

  /** The key is used here and nowhere else: neither the run nor a log has it. */
  async startMeetingImportWithApiKey({ user, body: { provider_id, surface_id, api_key }, service }) {
    const { kind: surface_kind } = importSurface(provider_id, surface_id, "api_key");
    const key = api_key.trim();
    if (!key) throw new ServiceError(422, "Enter an API key");
    const notes = sampleMeetingNotes(key, service.clock.now());
    // A refused key is no error of the request: the text takes the place of the notes, and the run
    // that is started fails with it.
    const read = notes ? { notes, skippedRows: 0 } : "This API key was refused. Check it and start again.";
    return { data: await startImport(service, user, { provider_id, surface_kind, file_name: null }, read) };
  },

  async startMeetingImportWithFile({ user, raw, service }) {
    const body = new Uint8Array(await raw.arrayBuffer());
    // The content type goes along because it names the boundary, without which a multipart body
    // can't be taken apart.
    const { run, read } = await inWorker("readUpload", body, raw.headers.get("content-type") ?? "");
    return { data: await startImport(service, user, run, read) };
  },
});
