/*
 * Remembers when each person last opened a canvas, and gives these times back per person through
 * an index on the user id.
 */
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { Person } from "./people";

interface CanvasViewRecord extends StoredRecord {
  readonly user_id: string;
  readonly canvas_id: string;
  readonly viewed_at: string;
}

export const canvasViews = collection<CanvasViewRecord>("canvas-views");

const viewsOf = lookup(canvasViews, ({ user_id }) => user_id);

export function recordCanvasView(store: Store, userId: string, canvasId: string, viewedAt: string): void {
  // Person and canvas together make the id, so opening a canvas again overwrites its record, and
  // `canvasViewsOf` finds one time per canvas.
  const id = `${userId}:${canvasId}`;
  canvasViews(store).put({ id, user_id: userId, canvas_id: canvasId, viewed_at: viewedAt });
}

/** By canvas id, when the person last opened it. */
export function canvasViewsOf(store: Store, person: Person): ReadonlyMap<string, string> {
  return new Map(viewsOf(store, person.id).map((view) => [view.canvas_id, view.viewed_at]));
}
