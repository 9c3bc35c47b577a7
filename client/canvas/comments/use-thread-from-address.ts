import { useQueryClient } from "@tanstack/react-query";
import { useNavigate, useSearch } from "@tanstack/react-router";
import { useEffect, useEffectEvent, useRef } from "react";
import type { Chat } from "@/api/types";
import type { CanvasRouteSearch } from "@/client/chat/route/canvas-route-search";
import { chatQueryOptions } from "@/client/core/queries/chats";
import { isWriting } from "@/client/core/ui/text-fields";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

interface ThreadFromAddress {
  readonly canvasId: string;
  /** Whether there is a text beside which a thread can open. */
  readonly isReady: boolean;
  readonly onOpen: (thread: Chat) => void;
}

/**
 * Opens the thread that the window's address names, which then names it no more. Whoever has begun to write before it is
 * there goes on writing.
 */
export function useThreadFromAddress({ canvasId, isReady, onOpen }: ThreadFromAddress): void {
  const threadId: string | undefined = useSearch({
    strict: false,
    select: (search: CanvasRouteSearch) => search.commentThreadId,
  });
  const queryClient = useQueryClient();
  const provider = useCanvasDocumentProvider(canvasId);
  const navigate = useNavigate();
  const open = useEffectEvent(onOpen);
  /** What had the focus when the address began to name the thread. */
  const asker = useRef<Element>(null);

  useEffect(() => {
    if (threadId) asker.current = document.activeElement;
  }, [threadId]);
  useEffect(
    function openCommentThreadFromUrl() {
      if (!threadId || !isReady) return undefined;
      let isOver = false;
      let whenSynced = () => {};

      const clearAddress = () => {
        const search = ({ commentThreadId: _, ...rest }: CanvasRouteSearch) => rest;
        navigate({ to: ".", search, hash: true, state: true, replace: true }).catch(showErrorToast);
      };
      const fail = (error: unknown) => {
        if (isOver) return;
        showErrorToast(error);
        clearAddress();
      };
      const show = ({ data: thread }: { readonly data: Chat }) => {
        if (isOver) return;
        if (thread.canvas_id !== canvasId || thread.purpose !== "comment_thread") {
          fail("This discussion does not belong to this Canvas.");
          return;
        }
        whenSynced = () => {
          provider?.off("synced", whenSynced);
          // A press elsewhere would have closed it, too. Its mark stands in the text.
          const hasGoneOn = isWriting() && document.activeElement !== asker.current;
          if (!hasGoneOn) open(thread);
          clearAddress();
        };
        if (!provider || provider.synced) whenSynced();
        else provider.on("synced", whenSynced);
      };
      queryClient.fetchQuery(chatQueryOptions(threadId)).then(show, fail);
      return () => {
        isOver = true;
        provider?.off("synced", whenSynced);
      };
    },
    [threadId, isReady, canvasId, provider, queryClient, navigate],
  );
}
