/*
 * Posts, lists, replays and discards messages of a chat, and streams the chat and the output of
 * its commands. Handlers get the chat through chatFor and then hand the work to its open
 * conversation, which runs the assistant. A new message passes the limits and preparePost before
 * it is posted; notices, counts and links to feed items follow, so a refused message causes none
 * of them. Open streams are given a test of who may read, which looks the chat up anew.
 */
import type { ChatMessageRequest } from "@/api/types";
import { openConversation } from "../assistant/conversation";
import { sendHistory, startOfPage } from "../assistant/history";
import { usableModel } from "../assistant/models";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { tellMentioned } from "../records/canvas-notices";
import { canvases } from "../records/canvases";
import { chatLog, entriesOf, filesIn, isMessage, messageAnswer, textOf } from "../records/chat-log";
import { type ChatRecord, chats } from "../records/chats";
import { feedItemFor, noteStartedIn } from "../records/feed-items";
import { mentionedWithoutAccess, reachedByText, shareWithMentioned } from "../records/mention-access";
import type { Person } from "../records/people";
import { queueOf } from "../records/queued-messages";
import { canvasFor } from "../rights/canvases-and-folders";
import { canOpenChat, chatFor } from "../rights/chats";
import { fileFor } from "../rights/files";
import { countSkillUse } from "../skills/installed-skills";
import type { Store } from "../store/store";
import { sessionStream } from "../streams/session-stream";
import { type OperationRequest, operations } from "./operations";

const NEWEST_MESSAGES = 50;

/** Characters of a message with all that is attached. Everybody who opens the chat has it drawn. */
const LONGEST_MESSAGE = 500_000;
/** Characters of all that wait in a chat: each window hears of them anew whenever the assistant begins or ends. */
const LONGEST_QUEUE = 2_000_000;
/** Characters of a chat, which is read whole. Years of talk take less. */
const LONGEST_CHAT = 30_000_000;

export const chatMessages = operations({
  listChatMessages({ user, path, query, store, service }) {
    const chat = chatFor(store, user, path.chat_id);
    const messages = entriesOf(store, chat.id).filter(isMessage);
    // Takes everything from the start of the page to the end, so the newest messages come in the
    // chat's own order.
    const newest = messages.slice(startOfPage(messages, query.limit ?? NEWEST_MESSAGES));
    return { data: newest.map((message) => messageAnswer(service, message)) };
  },

  async postChatMessage(request) {
    const { user, session, path, body, store, service } = request;
    // Checked before the reading is prepared, so that somebody without access to the chat sets off
    // no work.
    const { canvas_id } = chatFor(store, user, path.chat_id);
    // The question names the canvas after its text, and who is called there hears that name.
    if (!canvases(store).get(canvas_id)?.title?.trim()) await service.prepareReading(canvas_id);
    // Asked again because of the wait above: the chat may have been deleted, changed or made
    // private meanwhile.
    const chat = chatFor(store, user, path.chat_id);
    const { steer, idempotency_key: idempotencyKey, model, mode } = body;
    // Stands before the limits, so a message that did arrive is confirmed even if the chat has
    // filled up since.
    if (idempotencyKey && wasPosted(store, chat, user, idempotencyKey)) return { data: null };
    // Measures the queue as it is, without the new message. One that waits at 1,999,000 characters
    // still takes another message of up to 500,000; only the next is refused.
    if (JSON.stringify(queueOf(store, chat.id)).length > LONGEST_QUEUE) {
      throw new ServiceError(
        409,
        "Too much waits for an answer in this chat. Send this once some of it is answered.",
      );
    }
    if (chatLog(store).letters(chat.id) > LONGEST_CHAT) {
      throw new ServiceError(409, "This chat is full. Go on in a new one.");
    }
    // Must come before the post, since it throws on anything that can't be sent. The readers it
    // let in are told only once the message is there.
    const { content, tellReaders } = preparePost(request, chat);
    const options = { isInPerson: session !== undefined, steer, idempotencyKey, model, mode };
    openConversation(service, chat).post(user, content, options);
    tellReaders();
    for (const block of content) {
      if (block.type === "feed_item") noteStartedIn(store, user, block.feed_item_id, chat.canvas_id);
      if (block.type === "skill") countSkillUse(store, block.canvas_id ?? "", user);
    }
    if (chat.is_shared) {
      // Read anew, because preparePost may just have shared the canvas with people the text
      // mentions, and the notices go by who can read it now.
      const canvas = canvasFor(store, user, chat.canvas_id, "viewer");
      const userIds = reachedByText(store, canvas, textOf(content));
      tellMentioned(service, user, canvas, { userIds, chatId: chat.id });
    }
    return { data: null };
  },

  checkChatMessageMentions({ user, path, body, store, service }) {
    const chat = chatFor(store, user, path.chat_id);
    const canvas = canvasFor(store, user, chat.canvas_id, "viewer");
    // Only reports who lacks access, for a client to ask before sending; nothing is posted or
    // shared.
    return { data: mentionedWithoutAccess(service, user, canvas, textOf(body.message.content)) };
  },

  replayChat({ user, session, path, body, store, service }) {
    const chat = chatFor(store, user, path.chat_id);
    // The post below has no content and so can't go through preparePost, which refuses empty
    // messages; the model is therefore checked here.
    usableModel(store, user, body.model ?? chat.model);
    const { model, mode } = body;
    openConversation(service, chat).post(user, [], { isInPerson: session !== undefined, model, mode });
    return { data: null };
  },

  interruptChat({ user, path, store, service }) {
    openConversation(service, chatFor(store, user, path.chat_id)).interrupt(user);
    return { data: null };
  },

  discardChatMessages({ user, path, body, store, service }) {
    const chat = chatFor(store, user, path.chat_id);
    const entries = entriesOf(store, chat.id);
    const place = entries.findIndex(({ id }) => id === body.message_id);
    // An unknown id gives place -1, and so no entry, which is answered as "not found".
    const first = entries[place];
    if (!first || !isMessage(first)) throw notFound("Message");
    if (first.role !== "user" || first.user_id !== user.id)
      throw forbidden("You can only change your own messages");

    const conversation = openConversation(service, chat);
    // Comes before the entries are read again, so that whatever this call changes in the log is
    // part of what is dropped.
    conversation.forgetTurn();
    // The message itself goes along with everything after it, answers and other people's messages
    // included.
    const dropped = entriesOf(store, chat.id).slice(place);
    store.transaction(() => {
      for (const entry of dropped) chatLog(store).remove(entry);
      // Each dropped entry leaves a removal behind, except removals themselves. If two messages
      // and one old removal are dropped, three entries go and two removals are added.
      for (const { id, kind } of dropped) if (kind !== "removal") conversation.log.addRemoval(kind, id);
    });
    return { data: null };
  },

  streamChat(request) {
    const { user, path, query, store, service } = request;
    const chat = chatFor(store, user, path.chat_id);
    const { before_cursor: before, after, limit, with_failure: withFailure } = query;
    return sessionStream(request, readersOf(store, chat), (stream) => {
      // With before_cursor one page of history is sent and the stream closes at once. Without it
      // the stream stays open and follows the conversation.
      if (before) {
        sendHistory(service, chat.id, stream, { before, limit })();
        stream.close();
        return undefined;
      }
      return openConversation(service, chat).follow(user, stream, { after, limit, withFailure });
    });
  },

  streamShellOutput(request) {
    const { user, path, store, service } = request;
    const chat = chatFor(store, user, path.chat_id);
    const { commands } = openConversation(service, chat);
    // Tested before a stream is opened, so an unknown command gets a plain "not found".
    if (!commands.isKnown(path.execution_id)) throw notFound("Command");
    return sessionStream(request, readersOf(store, chat), (stream) =>
      commands.follow(path.execution_id, stream),
    );
  },
});

/** A window that never heard the answer to its message sends it again. */
function wasPosted(store: Store, chat: ChatRecord, user: Person, key: string): boolean {
  // Looks in the queue as well as in the log, since a message that still waits is only in the
  // former. The sender is compared, too: the same key from two people means two messages.
  const messages = [...queueOf(store, chat.id), ...entriesOf(store, chat.id).filter(isMessage)];
  return messages.some(({ user_id, idempotency_key }) => idempotency_key === key && user_id === user.id);
}

/** Asks anew each time: the chat may have become private meanwhile. */
function readersOf(store: Store, { id }: ChatRecord): (person: Person) => boolean {
  return (person) => {
    const chat = chats(store).get(id);
    // A chat that was deleted has no readers left.
    return chat !== undefined && canOpenChat(store, person, chat);
  };
}

/** Checks a message before it is stored, and lets those read the canvas whom its writer wants to. */
export function preparePost(
  { user, body, store, service }: OperationRequest<"postChatMessage" | "updateQueuedMessage">,
  chat: ChatRecord,
): ChatMessageRequest & { readonly tellReaders: () => void } {
  // Everything that can refuse the message comes first and the sharing last, so that a refused
  // message lets nobody into the canvas.
  const { content } = body.message;
  if (content.length === 0) {
    throw new ServiceError(422, [
      { msg: "A message needs some content", loc: ["body", "message", "content"] },
    ]);
  }
  // Counts the blocks together: nine texts of 100,000 characters are too long, though each alone
  // would pass.
  if (JSON.stringify(content).length > LONGEST_MESSAGE) {
    throw new ServiceError(422, "This message is too long. Attach the text as a file instead.");
  }
  usableModel(store, user, body.model ?? chat.model);
  for (const block of content) {
    // Each file must be readable by the sender; otherwise a message could pass on what its writer
    // can't open.
    for (const id of filesIn(block)) fileFor(store, user, id);
    // Everybody in the chat reads its headline.
    if (block.type === "feed_item") feedItemFor(store, user, block.feed_item_id);
  }
  const canvas = canvasFor(store, user, chat.canvas_id, "viewer");
  const tellReaders = shareWithMentioned(service, user, canvas, { ...body, tellsOfMention: chat.is_shared });
  // The caller has to store the message first and call tellReaders afterwards.
  return { ...body.message, tellReaders };
}
