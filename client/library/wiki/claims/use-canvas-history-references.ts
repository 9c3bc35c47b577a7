import type { CanvasApiCallbacks, CanvasHistoryReference } from "@/client/editor/canvas-editor/canvas-api";
import { useRecordsByIds } from "./use-records-by-ids";

export interface CanvasVersion {
  readonly canvasId: string;
  readonly historyId: string;
}

/** What is known of versions of canvases, by the versions' ids; null for those that can't be read. */
export function useCanvasHistoryReferences(
  versions: readonly CanvasVersion[],
  fetchReferences: CanvasApiCallbacks["fetchCanvasHistoryReferences"],
): ReadonlyMap<string, CanvasHistoryReference | null> {
  const ids = fetchReferences ? versions.map(({ historyId }) => historyId) : [];
  return useRecordsByIds(ids, async (missingIds) => {
    const answers = await Promise.all(
      [...groupByCanvas(missingIds, versions)].map(async ([canvasId, historyIds]) => {
        const answer = await fetchReferences?.(canvasId, historyIds);
        return historyIds.map((id) => [id, answer?.get(id) ?? null] as const);
      }),
    );
    return new Map(answers.flat());
  });
}

function groupByCanvas(
  historyIds: readonly string[],
  versions: readonly CanvasVersion[],
): ReadonlyMap<string, readonly string[]> {
  const groups = new Map<string, string[]>();
  const left = new Set(historyIds);
  for (const { canvasId, historyId } of versions) {
    // A version belongs to one canvas: the first that is named with it.
    if (!left.delete(historyId)) continue;
    groups.set(canvasId, [...(groups.get(canvasId) ?? []), historyId]);
  }
  return groups;
}
