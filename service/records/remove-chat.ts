import { summaries } from "../assistant/model/summary";
import { progressRecords } from "../assistant/progress";
import type { Store } from "../store/store";
import { chatLog } from "./chat-log";
import { chats, subagentChatsOf } from "./chats";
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
