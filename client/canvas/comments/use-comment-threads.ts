import { useInfiniteQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import type { Chat, CommentAnchor } from "@/api/types";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { MINUTE_MS } from "@/shared/durations";
import { commentThreadsQueryOptions, upsertCommentThreadCache } from "./comment-threads";

/** Notices tell at once of what others change. */
const FRESH_MS = MINUTE_MS;

export type CommentThread = Chat & { readonly comment_anchor: CommentAnchor };

/** All comment threads of a canvas, and a way to make one known that this window has before the list does. */
export function useCommentThreads(canvasId: string, enabled: boolean) {
  const queryClient = useQueryClient();
  const [known, setKnown] = useState<readonly Chat[]>([]);
  const connections = useConnections(canvasId);
  const isWanted = enabled && connections > 0;
  const { data, hasNextPage, isFetching, isError, fetchNextPage } = useInfiniteQuery({
    ...commentThreadsQueryOptions(canvasId),
    enabled: isWanted,
    staleTime: FRESH_MS,
  });
  // What others changed while the connection was lost, nobody told.
  useEffect(() => {
    const { queryKey } = commentThreadsQueryOptions(canvasId);
    if (connections > 1) void queryClient.invalidateQueries({ queryKey, exact: true });
  }, [connections, queryClient, canvasId]);
  // Every thread has its mark in the text.
  const isMoreWanted = isWanted && hasNextPage && !isFetching && !isError;
  useEffect(() => {
    if (isMoreWanted) void fetchNextPage();
  }, [isMoreWanted, fetchNextPage]);

  const listed = data?.pages.flatMap((page) => page.data) ?? [];
  const others = known.filter(({ id }) => !listed.some((thread) => thread.id === id));
  const add = (thread: Chat) =>
    setKnown((threads) => [...threads.filter(({ id }) => id !== thread.id), thread]);
  return {
    threads: [...others, ...listed].filter(hasAnchor),
    add,
    async upsert(thread: Chat) {
      add(thread);
      await upsertCommentThreadCache(queryClient, canvasId, thread);
    },
  };
}

/** Counts how often the canvas's document was connected. From the first time on, notices tell of new threads. */
function useConnections(canvasId: string): number {
  const provider = useCanvasDocumentProvider(canvasId);
  const [connections, setConnections] = useState(() => (!provider || provider.synced ? 1 : 0));
  useEffect(() => {
    if (!provider) return undefined;
    const count = () => setConnections((before) => before + 1);
    if (provider.synced) setConnections((before) => Math.max(before, 1));
    provider.on("synced", count);
    return () => void provider.off("synced", count);
  }, [provider]);
  return connections;
}

export function hasAnchor(thread: Chat): thread is CommentThread {
  return Boolean(thread.comment_anchor);
}
