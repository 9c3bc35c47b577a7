import type { QueryClient } from "@tanstack/react-query";
import type { CanvasChangeNotice as SentNotice } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasActionItemsQueryOptions } from "@/client/core/queries/action-items";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { invalidateChatQueries } from "@/client/core/queries/chats";
import { invalidateByRefreshKeys } from "@/client/core/queries/refresh-keys";
import { parseRecord } from "@/shared/plain-values";

/** Tells open windows what changed around a canvas's text, and by whom. */
export interface CanvasChangeNotice {
  readonly propertiesChanged: readonly string[];
  readonly refreshKeys: readonly string[];
  readonly originUserId: string | null;
  /** The window that made the change. */
  readonly originSessionId: string | null;
}

/** Undefined for other broadcasts, and for what concerns another canvas. */
export function parseChangeNotice(text: string, canvasId: string): CanvasChangeNotice | undefined {
  const sent: Partial<SentNotice> | undefined = parseRecord(text);
  if (sent?.type !== "korvel:canvas-change" || sent.canvas_id !== canvasId) return undefined;
  return {
    propertiesChanged: sent.properties_changed ?? [],
    refreshKeys: sent.refresh_keys ?? [],
    originUserId: sent.origin_user_id ?? null,
    originSessionId: sent.origin_session_id ?? null,
  };
}

interface Window {
  readonly userId: string | undefined;
  readonly sessionId: string;
}

/** Lets the window read again what a notice says has changed. Of lists and pins it hears on its user's events. */
export function followChangeNotice(
  queryClient: QueryClient,
  canvasId: string,
  notice: CanvasChangeNotice,
  window: Window,
): void {
  const { propertiesChanged, refreshKeys, originUserId, originSessionId } = notice;
  const invalidate = (queryKey: readonly unknown[]) => void queryClient.invalidateQueries({ queryKey });

  if (propertiesChanged.includes("action_items"))
    invalidate(canvasActionItemsQueryOptions(canvasId).queryKey);
  void invalidateByRefreshKeys(queryClient, refreshKeys);
  if (refreshKeys.length > 0 && propertiesChanged.length === 0) return;
  // The window's own changes are in its cache already.
  if (originUserId === window.userId && originSessionId === window.sessionId) return;

  invalidate(canvasQueryOptions(canvasId).queryKey);
  if (propertiesChanged.includes("chats")) void invalidateChatQueries(queryClient, canvasId);
  if (propertiesChanged.includes("transcript_items")) {
    const parameters = { params: { path: { canvas_id: canvasId } } };
    invalidate(apiQueryKey("get", "/canvas/{canvas_id}/recording/transcript_items", parameters));
  }
}
