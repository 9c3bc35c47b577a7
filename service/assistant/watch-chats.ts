import type { ServiceContext } from "../context";
import { chatLog } from "../records/chat-log";
import { chats, subagentChatsOf } from "../records/chats";
import { queuedMessages, queueOf } from "../records/queued-messages";
import { summaries } from "./model/summary";
import { progressRecords } from "./progress";

/** With a chat go its messages, and the chats to which its assistant handed work. */
export function watchChats({ store, conversations }: ServiceContext): () => void {
  return chats(store).onChange((change) => {
    if (change.kind !== "remove") return;
    const { id } = change.previous;
    conversations.get(id)?.close({ event: "chat_deleted", data: {} });
    conversations.delete(id);
    store.transaction(() => {
      chatLog(store).removeGroup(id);
      for (const message of queueOf(store, id)) queuedMessages(store).remove(message.id);
      progressRecords(store).remove(id);
      summaries(store).remove(id);
      for (const chat of subagentChatsOf(store, id)) chats(store).remove(chat.id);
    });
  });
}
