import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import type { CanvasHistoryReference } from "./canvas-api";

/** Stored versions don't change, so their authors and times are asked for once. */
const STALE_MS = 300_000;

/** The authors and times of a canvas's stored versions. Those that can't be read are null. */
export async function fetchCanvasHistoryReferences(
  canvasId: string,
  historyIds: readonly string[],
): Promise<ReadonlyMap<string, CanvasHistoryReference | null>> {
  const ids = [...new Set(historyIds)].sort();
  const references = new Map<string, CanvasHistoryReference | null>(ids.map((id) => [id, null]));
  if (ids.length === 0) return references;
  try {
    const params = { path: { canvas_id: canvasId }, query: { history_id: ids } };
    const { data } = await appQueryClient.fetchQuery({
      ...apiQueryOptions("get", "/canvas/{canvas_id}/history/metadata", { params }),
      staleTime: STALE_MS,
    });
    for (const entry of data) if (references.has(entry.id)) references.set(entry.id, entry);
  } catch {
    // A text can be read without them.
  }
  return references;
}
