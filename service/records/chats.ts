import type { Chat, ChatMode } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { collection, type Store, type StoredRecord } from "../store/store";

export interface ChatRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly mode: ChatMode;
  readonly purpose: "default" | "comment_thread";
  readonly title: string | null;
  readonly model: string | null;
  readonly is_shared: boolean;
  readonly archived_at: string | null;
  readonly created_at: string;
}

export const chats = collection<ChatRecord>("chats");

export function newChat(canvasId: string, createdAt: string): ChatRecord {
  return {
    id: createId("chat"),
    canvas_id: canvasId,
    mode: "read_write",
    purpose: "default",
    title: null,
    model: null,
    is_shared: false,
    archived_at: null,
    created_at: createdAt,
  };
}

/** The oldest chat that is still open; a comment thread never is the default. */
export function defaultChat(store: Store, canvasId: string): ChatRecord | undefined {
  return chats(store)
    .list()
    .find((chat) => chat.canvas_id === canvasId && chat.purpose === "default" && chat.archived_at === null);
}

export function chatAnswer(chat: ChatRecord): Chat {
  return { ...chat };
}
