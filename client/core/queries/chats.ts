import { type QueryClient, useQuery } from "@tanstack/react-query";
import type { Chat } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import { apiQueryOptions } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { isChatArchived } from "./chat-lists";

const CHAT_LIST_SIZE = 25;

/** True for archived chats only, false for all others; without it a list holds both. */
export type ArchiveFilter = boolean | undefined;

export function chatQueryOptions(chatId: string) {
  return apiQueryOptions("get", "/chats/{chat_id}", { params: { path: { chat_id: chatId } } });
}

export function defaultChatQueryOptions(canvasId: string) {
  return apiQueryOptions("get", "/canvas/{canvas_id}/default_chat", {
    params: { path: { canvas_id: canvasId } },
  });
}

export function chatListQueryOptions(canvasId: string, filterArchived?: ArchiveFilter) {
  return apiQueryOptions("get", "/chats", {
    params: { query: { canvas_id: canvasId, size: CHAT_LIST_SIZE, filter_archived: filterArchived } },
  });
}

/** A canvas's default chat, unless it was archived since the service named it. */
export function openDefaultChat({ data }: ApiAnswer<"get", "/canvas/{canvas_id}/default_chat">): Chat | null {
  return data && !isChatArchived(data) ? data : null;
}

/** The chat that opens with the canvas; null when it has none, nothing while that isn't known. */
export function useDefaultChat(canvasId: string | null | undefined): Chat | null | undefined {
  const query = useQuery({
    ...defaultChatQueryOptions(canvasId ?? ""),
    enabled: Boolean(canvasId),
    // Whoever changes the chat writes it into the cache.
    staleTime: Number.POSITIVE_INFINITY,
    select: openDefaultChat,
  });
  return query.data;
}

/** Reads all chats again, and the default chat of the canvas or, without one, of every canvas. */
export async function invalidateChatQueries(
  queryClient: QueryClient,
  canvasId?: string | null,
): Promise<void> {
  const defaultChat = canvasId
    ? defaultChatQueryOptions(canvasId).queryKey
    : apiQueryKey("get", "/canvas/{canvas_id}/default_chat");
  const keys = [apiQueryKey("get", "/chats"), apiQueryKey("get", "/chats/{chat_id}"), defaultChat];
  await Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
}
