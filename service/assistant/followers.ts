import type { ChatStreamEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { type Person, people } from "../records/people";
import type { EventStream } from "../streams/event-stream";

/** One event for everybody, or one that reads differently for each. */
export type News = ChatStreamEvent | ((reader: Person) => ChatStreamEvent);

/** The open windows of a chat, which are told of everything new in it. */
export interface Followers {
  add(reader: Person, stream: EventStream): () => void;
  /** `id` names the entry that the event is about. */
  tell(news: News, id?: string): void;
  closeAll(last?: ChatStreamEvent): void;
  isEmpty(): boolean;
}

export function createFollowers({ store }: ServiceContext): Followers {
  const readers = new Map<EventStream, string>();
  return {
    add(reader, stream) {
      readers.set(stream, reader.id);
      return () => readers.delete(stream);
    },
    tell(news, id) {
      // Somebody may have the chat open in many windows.
      const told = new Map<string, ChatStreamEvent>();
      for (const [stream, readerId] of [...readers]) {
        const reader = people(store).get(readerId);
        if (!reader) {
          stream.close();
          continue;
        }
        const event = told.get(readerId) ?? (typeof news === "function" ? news(reader) : news);
        told.set(readerId, event);
        stream.send({ ...event, ...(id && { id }) });
      }
    },
    closeAll(last) {
      // Who follows a chat that is gone may no longer read it, but hears that it is.
      for (const stream of [...readers.keys()]) stream.close(last);
    },
    isEmpty: () => readers.size === 0,
  };
}
