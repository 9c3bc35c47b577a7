import { apiInfiniteQueryOptions } from "@/client/core/api/queries";
import { buildCanvasListRequest, type CanvasListSearch } from "./canvas-list-search";

/** An answer that came while the address changed needn't be asked for again once the page shows it. */
const FRESH_MS = 2000;

/** The pages of the list that an address asks for. */
export function canvasListQueryOptions(search: CanvasListSearch, currentUserId: string | undefined) {
  const query = buildCanvasListRequest(search, currentUserId);
  return { ...apiInfiniteQueryOptions("get", "/canvas/", { params: { query } }), staleTime: FRESH_MS };
}
