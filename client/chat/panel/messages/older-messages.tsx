/*
 * Connects the chat's paged history to the infinite list loader. A fetch notes the history cursor,
 * asks for an older page, waits until the chat's state no longer reports loading, and then
 * compares cursors to tell whether anything came.
 */
import { getDefaultStore } from "jotai";
import type { RefObject } from "react";
import { canvasStatesAtom, getChatState } from "@/client/chat/store/canvas-states";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";

export interface OlderChatHistory {
  readonly loadOlder: () => Promise<void> | void;
  readonly canLoadOlder: boolean;
  readonly isLoading: boolean;
}

interface OlderMessagesProps {
  readonly canvasId: string;
  readonly chatId: string;
  readonly history: OlderChatHistory;
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

/** Loads older messages before somebody who scrolls up gets there. */
export function OlderMessages({ canvasId, chatId, history, scrollRootRef }: OlderMessagesProps) {
  return (
    <InfiniteListLoader
      hasNextPage={history.canLoadOlder}
      isFetchingNextPage={history.isLoading}
      fetchNextPage={async () => {
        // Must be read before loading starts, as success is judged by whether this value moves.
        const before = getChatState(canvasId, chatId)?.historyCursor;
        await history.loadOlder();
        await pageEnd(canvasId, chatId);
        // A cursor that went from "a" to "b" means success; one that is still "a" is reported as
        // an error.
        return { isError: getChatState(canvasId, chatId)?.historyCursor === before };
      }}
      loadingText="Loading earlier messages..."
      scrollRootRef={scrollRootRef}
      rootMargin="1000px 0px"
      preserveScrollOnFetch
    />
  );
}

/** The page arrives by a stream, whose end the chat's state tells. */
function pageEnd(canvasId: string, chatId: string): Promise<void> {
  const store = getDefaultStore();
  return new Promise((resolve) => {
    const check = () => {
      if (getChatState(canvasId, chatId)?.isLoadingOlderMessages) return;
      unsubscribe();
      resolve();
    };
    // Subscribes before the first check, because `check` calls `unsubscribe`. The direct call then
    // settles a chat that has already stopped loading, for which no further change might come.
    const unsubscribe = store.sub(canvasStatesAtom, check);
    check();
  });
}
