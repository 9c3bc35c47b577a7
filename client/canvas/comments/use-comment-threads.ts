import { useInfiniteQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import type { Chat, CommentAnchor } from "@/api/types";
import { commentThreadsQueryOptions, upsertCommentThread } from "./comment-threads";

/** Notices tell at once of what others change. */
const FRESH_MS = 60_000;

export type CommentThread = Chat & { readonly comment_anchor: CommentAnchor };

/** All comment threads of a canvas, and a way to make one known that this window has before the list does. */
export function useCommentThreads(canvasId: string, enabled: boolean) {
  const queryClient = useQueryClient();
  const [known, setKnown] = useState<readonly Chat[]>([]);
  const { data, hasNextPage, isFetching, isError, fetchNextPage } = useInfiniteQuery({
    ...commentThreadsQueryOptions(canvasId),
    enabled,
    staleTime: FRESH_MS,
  });
  // Every thread has its mark in the text.
  const isMoreWanted = enabled && hasNextPage && !isFetching && !isError;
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
      await upsertCommentThread(queryClient, canvasId, thread);
    },
  };
}

export function hasAnchor(thread: Chat): thread is CommentThread {
  return Boolean(thread.comment_anchor);
}
