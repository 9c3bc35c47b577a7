import type { CanvasAutocompleteRequest } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";

/** Letters on each side of the caret that help to continue a text. The service takes no whole book. */
const LONGEST_CONTEXT = 50_000;

/** Asks for a continuation of the text at the caret. Null when there is none. */
export type SuggestionFetcher = (
  request: CanvasAutocompleteRequest,
  options: { readonly signal: AbortSignal },
) => Promise<{ readonly text: string | null } | null>;

/** Lets the service continue a canvas's text. */
export function createServerSuggestionFetcher(canvasId: string): SuggestionFetcher {
  return async ({ before_cursor, after_cursor }, { signal }) => {
    try {
      const { data, error } = await apiClient.POST("/canvas/{canvas_id}/autocomplete", {
        params: { path: { canvas_id: canvasId } },
        body: {
          before_cursor: before_cursor.slice(-LONGEST_CONTEXT),
          after_cursor: after_cursor.slice(0, LONGEST_CONTEXT),
        },
        signal,
      });
      if (data) return { text: data.data.text ?? null };
      if (!signal.aborted) appBridge.logger.warn("[Suggestion][server] error", { error });
    } catch (error) {
      if (!signal.aborted) appBridge.logger.error("[Suggestion][server] request failed", { error });
    }
    return null;
  };
}
