import type { QueryClient } from "@tanstack/react-query";
import type { Chat } from "@/api/types";
import { apiInfiniteQueryOptions } from "@/client/core/api/queries";

const PAGE_SIZE = 100;

/** The comment threads of a canvas, resolved ones included, newest first. */
export function commentThreadsQueryOptions(canvasId: string) {
  return apiInfiniteQueryOptions("get", "/chats", {
    params: { query: { canvas_id: canvasId, purpose: "comment_thread", size: PAGE_SIZE } },
  });
}

/** Writes a thread into the cached list, in its place or as the newest. A list that was never read is read now. */
export async function upsertCommentThreadCache(
  queryClient: QueryClient,
  canvasId: string,
  thread: Chat,
): Promise<void> {
  const query = commentThreadsQueryOptions(canvasId);
  const { queryKey } = query;
  queryClient.setQueryData(queryKey, (list) => {
    if (!list) return list;
    const isKnown = list.pages.some(({ data }) => data.some(({ id }) => id === thread.id));
    const pages = list.pages.map((page, index) => {
      if (isKnown) return { ...page, data: page.data.map((chat) => (chat.id === thread.id ? thread : chat)) };
      return index === 0 ? { ...page, data: [thread, ...page.data] } : page;
    });
    return { ...list, pages };
  });
  if (!queryClient.getQueryData(queryKey)) await queryClient.prefetchInfiniteQuery(query);
}
