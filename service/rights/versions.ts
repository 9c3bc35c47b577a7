import type { PermissionLevel } from "@/api/types";
import { forbidden, notFound } from "../contract/service-error";
import { type CanvasVersion, versionsOf } from "../documents/versions";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { canvasFor } from "./canvases-and-folders";
import { isMember } from "./levels";

/** The canvas, if the person may see how its text came to be. Whoever only has its link sees the text as it is. */
export function historyFor(
  store: Store,
  person: Person,
  canvasId: string,
  needed: PermissionLevel,
): CanvasRecord {
  const canvas = canvasFor(store, person, canvasId, needed);
  if (!isMember(store, person, canvas)) throw forbidden("This canvas's history isn't shared with you");
  return canvas;
}

/** The version, if it is one of the canvas's and the person may do that much there. */
export function versionFor(
  store: Store,
  person: Person,
  { canvas_id, history_id }: { canvas_id: string; history_id: string },
  needed: PermissionLevel,
): CanvasVersion {
  const canvas = historyFor(store, person, canvas_id, needed);
  const version = versionsOf(store, canvas.id).find(({ id }) => id === history_id);
  if (!version || version.is_deleted) throw notFound("Version");
  return version;
}
