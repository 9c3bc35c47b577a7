import { notFound } from "../contract/service-error";
import { type ChatRecord, chatAnswer, chats as chatsIn } from "../records/chats";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { eventStream } from "../streams/event-stream";
import { playSampleReply } from "../streams/sample-reply";
import { canvasFor } from "./canvases";
import { operations } from "./operations";
import { page } from "./page";

export const chats = operations({
  listChats({ user, query, store }) {
    const canvas = query.canvas_id ? canvasFor(store, user, query.canvas_id, "viewer") : undefined;
    const found = chatsIn(store)
      .list()
      .filter(
        (chat) =>
          chat.canvas_id === canvas?.id &&
          chat.purpose === (query.purpose ?? "default") &&
          (query.filter_archived === undefined || query.filter_archived === (chat.archived_at !== null)),
      );
    return page(found.reverse(), query, chatAnswer);
  },

  getChat: ({ user, path, store }) => ({ data: chatAnswer(chatFor(store, user, path.chat_id)) }),

  streamChat({ user, path, store, service, headers }) {
    chatFor(store, user, path.chat_id);
    return eventStream((stream) => {
      const closed = new AbortController();
      playSampleReply(stream, service.clock.now(), closed.signal).catch(() => {
        // The client has gone: nobody waits for the rest.
      });
      return () => closed.abort();
    }, headers);
  },
});

function chatFor(store: Store, user: Person, id: string): ChatRecord {
  const chat = chatsIn(store).get(id);
  if (!chat) throw notFound("Chat");
  canvasFor(store, user, chat.canvas_id, "viewer");
  return chat;
}
