import type { QueryClient, QueryKey } from "@tanstack/react-query";
import type { Chat, ChatMode } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import {
  archiveFilterOf,
  type ChatList,
  chatFitsArchiveFilter,
  findChatInList,
  isDefaultChatListOfCanvas,
  upsertChatInList,
} from "./chat-lists";
import { chatQueryOptions, defaultChatQueryOptions } from "./chats";

// A chat is cached up to three times: by itself, in the lists of its canvas and as the canvas's default chat. These
// operations keep the copies in step without asking the service, and create no entry that nobody asked for.

interface ChatOfCanvas {
  readonly chatId: string;
  readonly canvasId: string;
}

type ChatUpdater = (chat: Chat) => Chat;

export interface CachedChat {
  readonly chat: Chat;
  readonly source: "detail" | "list" | "default";
}

export function findCachedChat(
  queryClient: QueryClient,
  { chatId, canvasId }: ChatOfCanvas,
): CachedChat | null {
  const detail = queryClient.getQueryData(chatQueryOptions(chatId).queryKey)?.data;
  if (detail) return { chat: detail, source: "detail" };

  for (const queryKey of chatListKeys(queryClient, canvasId)) {
    const chat = findChatInList(queryClient.getQueryData<ChatList>(queryKey), chatId);
    if (chat) return { chat, source: "list" };
  }

  const defaultChat = cachedDefaultChat(queryClient, canvasId);
  return defaultChat?.id === chatId ? { chat: defaultChat, source: "default" } : null;
}

/** Changes every cached copy of a chat, and moves it to the lists in which it now belongs. */
export function updateCachedChat(
  queryClient: QueryClient,
  { chatId, canvasId, updater }: ChatOfCanvas & { readonly updater: ChatUpdater },
): void {
  const found = findCachedChat(queryClient, { chatId, canvasId });
  if (!found) return;
  const nextChat = updater(found.chat);

  queryClient.setQueryData(
    chatQueryOptions(chatId).queryKey,
    (answer) => answer && { ...answer, data: nextChat },
  );
  updateChatLists(queryClient, canvasId, (list, filterArchived) =>
    upsertChatInList(list, {
      chatId,
      filterArchived,
      // Known as the default chat alone, its place in the lists isn't known.
      insertIfMissing: found.source !== "default",
      nextChat,
    }),
  );
  updateCachedDefaultChatById(queryClient, {
    chatId,
    canvasId,
    updater: (chat) => ({ ...chat, ...nextChat }),
  });
}

/** Writes a chat that the service answered: a new one comes first in its lists. */
export function upsertCachedChat(
  queryClient: QueryClient,
  { chat, canvasId }: { readonly chat: Chat; readonly canvasId: string },
): void {
  updateChatLists(queryClient, canvasId, (list, filterArchived) => {
    const isNew = !findChatInList(list, chat.id) && chatFitsArchiveFilter(chat, filterArchived);
    if (isNew) return { ...list, data: [chat, ...list.data] };
    return upsertChatInList(list, {
      chatId: chat.id,
      filterArchived,
      insertIfMissing: false,
      nextChat: chat,
    });
  });
  queryClient.setQueryData(chatQueryOptions(chat.id).queryKey, { data: chat });
}

export function setCachedChatMode(
  queryClient: QueryClient,
  { chatMode, ...chat }: ChatOfCanvas & { readonly chatMode: ChatMode },
): void {
  updateCachedChat(queryClient, { ...chat, updater: (current) => ({ ...current, mode: chatMode }) });
}

/** Changes every copy of whichever chat is the canvas's default one. */
export function updateCachedDefaultChat(
  queryClient: QueryClient,
  { canvasId, updater }: { readonly canvasId: string; readonly updater: ChatUpdater },
): void {
  const chatId = cachedDefaultChat(queryClient, canvasId)?.id;
  if (chatId) updateCachedChat(queryClient, { chatId, canvasId, updater });
}

/** Changes the default chat's own entry when it holds this chat. */
export function updateCachedDefaultChatById(
  queryClient: QueryClient,
  { chatId, canvasId, updater }: ChatOfCanvas & { readonly updater: (chat: Chat) => Chat | null },
): void {
  const chat = cachedDefaultChat(queryClient, canvasId);
  if (chat?.id !== chatId) return;
  queryClient.setQueryData(defaultChatQueryOptions(canvasId).queryKey, { data: updater(chat) });
}

export function clearCachedDefaultChat(queryClient: QueryClient, chat: ChatOfCanvas): void {
  updateCachedDefaultChatById(queryClient, { ...chat, updater: () => null });
}

export function removeCachedChat(queryClient: QueryClient, { chatId, canvasId }: ChatOfCanvas): void {
  queryClient.removeQueries({ queryKey: chatQueryOptions(chatId).queryKey, exact: true });
  updateChatLists(queryClient, canvasId, (list) =>
    findChatInList(list, chatId) ? { ...list, data: list.data.filter((chat) => chat.id !== chatId) } : list,
  );
  clearCachedDefaultChat(queryClient, { chatId, canvasId });
}

function cachedDefaultChat(queryClient: QueryClient, canvasId: string): Chat | null | undefined {
  return queryClient.getQueryData(defaultChatQueryOptions(canvasId).queryKey)?.data;
}

function updateChatLists(
  queryClient: QueryClient,
  canvasId: string,
  updater: (list: ChatList, filterArchived: ReturnType<typeof archiveFilterOf>) => ChatList,
): void {
  for (const queryKey of chatListKeys(queryClient, canvasId)) {
    const list = queryClient.getQueryData<ChatList>(queryKey);
    const next = list && updater(list, archiveFilterOf(queryKey));
    // Writing marks an answer as fresh, which one that didn't change isn't.
    if (next !== list) queryClient.setQueryData(queryKey, next);
  }
}

function chatListKeys(queryClient: QueryClient, canvasId: string): QueryKey[] {
  return queryClient
    .getQueryCache()
    .findAll({
      queryKey: apiQueryKey("get", "/chats"),
      predicate: (query) => isDefaultChatListOfCanvas(query, canvasId),
    })
    .map((query) => query.queryKey);
}
