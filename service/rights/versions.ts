import type { PermissionLevel } from "@/api/types";
import { notFound } from "../contract/service-error";
import { type CanvasVersion, versionsOf } from "../documents/versions";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { memberCanvasFor } from "./canvases-and-folders";

/** The version, if it is one of the canvas's and the person may do that much there. */
export function versionFor(
  store: Store,
  person: Person,
  { canvas_id, history_id }: { canvas_id: string; history_id: string },
  needed: PermissionLevel,
): CanvasVersion {
  const canvas = memberCanvasFor(store, person, canvas_id, needed, "history");
  const version = versionsOf(store, canvas.id).find(({ id }) => id === history_id);
  if (!version || version.is_deleted) throw notFound("Version");
  return version;
}
