/*
 * Holds the messages that wait in a chat and tells its followers what becomes of them. A message
 * comes in by `put` and leaves either by `deliver`, which moves it into the log, or by `withdraw`,
 * which logs only its removal. What may be done with it depends on the reader and on whether the
 * assistant works, so these events are made for each reader.
 */
import type { ServiceContext } from "../context";
import { showFilesOf } from "../records/chat-log";
import type { Person } from "../records/people";
import {
  type AllowedAction,
  allowedActions,
  type QueuedMessageRecord,
  queuedMessageAnswer,
  queuedMessages,
  queueOf,
} from "../records/queued-messages";
import type { EventStream } from "../streams/event-stream";
import type { Followers } from "./followers";
import type { Log } from "./log";

/** The messages that wait for the assistant, and their way into the chat. */
export interface Queue {
  list(): readonly QueuedMessageRecord[];
  put(message: QueuedMessageRecord): void;
  /** Puts a message into the chat itself. */
  deliver(message: QueuedMessageRecord): void;
  withdraw(message: QueuedMessageRecord): void;
  allowed(message: QueuedMessageRecord, person: Person): ReadonlySet<AllowedAction>;
  /** Tells everybody anew what they may do with what waits. */
  retell(): void;
  sendHistory(reader: Person, stream: EventStream): void;
}

export function createQueue(
  service: ServiceContext,
  chatId: string,
  followers: Followers,
  log: Log,
  isWorking: () => boolean,
): Queue {
  const records = queuedMessages(service.store);
  // Reads the store on each call, so there is no copy here that could fall behind.
  const list = () => queueOf(service.store, chatId);
  const allowed = (message: QueuedMessageRecord, person: Person) =>
    allowedActions(message, person, isWorking());
  const answerFor = (message: QueuedMessageRecord, reader: Person) =>
    queuedMessageAnswer(service, message, "pending", allowed(message, reader));
  const tell = (message: QueuedMessageRecord) =>
    followers.tell((reader) => ({ event: "queued_message_upsert", data: answerFor(message, reader) }));

  return {
    list,
    allowed,
    put(message) {
      // Both writes belong together. Followers are told after them, so nobody hears of a message
      // if storing it threw.
      service.store.transaction(() => {
        records.put(message);
        showFilesOf(service.store, message);
      });
      tell(message);
    },
    deliver(message) {
      records.remove(message.id);
      // No actions are left for anybody once it is processing, so one event serves all readers.
      const data = queuedMessageAnswer(service, message, "processing", new Set());
      followers.tell({ event: "queued_message_upsert", data });
      // Asking for another answer says nothing in the chat.
      if (message.content.length === 0) return log.addRemoval("queued_message", message.id);
      // The waiting message's id goes into the log with it, which ties the two together.
      const { id: queued_message_id, user_id, said_by = [], content, idempotency_key } = message;
      log.addMessage({ role: "user", content, user_id, said_by, queued_message_id, idempotency_key });
    },
    withdraw(message) {
      records.remove(message.id);
      log.addRemoval("queued_message", message.id);
    },
    // Needed when `isWorking` changes, as the allowed actions that were sent before don't follow
    // by themselves.
    retell: () => list().forEach(tell),
    sendHistory(reader, stream) {
      for (const message of list()) {
        stream.send({ event: "history_queued_message", data: answerFor(message, reader) });
      }
      // Sent for an empty queue too, so a reader can tell that nothing more comes.
      stream.send({ event: "queued_messages_end" });
    },
  };
}
