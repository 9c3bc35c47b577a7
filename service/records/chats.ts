import type { Chat, ChatMode, ChatPurpose, CommentAnchor } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { growingCollection } from "../store/growing-collection";
import { collection, type Store, type StoredRecord } from "../store/store";

export interface ChatRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly creator_id: string;
  /** The chat whose assistant handed over a part of its work: this one is kept out of every list. */
  readonly parent_chat_id: string | null;
  readonly mode: ChatMode;
  readonly purpose: ChatPurpose;
  readonly title: string | null;
  readonly model: string | null;
  readonly is_shared: boolean;
  readonly comment_anchor: CommentAnchor | null;
  readonly archived_at: string | null;
  readonly created_at: string;
  /** In whose names something has run in the chat's sandbox since its folder was empty. */
  readonly folder_user_ids?: readonly string[];
}

export const chats = growingCollection<ChatRecord>("chats", {
  by: ["canvas_id", "parent_chat_id", "creator_id"],
});

/** Canvases that are gone, whose chats go one after the other: each comment is one, and there may be thousands. */
export const removedCanvases = collection<StoredRecord>("removed-canvases");

/** Of one canvas, oldest first. */
export const chatsOf = (store: Store, canvasId: string) => chats(store).listBy("canvas_id", canvasId);

/** Those to which a chat's assistant handed work. */
export const subagentChatsOf = (store: Store, chatId: string) =>
  chats(store).listBy("parent_chat_id", chatId);

export function newChat(
  chat: Pick<ChatRecord, "canvas_id" | "creator_id" | "created_at"> & Partial<ChatRecord>,
): ChatRecord {
  return {
    id: createId("chat"),
    parent_chat_id: null,
    mode: "read_write",
    purpose: "default",
    title: null,
    model: null,
    is_shared: false,
    comment_anchor: null,
    archived_at: null,
    ...chat,
  };
}

export function chatAnswer(chat: ChatRecord): Chat {
  const { parent_chat_id: _, folder_user_ids: __, ...answer } = chat;
  return answer;
}
