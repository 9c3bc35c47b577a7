/*
 * Turns the text typed into a pill's search into options, with flags for loading and for a missing
 * connection. Once the trimmed query has settled, an effect asks the canvas API and stores the
 * answer together with the search it belongs to. Regaining the window focus while disconnected
 * raises a counter, which makes the effect ask again.
 */
import type { Editor } from "@tiptap/core";
import { useEffect, useState } from "react";
import type { ResourceOption } from "@/api/types";
import { getErrorCode } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { useWindowFocus } from "@/client/core/ui/use-window-focus";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import type { PillType } from "./pill-types";

const SEARCH_DELAY_MS = 200;

interface PillOptions {
  /** Undefined until the first answer. */
  readonly options: readonly ResourceOption[] | undefined;
  readonly isLoading: boolean;
  /** The service has to be connected before anything can be chosen. */
  readonly isDisconnected: boolean;
}

/** The resources that a pill can name, found by a search text. */
export function useResourcePillOptions(editor: Editor, { endpoint }: PillType, query: string): PillOptions {
  const text = useDebouncedValue(query.trim(), SEARCH_DELAY_MS);
  const [attempt, setAttempt] = useState(0);
  // Names one request. The counter is part of it so that another attempt at the same text counts
  // as a new search.
  const search = `${endpoint} ${text} ${attempt}`;
  const [answer, setAnswer] = useState<Omit<PillOptions, "isLoading"> & { readonly search?: string }>({
    options: undefined,
    isDisconnected: false,
  });
  // Somebody may have connected it in the browser meanwhile.
  useWindowFocus({ onFocus: answer.isDisconnected ? () => setAttempt((count) => count + 1) : undefined });

  useEffect(() => {
    // Cleared by the cleanup, so that a slow answer to an earlier search can't replace that of a
    // later one.
    let isCurrent = true;
    const fetchOptions = getEditorCanvasApi(editor)?.api.fetchActionItemOptions;
    const loading =
      fetchOptions?.(endpoint, { query: text, raiseConnectionError: true }) ?? Promise.resolve([]);
    loading.then(
      (options) => isCurrent && setAnswer({ options, isDisconnected: false, search }),
      (error) => {
        if (!isCurrent) return;
        const isDisconnected = getErrorCode(error) === "integration_not_connected";
        if (!isDisconnected) appBridge.logger.error("Failed to fetch resource pill options", { error });
        setAnswer({ options: [], isDisconnected, search });
      },
    );
    return () => {
      isCurrent = false;
    };
  }, [editor, endpoint, text, search]);

  const { options, isDisconnected } = answer;
  // The old options stay while the next ones load. With "a" answered and "ab" just typed, the
  // second comparison already reports loading, before the delay is over.
  return { options, isDisconnected, isLoading: answer.search !== search || text !== query.trim() };
}
