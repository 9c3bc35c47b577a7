/*
 * Starts and stops recordings on a canvas, takes in their transcript lines, and lets them be read,
 * corrected and deleted. A recording runs while ended_at is null; once it has ended, isOver
 * decides whether late lines still get in, depending on who or what ended it. Rights are checked
 * by lookups that come first in each operation: adding lines needs one's own recording, correcting
 * or deleting them the right to edit. Lines are stored by canvas, so itemsIn narrows them to one
 * recording.
 */
import { MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { canvasAttachments } from "../records/canvas-attachments";
import { canvases } from "../records/canvases";
import {
  type RecordingRecord,
  recordingAnswer,
  recordings as recordingsIn,
  runningRecordingsOf,
} from "../records/recordings";
import {
  addTranscriptItems,
  type TranscriptItemRecord,
  transcriptItemAnswer,
  transcriptItems,
} from "../records/transcript-items";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import { endableRecordingFor, ownRecordingFor, recordingFor } from "../rights/recordings";
import type { Store } from "../store/store";
import { operations } from "./operations";

/** The last words of a recording may have to wait for a connection. */
const LATE_ITEMS_MS = 10 * MINUTE_MS;

export const recordings = operations({
  async createRecording({ user, path, query, body, store, service }) {
    // The only wait stands before the checks. From here to the end of the transaction no other
    // request can come in between, so two at once can't both find that nobody is recording.
    await service.prepareReading(path.canvas_id);
    const canvas = memberCanvasFor(store, user, path.canvas_id, "editor", "transcript");
    if (canvas.canvas_type !== "default" && canvas.canvas_type !== "meeting") {
      throw forbidden("Meetings can't be recorded here");
    }
    // Looks at all of the person's running recordings, on whichever canvas, not just this one.
    const running = runningRecordingsOf(store, user.id);
    if (running.length > 0 && !query.force_stop_ongoing_recordings) {
      throw new ServiceError(409, "You are already recording", { code: "active_recordings_exist" });
    }
    const now = service.clock.iso();
    // Takes the content from readCanvas if there is any and from the stored record otherwise. Text
    // of blanks only counts as empty below.
    const { content } = service.readCanvas(canvas.id) ?? canvas;
    // The end of the old recordings, the new one and its attachment on the canvas belong to one
    // transaction, so that none is stored without the others.
    const recording = store.transaction(() => {
      // What begins with a recording holds the notes of a meeting, and is looked for among them.
      if (!content.trim()) canvases(store).patch(canvas.id, { canvas_type: "meeting" });
      // Being taken over closes a recording at once, without the time for late lines.
      for (const { id } of running) recordingsIn(store).patch(id, { ended_at: now, is_taken_over: true });
      const created = recordingsIn(store).put({
        id: createId("recording"),
        canvas_id: canvas.id,
        user_id: user.id,
        // Without a body there is no language.
        transcription_language: body?.transcription_language ?? null,
        created_at: now,
        ended_at: null,
      });
      canvasAttachments(store).put({
        id: createId("attachment"),
        canvas_id: canvas.id,
        file_id: null,
        thing: { type: "recording", recording: recordingAnswer(created) },
        name: "",
        author_id: user.id,
        version: 1,
        created_at: now,
        updated_at: now,
      });
      return created;
    });
    return { data: recordingAnswer(recording) };
  },

  stopRecording({ user, path, store, service }) {
    const recording = endableRecordingFor(store, user, path.recording_id);
    // Stopping twice is no error and keeps the first ended_at, so the time for late lines doesn't
    // start anew.
    if (recording.ended_at) return { data: recordingAnswer(recording) };
    const ended_at = service.clock.iso();
    // Ended by somebody else, it takes no more lines; ended by its owner, it still has the minutes
    // for late ones.
    const is_taken_over = recording.user_id !== user.id;
    recordingsIn(store).patch(recording.id, { ended_at, is_taken_over });
    return { data: recordingAnswer(recording) };
  },

  createTranscriptItems({ user, path, body, store, service }) {
    const recording = ownRecordingFor(store, user, path.recording_id);
    if (isOver(service, recording)) {
      throw new ServiceError(409, "This recording was stopped", { code: "recording_stopped" });
    }
    return { data: addTranscriptItems(service, recording, body).map(transcriptItemAnswer) };
  },

  /** Without a size it is the whole transcript: pages that only read ask once. */
  listCanvasTranscriptItems({ user, path, query: { size, after = "" }, store }) {
    const canvas = memberCanvasFor(store, user, path.canvas_id, "viewer", "transcript");
    // The cursor is a created_at and not an id, so it holds even if the line it came from is
    // deleted. With no line that old, findLastIndex gives -1 and reading starts at 0.
    const all = transcriptItems(store).list(canvas.id);
    // What is new stands at the end, and a meeting asks for it every few seconds.
    const start = after ? all.findLastIndex(({ created_at }) => created_at <= after) + 1 : 0;
    // A size below 1 is raised to 1, so a page can't be empty while lines remain.
    const shown = all.slice(start, size === undefined ? undefined : start + Math.max(size, 1));
    // An empty page hands the reader's own cursor back; it is null only if there was none and
    // nothing to show.
    return {
      data: shown.map(transcriptItemAnswer),
      page_info: {
        end_cursor: shown.at(-1)?.created_at ?? (after || null),
        has_next_page: start + shown.length < all.length,
      },
    };
  },

  updateTranscriptItem({ user, path, body, store, service }) {
    const recording = recordingFor(store, user, path.recording_id, "editor");
    // Searched only within this recording, so the id of a line from another one is not found, even
    // on the same canvas.
    const item = itemsIn(store, recording).find(({ id }) => id === path.transcript_item_id);
    if (!item) throw notFound("Transcript line");
    const text = body.text.trim();
    if (!text) throw new ServiceError(422, "A transcript line can't be empty");
    const updated_at = service.clock.iso();
    // The rest of the line is kept, created_at too, so a correction doesn't move it past the
    // readers' cursors.
    return { data: transcriptItemAnswer(transcriptItems(store).put({ ...item, text, updated_at })) };
  },

  deleteTranscriptItem({ user, path, store }) {
    const recording = recordingFor(store, user, path.recording_id, "editor");
    if (removeItems(store, recording, [path.transcript_item_id]) === 0) throw notFound("Transcript line");
    return { data: null };
  },

  deleteTranscriptItems({ user, path, body, store }) {
    const recording = recordingFor(store, user, path.recording_id, "editor");
    // An id given twice counts once. Of [a, a, b] with b gone, two are wanted, one is deleted and
    // one is skipped.
    const wanted = new Set(body.transcript_item_ids);
    const deleted = removeItems(store, recording, [...wanted]);
    return { data: { deleted, skipped_missing: wanted.size - deleted } };
  },
});

function isOver({ clock }: ServiceContext, { ended_at, is_taken_over }: RecordingRecord): boolean {
  if (!ended_at) return false;
  // The limit itself still counts: ended by its owner at 12:00:00, a recording takes lines up to
  // and including 12:10:00.
  return is_taken_over === true || Date.parse(ended_at) + LATE_ITEMS_MS < clock.now();
}

function itemsIn(store: Store, recording: RecordingRecord): TranscriptItemRecord[] {
  return transcriptItems(store)
    .list(recording.canvas_id)
    .filter(({ recording_id }) => recording_id === recording.id);
}

/** Answers how many of them there were. */
function removeItems(store: Store, recording: RecordingRecord, ids: readonly string[]): number {
  const wanted = new Set(ids);
  // Ids that are missing or belong to another recording simply don't match, and the callers learn
  // of them from the count.
  const found = itemsIn(store, recording).filter(({ id }) => wanted.has(id));
  store.transaction(() => {
    for (const item of found) transcriptItems(store).remove(item);
  });
  return found.length;
}
