import { summaries } from "../assistant/model/summary";
import { progressRecords } from "../assistant/progress";
import type { Store } from "../store/store";
import { chatLog } from "./chat-log";
import { chats, removedCanvases, subagentChatsOf } from "./chats";
import { queuedMessages, queueOf } from "./queued-messages";

/**
 * Removes a chat with its messages and the chats to which its assistant handed work, together: after a breakdown nobody
 * would look for the rest.
 */
export function removeChat(store: Store, id: string): void {
  store.transaction(() => {
    chats(store).remove(id);
    chatLog(store).removeGroup(id);
    for (const message of queueOf(store, id)) queuedMessages(store).remove(message.id);
    progressRecords(store).remove(id);
    summaries(store).remove(id);
    for (const chat of subagentChatsOf(store, id)) removeChat(store, chat.id);
  });
}

/** Removes what is left of the chats of a canvas that is gone, at most so many, and answers whether there are more. */
export function removeLeftChats(store: Store, canvasId: string, most = Number.POSITIVE_INFINITY): boolean {
  // Brought back by whoever deleted it, it has new ones.
  if (!removedCanvases(store).get(canvasId)) return false;
  const next = chats(store).listFirst(most, "canvas_id", canvasId);
  store.transaction(() => {
    for (const { id } of next) removeChat(store, id);
    if (next.length < most) removedCanvases(store).remove(canvasId);
  });
  return next.length === most;
}
