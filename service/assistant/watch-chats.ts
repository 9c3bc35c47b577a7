import type { ServiceContext } from "../context";
import { doInSteps } from "../long-work/in-steps";
import { chatLog } from "../records/chat-log";
import { chats, subagentChatsOf } from "../records/chats";
import { queuedMessages, queueOf } from "../records/queued-messages";
import { summaries } from "./model/summary";
import { progressRecords } from "./progress";

/** Done in a few milliseconds. A canvas may go with thousands of comments, each of which is a chat. */
const MOST_AT_ONCE = 200;

/** With a chat go its messages, and the chats to which its assistant handed work. */
export function watchChats({ store, conversations }: ServiceContext): () => void {
  /** Chats that are gone and have left something behind. */
  const left = new Set<string>();
  let doneAtOnce = 0;
  const removeRest = (id: string) => {
    if (!left.delete(id)) return;
    store.transaction(() => {
      chatLog(store).removeGroup(id);
      for (const message of queueOf(store, id)) queuedMessages(store).remove(message.id);
      progressRecords(store).remove(id);
      summaries(store).remove(id);
      for (const chat of subagentChatsOf(store, id)) chats(store).remove(chat.id);
    });
  };
  const endWatching = chats(store).onChange((change) => {
    if (change.kind !== "remove") return;
    const { id } = change.previous;
    conversations.get(id)?.close({ event: "chat_deleted", data: {} });
    conversations.delete(id);
    left.add(id);
    if (doneAtOnce === 0) setImmediate(() => (doneAtOnce = 0));
    if (++doneAtOnce <= MOST_AT_ONCE) return removeRest(id);
    doInSteps(() => {
      removeRest(id);
      return false;
    });
  });
  return () => {
    // The handed work's chats join those that are left.
    for (const id of left) {
      try {
        removeRest(id);
      } catch (error) {
        console.error(`The messages of ${id} stay`, error);
      }
    }
    endWatching();
  };
}
