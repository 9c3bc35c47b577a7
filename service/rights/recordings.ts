import type { PermissionLevel } from "@/api/types";
import { forbidden, notFound } from "../contract/service-error";
import type { Person } from "../records/people";
import { type RecordingRecord, recordings } from "../records/recordings";
import type { Store } from "../store/store";
import { memberCanvasFor } from "./canvases-and-folders";

/** The recording, if the person may do that much with what was said on its canvas. */
export function recordingFor(
  store: Store,
  person: Person,
  id: string,
  needed: PermissionLevel,
): RecordingRecord {
  const recording = recordings(store).get(id);
  if (!recording) throw notFound("Recording");
  memberCanvasFor(store, person, recording.canvas_id, needed, "transcript");
  return recording;
}

/** The recording, if the person may end it: their own whatever became of their rights, others' as an editor. */
export function endableRecordingFor(store: Store, person: Person, id: string): RecordingRecord {
  const recording = recordings(store).get(id);
  return recording?.user_id === person.id ? recording : recordingFor(store, person, id, "editor");
}

/** The recording, if it is the person's own: nobody else tells what was said in it. */
export function ownRecordingFor(store: Store, person: Person, id: string): RecordingRecord {
  const recording = recordingFor(store, person, id, "editor");
  if (recording.user_id !== person.id) throw forbidden("This is somebody else's recording");
  return recording;
}
