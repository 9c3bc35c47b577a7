import { forbidden, notFound } from "../contract/service-error";
import { canvases } from "../records/canvases";
import { type ChatRecord, chats, chatsOf } from "../records/chats";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { canvasFor } from "./canvases-and-folders";
import { canChange, canWrite, isMember, opensOwn, type Reader } from "./levels";

/**
 * Whether somebody may read a chat and write in it. Chats belong to those who share the canvas, not to everybody
 * who has its link, and a private one is its creator's alone.
 */
export function canOpenChat(store: Store, person: Reader | undefined, chat: ChatRecord): boolean {
  const canvas = canvases(store).get(chat.canvas_id);
  if (!person || !canvas || !isMember(store, person, canvas)) return false;
  return chat.is_shared || (ownsChat(person, chat) && opensOwn(person, chat.id));
}

/** Whether a chat is somebody's to make private. */
export function ownsChat(person: Person, chat: ChatRecord): boolean {
  return chat.creator_id === person.id;
}

/** Others' chats are archived and removed by those who may change the canvas. */
export function canRemoveChat(store: Store, person: Person, chat: ChatRecord): boolean {
  const canvas = canvases(store).get(chat.canvas_id);
  return ownsChat(person, chat) || (canvas !== undefined && canChange(store, person, canvas));
}

/** The assistant changes a canvas only for somebody who may do so, and never out of a chat that only asks. */
export function canWriteFor(store: Store, person: Person | undefined, chat: ChatRecord): boolean {
  const canvas = canvases(store).get(chat.canvas_id);
  return chat.mode === "read_write" && canvas !== undefined && canWrite(store, person, canvas);
}

/** The chat, if the person may read it and write in it. */
export function chatFor(store: Store, person: Person, id: string): ChatRecord {
  const chat = chats(store).get(id);
  if (!chat) throw notFound("Chat");
  canvasFor(store, person, chat.canvas_id, "viewer");
  if (!canOpenChat(store, person, chat)) throw forbidden("This chat is private");
  return chat;
}

/** The chat, if the person may open it and change its canvas: only they run commands there. */
export function chatForCommands(store: Store, person: Person, id: string): ChatRecord {
  const chat = chatFor(store, person, id);
  canvasFor(store, person, chat.canvas_id, "editor");
  return chat;
}

/** Whether `chatForCommands` would let somebody in. */
export function canRunCommands(store: Store, person: Person, chat: ChatRecord): boolean {
  const canvas = canvases(store).get(chat.canvas_id);
  return canvas !== undefined && canOpenChat(store, person, chat) && canChange(store, person, canvas);
}

/** The chats that stand beside a canvas for a person, oldest first. */
export function chatsBeside(store: Store, canvasId: string, person: Person): ChatRecord[] {
  return chatsOf(store, canvasId).filter(
    (chat) => chat.parent_chat_id === null && canOpenChat(store, person, chat),
  );
}

/** The oldest chat that is still open; a comment thread never is the default. */
export function defaultChat(store: Store, canvasId: string, person: Person): ChatRecord | undefined {
  return chatsBeside(store, canvasId, person).find(
    (chat) => chat.purpose === "default" && chat.archived_at === null,
  );
}
