import type { SavedCanvasListView } from "@/api/types";
import {
  type CanvasListSearch,
  normalizeCanvasListQuery,
} from "@/client/library/canvases/search/canvas-list-search";

/** The address of the list of canvases that opens a saved view. */
export function savedViewToSearch({ id, query = {} }: SavedCanvasListView): CanvasListSearch {
  return { saved_view_id: id, ...normalizeCanvasListQuery(query) };
}
