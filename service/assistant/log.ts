/*
 * Writes the entries of one chat's log. Messages, events and removals all take the same path: they
 * get an id and a time, are stored, and are then told to the chat's followers. The time of the
 * latest entry is kept in memory between calls.
 */
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import {
  type ChatEntry,
  chatLog,
  type EventEntry,
  entriesOf,
  type MessageEntry,
  type RemovalEntry,
  showFilesOf,
} from "../records/chat-log";
import type { Followers } from "./followers";
import { liveNews } from "./log-news";

/** Adds to what was said and done in a chat, and tells everybody who follows it. */
export interface Log {
  /** Now, or a moment later than everything in the chat: its messages stand in the order of their times. */
  nextTime(): string;
  addMessage(message: Pick<MessageEntry, "role" | "content"> & Partial<MessageEntry>): MessageEntry;
  addEvent(data: EventEntry["data"], userId?: string): void;
  addRemoval(removed: RemovalEntry["removed"], id: string): void;
}

export function createLog(service: ServiceContext, chatId: string, followers: Followers): Log {
  const { store, clock } = service;
  let latest = 0;
  // Starting from the stored entries keeps the order of times when a log is created for a chat
  // that already has some.
  for (const { created_at } of entriesOf(store, chatId)) latest = Math.max(latest, Date.parse(created_at));

  const nextTime = () => {
    // With the latest entry at 1000 and the clock at 990 or still at 1000, the next time is 1001.
    latest = Math.max(clock.now(), latest + 1);
    return new Date(latest).toISOString();
  };
  const add = <Entry extends ChatEntry>(entry: Entry): Entry => {
    store.transaction(() => {
      chatLog(store).put(entry);
      showFilesOf(store, entry);
    });
    // Told only after the transaction, so a failure to store the entry reaches the caller and no
    // window hears of it.
    followers.tell(liveNews(service, entry), entry.id);
    return entry;
  };

  return {
    nextTime,
    // The message is spread last, so that its own fields, such as an id or a user, replace the
    // defaults.
    addMessage: (message) =>
      add({
        id: createId("message"),
        chat_id: chatId,
        created_at: message.created_at ?? nextTime(),
        kind: "message",
        user_id: null,
        invoked_by_user_id: null,
        queued_message_id: null,
        reactions: {},
        reactions_version: 0,
        ...message,
      }),
    addEvent(data, userId) {
      const id = createId("event");
      add({ id, chat_id: chatId, created_at: nextTime(), kind: "event", user_id: userId ?? null, data });
    },
    addRemoval(removed, removed_id) {
      const id = createId("removal");
      add({ id, chat_id: chatId, created_at: nextTime(), kind: "removal", removed, removed_id });
    },
  };
}
