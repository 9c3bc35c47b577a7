import { useEffect, useState, useSyncExternalStore } from "react";
import { clientSessionId } from "@/client/core/api/api-client";
import { useApiQuery } from "@/client/core/api/queries";
import { useLastingEffect } from "@/client/core/ui/page-view";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/window-collaboration";
import { parseChangeNotice } from "@/client/editor/collaboration/sync/change-notice";
import type { CanvasTranscript } from "@/client/meetings/transcript/canvas-transcript-context";
import { followRecordings } from "./follow-recordings";
import { isBeingSpoken, withAllStored, withoutLive, withStored } from "./transcript-state";
import { createTranscriptStore, type TranscriptStore } from "./transcript-store";
import { useTranscriptChanges } from "./use-transcript-changes";

const POLL_MS = 3000;

interface TranscriptItemsOptions {
  /** Stays the same for as long as the view is there. */
  readonly canvasId: string;
  readonly shouldPoll: boolean;
  readonly shouldFetch?: boolean;
  /** Of the canvas's document: by it the people there hear what each other's machines record. */
  readonly provider?: KorvelCollaborationProvider | null;
}

/** What was said in the recordings of a canvas and what is being said, in one list, with all that changes it. */
export function useTranscriptItems(options: TranscriptItemsOptions): CanvasTranscript {
  return useTranscript(useTranscriptStore(options));
}

/** The same for several views: each draws itself anew with every word, but not what stands around them. */
export function useTranscript(store: TranscriptStore): CanvasTranscript {
  const transcriptItems = useSyncExternalStore(store.subscribe, store.items);
  return { transcriptItems, ...useTranscriptChanges(store) };
}

export function useTranscriptStore({
  canvasId,
  shouldPoll,
  shouldFetch = true,
  provider = null,
}: TranscriptItemsOptions): TranscriptStore {
  const [store] = useState(createTranscriptStore);
  useStoredItems(store, { canvasId, shouldPoll, shouldFetch, provider });
  // Others go on reading what this machine records while its user looks at another tab.
  useLastingEffect(provider, () => followRecordings(store, canvasId, provider));
  useEffect(() => {
    if (!shouldPoll) store.change(withoutLive);
  }, [store, shouldPoll]);
  return store;
}

/** Asks the service for what it has stored since the last answer. */
function useStoredItems(
  store: TranscriptStore,
  { canvasId, shouldPoll, shouldFetch, provider }: Required<TranscriptItemsOptions>,
): void {
  const [cursor, setCursor] = useState<string>();
  const after = shouldPoll ? cursor : undefined;
  const { data: answer } = useApiQuery(
    "get",
    "/canvas/{canvas_id}/recording/transcript_items",
    { params: { path: { canvas_id: canvasId }, query: { after } } },
    {
      enabled: shouldFetch,
      refetchInterval: shouldPoll && POLL_MS,
      // An answer is of use once. Kept, it would bring back lines that were deleted since.
      gcTime: 0,
    },
  );
  useEffect(() => {
    if (!answer) return;
    const { end_cursor, has_next_page } = answer.page_info;
    const isWhole = after === undefined && !has_next_page;
    store.change((known) => (isWhole ? withAllStored(known, answer.data) : withStored(known, answer.data)));
    // An empty answer may leave it out.
    if (end_cursor) setCursor(end_cursor);
  }, [store, answer, after]);

  useEffect(
    () =>
      provider?.onBroadcastMessage((text) => {
        const notice = parseChangeNotice(text, canvasId);
        if (!notice?.propertiesChanged.includes("transcript_items")) return;
        if (notice.originSessionId === clientSessionId) return;
        // Windows change and delete lines. New ones come from a host, and the next answer brings them.
        if (notice.originSessionId || !isBeingSpoken(store.state())) setCursor(undefined);
      }),
    [store, canvasId, provider],
  );
}
