import type { ChatStreamEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { accessLevel, allows, isMember } from "../records/access";
import { canvasAccess, canvases } from "../records/canvases";
import { type ChatRecord, chats, isChatOpenTo } from "../records/chats";
import { type Person, people } from "../records/people";
import { type Session, sessions } from "../sessions/sessions";
import type { Store } from "../store/store";
import type { EventStream } from "../streams/event-stream";

/** One event for everybody, or one that reads differently for each. */
export type News = ChatStreamEvent | ((reader: Person) => ChatStreamEvent);

/** The windows that follow a chat. */
export interface Followers {
  add(session: Session, stream: EventStream): () => void;
  /** `id` names the entry that the event is about. */
  tell(news: News, id?: string): void;
  closeAll(last?: ChatStreamEvent): void;
}

export function createFollowers({ store }: ServiceContext, chatId: string): Followers {
  const readers = new Map<EventStream, Session>();
  return {
    add(session, stream) {
      readers.set(stream, session);
      return () => readers.delete(stream);
    },
    tell(news, id) {
      for (const [stream, { id: sessionId, user_id }] of [...readers]) {
        // They may have signed out or lost the right since the stream was opened.
        const person = sessions(store).get(sessionId) && people(store).get(user_id);
        const chat = chats(store).get(chatId);
        if (!person || !chat || !canOpenChat(store, person, chat)) stream.close();
        else stream.send({ ...(typeof news === "function" ? news(person) : news), ...(id && { id }) });
      }
    },
    closeAll(last) {
      for (const stream of [...readers.keys()]) {
        if (last) stream.send(last);
        stream.close();
      }
    },
  };
}

/** Chats belong to those who share the canvas, not to everybody who has its link. */
export function canOpenChat(store: Store, person: Person, chat: ChatRecord): boolean {
  const canvas = canvases(store).get(chat.canvas_id);
  const isReader = canvas !== undefined && isMember(store, person, canvasAccess(canvas));
  return person.status === "active" && isReader && isChatOpenTo(chat, person);
}

/** The assistant changes a canvas only for somebody who may do so, and never out of a chat that only asks. */
export function canWriteFor(store: Store, person: Person | undefined, chat: ChatRecord): boolean {
  const canvas = canvases(store).get(chat.canvas_id);
  if (!person || !canvas || chat.mode !== "read_write") return false;
  return allows(accessLevel(store, person, canvasAccess(canvas)), "editor");
}
