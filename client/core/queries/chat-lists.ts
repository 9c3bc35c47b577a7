/*
 * Works out which cached chat lists a chat belongs to and what such a list looks like after the
 * chat changes. What a list holds is read from the third element of its query key: canvas,
 * purpose, archive filter and paging. The key checks pick the lists, and the filter found in the
 * key then decides whether the upsert replaces, adds or drops the chat.
 */
import type { QueryKey } from "@tanstack/react-query";
import type { Chat } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import type { ArchiveFilter } from "./chats";

export type ChatList = ApiAnswer<"get", "/chats">;

interface ChatListParameters {
  readonly params?: {
    readonly query?: {
      readonly canvas_id?: string;
      readonly purpose?: string;
      readonly filter_archived?: ArchiveFilter;
    };
  };
  /** Set on lists that are read page by page: their answers have another shape. */
  readonly paged?: boolean;
}

interface ChatInList {
  readonly chatId: string;
  readonly filterArchived: ArchiveFilter;
  readonly insertIfMissing: boolean;
  readonly nextChat: Chat | null | undefined;
}

export function isChatArchived(chat: Pick<Chat, "archived_at">): boolean {
  return Boolean(chat.archived_at);
}

export function chatFitsArchiveFilter(chat: Pick<Chat, "archived_at">, filter: ArchiveFilter): boolean {
  return filter === undefined || isChatArchived(chat) === filter;
}

export function findChatInList(list: ChatList | undefined, chatId: string): Chat | null {
  return list?.data.find((chat) => chat.id === chatId) ?? null;
}

/** Threads of comments are chats too, but stand in lists of their own. */
export function isDefaultChatListOfCanvas(
  cached: { readonly queryKey: QueryKey },
  canvasId: string,
): boolean {
  const { params, paged } = parametersOf(cached.queryKey);
  // A key without a purpose counts as "default", so it matches, while "comment_thread" doesn't.
  return !paged && params?.query?.canvas_id === canvasId && (params.query.purpose ?? "default") === "default";
}

export function isChatListOfCanvasWithFilter(
  cached: { readonly queryKey: QueryKey },
  list: { readonly canvasId: string; readonly filterArchived: ArchiveFilter },
): boolean {
  return (
    isDefaultChatListOfCanvas(cached, list.canvasId) &&
    archiveFilterOf(cached.queryKey) === list.filterArchived
  );
}

export function archiveFilterOf(queryKey: QueryKey): ArchiveFilter {
  return parametersOf(queryKey).params?.query?.filter_archived;
}

/** The list with the changed chat in its place, or without it when it no longer belongs there. */
export function upsertChatInList<List extends ChatList | undefined>(
  list: List,
  { chatId, filterArchived, insertIfMissing, nextChat }: ChatInList,
): List {
  // Without a cached list or a chat the same reference comes back, so a null chat removes nothing.
  if (!list || !nextChat) return list;
  const fits = chatFitsArchiveFilter(nextChat, filterArchived);
  // A chat that isn't listed yet goes to the end, and only if asked for and fitting.
  if (!findChatInList(list, chatId)) {
    return insertIfMissing && fits ? { ...list, data: [...list.data, nextChat] } : list;
  }
  // With the filter false, a chat that now has archived_at no longer fits and is filtered out;
  // without a filter it is replaced in place.
  const data = fits
    ? list.data.map((chat) => (chat.id === chatId ? nextChat : chat))
    : list.data.filter((chat) => chat.id !== chatId);
  return { ...list, data };
}

function parametersOf(queryKey: QueryKey): ChatListParameters {
  return (queryKey[2] ?? {}) as ChatListParameters;
}
