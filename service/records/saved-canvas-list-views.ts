import type { CanvasListQuery, SavedCanvasListView } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { Person } from "./people";

/** A state of the list of canvases that somebody keeps under a name, for themselves. */
export interface SavedCanvasListViewRecord extends StoredRecord {
  readonly user_id: string;
  readonly name: string;
  readonly query: CanvasListQuery;
}

export const savedCanvasListViews = collection<SavedCanvasListViewRecord>("saved-canvas-list-views");

const viewsOf = lookup(savedCanvasListViews, ({ user_id }) => user_id);

/** The oldest first. */
export function savedCanvasListViewsOf(store: Store, person: Person): readonly SavedCanvasListViewRecord[] {
  return viewsOf(store, person.id);
}

export function savedCanvasListViewAnswer({
  id,
  name,
  query,
}: SavedCanvasListViewRecord): SavedCanvasListView {
  return { id, name, query };
}
