import { createHash } from "node:crypto";
import { setImmediate as turn, setTimeout as wait } from "node:timers/promises";
import type { MeetingImportRun } from "@/api/types";
import { isTooMuchText } from "@/shared/document/longest-text";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { addCanvas } from "../records/add-canvas";
import { canvases, MAX_TITLE_LENGTH } from "../records/canvases";
import { type Person, people } from "../records/people";
import { recordGroups } from "../store/record-groups";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { ImportedNote, ReadNotes } from "./read-notes";

interface ImportRunRecord extends StoredRecord, Omit<MeetingImportRun, "id"> {
  readonly user_id: string;
  readonly note_count: number;
  /** Why the other service gave nothing. */
  readonly refusal: string | null;
}

/** A note that has no canvas yet. */
interface WaitingNote extends StoredRecord, ImportedNote {
  readonly run_id: string;
  readonly user_id: string;
}

export const importRuns = collection<ImportRunRecord>("meeting-import-runs");
const waitingNotes = recordGroups<WaitingNote>("meeting-import-notes", "run_id");

const runsOf = lookup(importRuns, ({ user_id }) => user_id);
const importedCanvases = lookup(canvases, ({ imported_note }) => imported_note ?? null);

const QUEUED_MS = 1000;
/** A short import is still seen at work, and a long one doesn't last for hours. */
const WORK_MS = 6000;
const LEAST_PAUSE_MS = 10;

type NewRun = Pick<MeetingImportRun, "provider_id" | "surface_kind" | "file_name">;

/** As many notes as are stored in a few milliseconds. */
const NOTES_AT_ONCE = 200;

/** @param read the notes, or why there are none. */
export async function startImport(
  { store, clock }: ServiceContext,
  person: Person,
  run: NewRun,
  read: ReadNotes | string,
): Promise<MeetingImportRun> {
  const { notes, skippedRows } = typeof read === "string" ? { notes: [], skippedRows: 0 } : read;
  const id = createId("import");
  // The run itself comes last: notes without one are never read.
  for (let stored = 0; stored < notes.length; stored += NOTES_AT_ONCE) {
    store.transaction(() => {
      for (const [index, note] of notes.slice(stored, stored + NOTES_AT_ONCE).entries()) {
        waitingNotes(store).put({ ...note, id: `${id}_${stored + index}`, run_id: id, user_id: person.id });
      }
    });
    await turn();
  }
  return store.transaction(() => {
    const added = importRuns(store).put({
      ...run,
      id,
      user_id: person.id,
      status: "queued",
      error_message: null,
      created_at: clock.iso(),
      created_count: 0,
      skipped_count: 0,
      failed_count: 0,
      skipped_row_count: skippedRows,
      note_count: notes.length,
      refusal: typeof read === "string" ? read : null,
    });
    return importRunAnswer(added);
  });
}

/** Newest first. */
export function importRunAnswers(store: Store, person: Person): MeetingImportRun[] {
  return runsOf(store, person.id).map(importRunAnswer).reverse();
}

function importRunAnswer({ user_id, note_count, refusal, ...run }: ImportRunRecord): MeetingImportRun {
  return run;
}

/** Carries out what is asked for, and what the service's last end has cut off. Answers what ends it. */
export function watchImports(service: ServiceContext): () => void {
  const ending = new AbortController();
  const follow = ({ id }: ImportRunRecord) => {
    carryOut(service, id, ending.signal).catch((error) => {
      if (ending.signal.aborted) return;
      console.error(`${id} can't go on`, error);
      endRun(service.store, id, "The import couldn't be finished. Please start it again.");
    });
  };
  const endListening = importRuns(service.store).onChange((change) => {
    if (change.kind === "put" && !change.previous) follow(change.record);
  });
  for (const run of importRuns(service.store).list()) {
    if (run.status === "queued" || run.status === "running") follow(run);
  }
  return () => {
    endListening();
    ending.abort();
  };
}

async function carryOut(service: ServiceContext, id: string, signal: AbortSignal): Promise<void> {
  const { store } = service;
  await wait(QUEUED_MS, undefined, { signal });
  const run = importRuns(store).patch(id, { status: "running" });
  if (!run) return;
  if (run.refusal) return endRun(store, id, run.refusal);
  const pause = Math.max(WORK_MS / run.note_count, LEAST_PAUSE_MS);
  for (const note of waitingNotes(store).list(id)) {
    await wait(pause, undefined, { signal });
    // The person may have gone meanwhile, and the run with them.
    const person = people(store).get(run.user_id);
    if (!person || !importRuns(store).get(id)) return;
    importNote(service, person, note, run.provider_id);
  }
  endRun(store, id, null);
}

function endRun(store: Store, id: string, error_message: string | null): void {
  store.transaction(() => {
    waitingNotes(store).removeGroup(id);
    importRuns(store).patch(id, { status: error_message ? "failed" : "completed", error_message });
  });
}

/** The canvas and its place in the count are stored together: a run that goes on later makes none twice. */
function importNote(service: ServiceContext, person: Person, note: WaitingNote, providerId: string): void {
  const { store } = service;
  const { title, held_at, text, run_id } = note;
  const key = createHash("sha256").update(JSON.stringify([person.id, providerId, title, held_at, text]));
  const imported_note = key.digest("base64url");
  const isKnown = importedCanvases(store, imported_note).length > 0;
  const outcome = isTooMuchText(text) ? "failed_count" : isKnown ? "skipped_count" : "created_count";
  store.transaction(() => {
    if (outcome === "created_count") {
      addCanvas(service, person, {
        canvas_type: "meeting",
        title: title.slice(0, MAX_TITLE_LENGTH),
        content: text,
        imported_note,
        // Notes stand under the day of their meeting.
        ...(held_at && { created_at: held_at, updated_at: held_at }),
      });
    }
    const run = importRuns(store).get(run_id);
    if (run) importRuns(store).patch(run_id, { [outcome]: run[outcome] + 1 });
    waitingNotes(store).remove(note);
  });
}
