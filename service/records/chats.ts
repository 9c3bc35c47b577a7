import type { Chat, ChatMode, ChatPurpose, CommentAnchor } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { Person } from "./people";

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
}

export const chats = collection<ChatRecord>("chats");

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

/** A private chat is its creator's alone. Whether the person may open the canvas is another question. */
export function isChatOpenTo(chat: ChatRecord, person: Person): boolean {
  return chat.is_shared || chat.creator_id === person.id;
}

/** The chats that stand beside a canvas for a person, oldest first. */
export function chatsBeside(store: Store, canvasId: string, person: Person): ChatRecord[] {
  return chats(store)
    .list()
    .filter(
      (chat) => chat.canvas_id === canvasId && chat.parent_chat_id === null && isChatOpenTo(chat, person),
    );
}

/** The oldest chat that is still open; a comment thread never is the default. */
export function defaultChat(store: Store, canvasId: string, person: Person): ChatRecord | undefined {
  return chatsBeside(store, canvasId, person).find(
    (chat) => chat.purpose === "default" && chat.archived_at === null,
  );
}

export function chatAnswer(chat: ChatRecord): Chat {
  const { creator_id: _, parent_chat_id: __, ...answer } = chat;
  return answer;
}
