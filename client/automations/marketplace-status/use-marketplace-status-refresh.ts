/*
 * Watches an automation's cached record and, if asked, its document, and invalidates the status
 * and changes queries once edits have paused. Both watchers feed one timer that lives as long as
 * the effect.
 */
import { hashKey, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { watchDocumentEdits } from "./watch-document-edits";

/** Every key changes the text: the service compares it once somebody pauses. */
const PAUSE_MS = 4000;

/** Asks again whether an automation differs from what was submitted, after somebody has changed it. */
export function useMarketplaceStatusRefresh(
  canvasId: string,
  enabled: boolean,
  watchContentEdits: boolean,
): void {
  const queryClient = useQueryClient();
  // The hook is called on each render, as hooks must be; null stands for no document to watch.
  const provider = useCanvasDocumentProvider(enabled && watchContentEdits ? canvasId : null);

  useEffect(() => {
    if (!enabled) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const refreshLater = () => {
      // Each change restarts the wait: edits at 0 and 3 seconds lead to one refresh, at 7 seconds.
      clearTimeout(timer);
      timer = setTimeout(() => refreshSourceStatus(queryClient, canvasId), PAUSE_MS);
    };
    const stops = [
      watchRecord(queryClient, canvasId, refreshLater),
      provider ? watchDocumentEdits(provider, refreshLater) : undefined,
    ];
    return () => {
      // Without this, a pending refresh would still fire after unmounting or for the previous
      // canvas.
      clearTimeout(timer);
      for (const stop of stops) stop?.();
    };
  }, [queryClient, canvasId, enabled, provider]);
}

function refreshSourceStatus(queryClient: QueryClient, canvasId: string): void {
  const params = { path: { canvas_id: canvasId } };
  for (const queryKey of [
    apiQueryKey("get", "/canvas/{canvas_id}/agent_template_publications/source_status", { params }),
    apiQueryKey("get", "/canvas/{canvas_id}/agent_template_publications/source_changes", { params }),
  ]) {
    void queryClient.invalidateQueries({ queryKey });
  }
}

/** The title, the icon and the settings stand in the automation's record. */
function watchRecord(queryClient: QueryClient, canvasId: string, onChange: () => void): () => void {
  // Cache events arrive for all queries, so the record's is picked out by its hash.
  const { queryKey } = canvasQueryOptions(canvasId);
  const recordHash = hashKey(queryKey);
  let known: unknown = queryClient.getQueryData(queryKey);
  return queryClient.getQueryCache().subscribe(({ type, query }) => {
    // A query also reports "updated" when just its fetch state moves. Comparing the data by
    // reference lets those events pass unnoticed.
    if (type !== "updated" || query.queryHash !== recordHash || query.state.data === known) return;
    known = query.state.data;
    onChange();
  });
}
