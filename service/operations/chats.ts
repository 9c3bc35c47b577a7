/*
 * Handles the requests that list, create, read, change and delete the chats beside a canvas. Each
 * operation looks up its canvas or chat through the rights helpers before it touches the chat
 * records, so those helpers decide what the user gets at. Creating, archiving and deleting carry a
 * further check of their own. Chats go back to the caller through chatAnswer, while usage has its
 * own answer and deletion gives null.
 */
import type { CommentAnchor } from "@/api/types";
import { usableModel } from "../assistant/models";
import { forbidden, ServiceError } from "../contract/service-error";
import { entriesOf } from "../records/chat-log";
import { chatUsage } from "../records/chat-usage";
import { chatAnswer, chats as chatsIn, newChat } from "../records/chats";
import type { Person } from "../records/people";
import { pick } from "../records/pick";
import { queueOf } from "../records/queued-messages";
import { removeChat } from "../records/remove-chat";
import { canvasFor } from "../rights/canvases-and-folders";
import { canOpenChat, canRemoveChat, chatFor, chatsBeside, ownsChat } from "../rights/chats";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

export const chats = operations({
  listChats({ user, query, store }) {
    const canvas = query.canvas_id ? canvasFor(store, user, query.canvas_id, "viewer") : undefined;
    // Without a canvas_id the list is empty; it doesn't fall back to the user's chats on other
    // canvases.
    const found = canvas ? chatsBeside(store, canvas.id, user) : [];
    // No purpose in the query means "default", so comment threads show up only when asked for.
    // Without filter_archived both kinds stay; with false, a chat whose archived_at is set drops
    // out.
    const listed = found.filter(
      (chat) =>
        chat.purpose === (query.purpose ?? "default") &&
        (query.filter_archived === undefined || query.filter_archived === (chat.archived_at !== null)),
    );
    const newestFirst = listed.sort((a, b) => b.created_at.localeCompare(a.created_at));
    // 25 is a default: a size in the query is spread after it and wins.
    return page(newestFirst, { size: 25, ...query }, chatAnswer);
  },

  createChat({ user, body, store, service }) {
    const canvas = canvasFor(store, user, body.canvas_id, "viewer");
    const isThread = body.purpose === "comment_thread";
    if (isThread && !body.comment_anchor) {
      throw new ServiceError(422, [
        { msg: "A comment thread needs its place", loc: ["body", "comment_anchor"] },
      ]);
    }
    // A window that never heard the answer asks again.
    const begun = isThread && body.comment_anchor && emptyThread(store, user, canvas.id, body.comment_anchor);
    if (begun) return { data: chatAnswer(begun) };
    // A comment thread is shared whatever is_shared says; another chat is private unless the
    // request shares it.
    const chat = newChat({
      ...pick(body, "mode", "purpose"),
      canvas_id: canvas.id,
      creator_id: user.id,
      created_at: service.clock.iso(),
      is_shared: isThread || (body.is_shared ?? false),
      comment_anchor: (isThread && body.comment_anchor) || null,
    });
    // Checked on the record before put, so a refusal leaves no chat behind.
    if (!canOpenChat(store, user, chat))
      throw forbidden("Only people with access to this canvas can chat here");
    return { data: chatAnswer(chatsIn(store).put(chat)) };
  },

  getChat: ({ user, path, store }) => ({ data: chatAnswer(chatFor(store, user, path.chat_id)) }),

  getChatUsage: ({ user, path, store, service }) => ({
    data: chatUsage(service, chatFor(store, user, path.chat_id)),
  }),

  updateChat({ user, path, body, store, service }) {
    const chat = chatFor(store, user, path.chat_id);
    if (body.is_shared === false && !ownsChat(user, chat)) {
      throw forbidden("Only the person who created this chat can make it private");
    }
    if (body.archived !== undefined && !canRemoveChat(store, user, chat)) throw readOnly();
    // Sending archived as false stores null and so brings the chat back; leaving it out keeps
    // archived_at as it was, because the spread below then adds nothing.
    const archived_at = body.archived ? service.clock.iso() : null;
    const changed = chatsIn(store).patch(chat.id, {
      ...pick(body, "mode", "is_shared"),
      ...(body.model !== undefined && { model: usableModel(store, user, body.model) }),
      ...(body.archived !== undefined && { archived_at }),
    });
    return { data: chatAnswer(changed ?? chat) };
  },

  deleteChat({ user, path, store }) {
    const chat = chatFor(store, user, path.chat_id);
    if (!canRemoveChat(store, user, chat)) throw readOnly();
    removeChat(store, chat.id);
    return { data: null };
  },
});

function readOnly(): ServiceError {
  return forbidden("You can view this canvas, not change it");
}

/** The thread that somebody has begun at this place and in which nothing was said yet. */
function emptyThread(store: Store, user: Person, canvasId: string, place: CommentAnchor) {
  // A message still in the queue counts as said, so such a thread isn't reused. Start and end must
  // both match: a thread at 3 to 8 doesn't serve a place at 3 to 9.
  return chatsBeside(store, canvasId, user).find(
    ({ id, creator_id, archived_at, comment_anchor: anchor }) =>
      creator_id === user.id &&
      archived_at === null &&
      anchor?.start === place.start &&
      anchor.end === place.end &&
      entriesOf(store, id).length + queueOf(store, id).length === 0,
  );
}
