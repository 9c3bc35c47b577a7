/*
 * Shows one version of a canvas in the chat and loads it from the service once the card is near
 * the viewport. Until the entry arrives, the card is drawn from what its parent passes in: the
 * event's time, the version number and the canvas's title. The query's result is then boiled down
 * to a ready, loading or unavailable preview, and the drawing is left to CanvasVersionCardView.
 */
import { useQuery } from "@tanstack/react-query";
import { use } from "react";
import type { CanvasHistoryAttachment, CanvasHistoryEntry } from "@/api/types";
import { RowInViewContext } from "@/client/chat/panel/messages/list-context";
import { apiClient } from "@/client/core/api/api-client";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { labelledVersion } from "@/client/core/canvas/version-label";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { Button } from "@/client/kit/buttons/button";
import type { CanvasTextActions } from "./canvas-text-context";
import { CanvasVersionCardView } from "./canvas-version-card-view";

const VERSION_PATH = "/canvas/{canvas_id}/history/{history_id}";
/**
 * Kept in lower case because titleOf lowers a title before it compares.
 */
const UNTITLED = "untitled canvas";

interface CanvasVersionCardProps extends CanvasTextActions {
  readonly canvasId: string;
  readonly canvasTitle: string;
  readonly canvasHistory: CanvasHistoryAttachment;
  /** The time at which the chat was told of the version. */
  readonly eventCreatedAt: string;
  readonly nowMs: number;
}

/** A state of the canvas that the assistant left behind. It is asked for once its card comes near. */
export function CanvasVersionCard({
  canvasId,
  canvasTitle,
  canvasHistory: { history_id: historyId, version = 1 },
  eventCreatedAt,
  nowMs,
  canvasNotVisible,
  onToggleCanvas,
  onOpenVersionHistory,
}: CanvasVersionCardProps) {
  const { containerRef, isNearViewport } = useNearViewport({ isWatched: use(RowInViewContext) });
  const params = { path: { canvas_id: canvasId, history_id: historyId } };
  // The event's time is part of the key, so a new announcement of the same history id is fetched
  // afresh, although the endless staleTime keeps an answer from ever growing old. A query that is
  // not enabled yet counts as pending, so a card that is still far away has the loading state.
  const { data, isPending } = useQuery({
    // A version that the assistant goes on writing is announced again.
    queryKey: [...apiQueryKey("get", VERSION_PATH, { params }), eventCreatedAt],
    queryFn: async ({ signal }) => {
      const { data: answer, error } = await apiClient.GET(VERSION_PATH, { params, signal });
      // The client hands a refusal back as a value; throwing it makes the query fail, which the
      // card shows as an unavailable preview.
      if (error) throw error;
      return answer;
    },
    staleTime: Number.POSITIVE_INFINITY,
    enabled: isNearViewport,
  });
  const entry = data?.data;
  return (
    <div ref={containerRef} className="w-full max-w-[420px]">
      <CanvasVersionCardView
        {...(entry ? labelledVersion(entry) : { modifiedAt: eventCreatedAt })}
        title={titleOf(entry) ?? canvasTitle}
        version={version}
        content={entry?.content}
        state={entry?.content_yjs_data}
        nowMs={nowMs}
        previewStatus={entry ? "ready" : isPending ? "loading" : "unavailable"}
        disabled={!canvasNotVisible}
        onActivate={canvasNotVisible ? onToggleCanvas : undefined}
        headerActions={
          onOpenVersionHistory &&
          version > 1 && (
            <Button
              variant="outline"
              size="xs"
              aria-label={`View history for canvas version ${version}`}
              analyticsId="chat-history-open-version"
              analyticsCategory="chat-history"
              onClick={() => onOpenVersionHistory(historyId)}
            >
              View history
            </Button>
          )
        }
      />
    </div>
  );
}

/**
 * A blank title or the placeholder counts as none, whatever its capitals: "Untitled Canvas" gives
 * undefined, and the card shows canvasTitle instead.
 */
function titleOf(entry: CanvasHistoryEntry | undefined): string | undefined {
  const title = entry?.title?.trim();
  return title && title.toLowerCase() !== UNTITLED ? title : undefined;
}
