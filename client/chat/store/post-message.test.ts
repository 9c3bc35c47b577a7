/*
 * Runs the sending of chat messages from the canvas actions down to the requests, against a fake
 * service whose answers a test sets and may change midway. Results are read from the chat state,
 * from the requests that arrived and from what comes back after a simulated reload. A test first
 * puts its chat in place with open(), except the last, which posts to a chat that was never
 * opened. The store, the query cache and local storage are shared by the whole file, so they are
 * emptied after each test.
 */
import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import type { Chat } from "@/api/types";
import { applyChatStatus } from "@/client/chat/stream/reduce-status";
import { appQueryClient } from "@/client/core/api/queries";
import { chatQueryOptions } from "@/client/core/queries/chats";
import { fakeService, refuse, unreachable } from "@/client/testing/fake-service";
import { canvasStatesAtom, getChatState, seedCanvasState, updateChatState } from "./canvas-states";
import { type ChatMessage, newMessageId } from "./chat-message";
import type { ChatState } from "./chat-state";
import { dismissedPromptsKey } from "./dismissed-prompts";
import { buildUserChatMessage } from "./message-parts";
import { discardUnsentMessage, retryUnsentMessage } from "./unsent-messages";
import { canvasChatActions } from "./use-post-canvas-message";

const CANVAS = "memo_1";
const CHAT: Chat = { id: "chat_1", canvas_id: CANVAS, is_shared: false, model: "small" };
const POST = "POST /chats/chat_1/messages";

const { postCanvasMessage, interruptChat, discardMessages, forceSendQueuedMessageOptimistically } =
  canvasChatActions(CANVAS);

afterEach(() => {
  getDefaultStore().set(canvasStatesAtom, {});
  appQueryClient.clear();
  localStorage.clear();
});

function open(changes: Partial<ChatState> = {}) {
  seedCanvasState({ id: CANVAS }, CHAT);
  updateChatState(CANVAS, CHAT.id, (chat) => ({ ...chat, ...changes }));
}

/**
 * Reads the state anew at each call: updates put a new object in place, so one kept from before an
 * action would be stale.
 */
function chat(): ChatState {
  const state = getChatState(CANVAS, CHAT.id);
  if (!state) throw new Error("The chat is gone");
  return state;
}

const say = (text: string) => buildUserChatMessage(newMessageId(), [{ type: "text", text }]);
const textOf = ({ content: [block] }: ChatMessage) => block?.type === "text" && block.text;
/**
 * Keeps only the posted messages, in order of arrival, so a PATCH for the model doesn't shift the
 * positions. A request body can be read just once, hence the clone.
 */
const bodies = (requests: Request[]) =>
  Promise.all(
    requests.filter(({ url }) => url.endsWith("/messages")).map((request) => request.clone().json()),
  );

test("messages arrive in the order in which they were written, though the first waits for a new model", async () => {
  open();
  // Holds the resolver of the PATCH answer, so the test decides how long the change of model
  // takes.
  let answerModel = (_: Response) => {};
  const { requests, asked } = fakeService({
    "PATCH /chats/chat_1": () =>
      new Promise<Response>((resolve) => {
        answerModel = resolve;
      }),
    [POST]: {},
  });
  const model = { value: "big", label: "Big" };
  const first = postCanvasMessage(CHAT.id, say("First"), { model, mode: { value: "deep", label: "Deep" } });
  const second = postCanvasMessage(CHAT.id, say("Second"), undefined, { steer: true });
  // The first message sets isLoading at once, so the second finds the assistant busy and goes to
  // the queue instead of the transcript.
  expect(chat().messages).toHaveLength(1);
  expect(chat().queuedMessages).toMatchObject([{ run_policy: "steer" }]);

  // Only the PATCH has gone out: the second post is chained behind the first through lastPosts,
  // and the first waits for its model.
  await expect.poll(asked).toEqual(["PATCH /chats/chat_1"]);
  answerModel(Response.json({ data: { ...CHAT, model: "big" } }));
  expect(await Promise.all([first, second])).toEqual([true, true]);
  // The second message named no model. It still goes out with "big", because deliver reads the
  // chat's model when its turn comes, not when the message was written.
  expect(await bodies(requests)).toMatchObject([
    { message: { content: [{ type: "text", text: "First" }] }, mode: "deep", model: "big" },
    { message: { content: [{ type: "text", text: "Second" }] }, steer: true, model: "big" },
  ]);
});

/** The page is loaded anew. */
function reload() {
  // Local storage is left alone here, so what shows up again after open() was kept outside the
  // store.
  getDefaultStore().set(canvasStatesAtom, {});
  open();
}

const unsentTexts = () => chat().unsentMessages.map(({ message }) => textOf(message));

test("what can't be sent stays for another try, whatever is sent after it and also after a reload", async () => {
  open();
  const { answers, requests } = fakeService({ [POST]: unreachable });
  const share = { shareMentionedUserIds: ["user_ana"] };
  expect(await postCanvasMessage(CHAT.id, say("First"), undefined, share)).toBe(false);
  // With its only message moved to the unsent ones, nothing awaits the assistant and loading must
  // end.
  expect(chat().isLoading).toBe(false);
  answers[POST] = () => refuse(500);
  await postCanvasMessage(CHAT.id, say("Second"));
  answers[POST] = {};
  expect(await postCanvasMessage(CHAT.id, say("Third"))).toBe(true);
  expect(unsentTexts()).toEqual(["First", "Second"]);
  expect(chat().messages.map(textOf)).toEqual(["Third"]);

  reload();
  const [first, second] = chat().unsentMessages;
  if (!first || !second) throw new Error("The messages are gone");
  discardUnsentMessage({ canvasId: CANVAS, chatId: CHAT.id }, second.message.id);
  expect(await retryUnsentMessage({ canvasId: CANVAS, chatId: CHAT.id }, first)).toBe(true);
  // Four posts were made: First, Second, Third and First again. The retry keeps the message id,
  // which is sent as the idempotency key, and renews only created_at.
  const [before, , , again] = await bodies(requests);
  // By its key the service knows a message that it has already.
  expect(again).toEqual(before);
  expect(again.share_mentioned_user_ids).toEqual(["user_ana"]);
  // Sending and discarding must both clear the stored copy as well, or the messages would return
  // here.
  reload();
  expect(unsentTexts()).toEqual([]);
});

test("a message that is refused stays, with the reason", async () => {
  open();
  const detail = "This message is too long. Attach the text as a file instead.";
  // A 4xx answer counts as a refusal, whose text is kept as errorMessage. After a 500 or a lost
  // connection no reason is stored.
  fakeService({ [POST]: () => Response.json({ detail, status_code: 422 }, { status: 422 }) });
  await postCanvasMessage(CHAT.id, say("All of the log"));
  expect(chat().unsentMessages).toMatchObject([{ errorMessage: detail }]);
  expect(unsentTexts()).toEqual(["All of the log"]);
});

test("a page that is closed before the service answers loses nothing", async () => {
  open();
  fakeService({ [POST]: {} });
  const isSent = postCanvasMessage(CHAT.id, say("Hello"));
  // Runs before the post is awaited, so the message can only come from the copy that postMessage
  // stores before it sends.
  reload();
  expect(unsentTexts()).toEqual(["Hello"]);
  // Lets the delivery end within this test, as later posts to the same chat would otherwise wait
  // behind it.
  await isSent;
});

test.each([
  ["works on", true],
  ["rests when its answer has ended meanwhile", false],
])("a waiting message that can't be sent leaves the queue, and the assistant %s", async (_, isAtWork) => {
  // The id is replaced because a last user message with a local id would count as still being
  // sent, and isLoading would stay true in both cases.
  open({ isLoading: true, isAtWork: true, messages: [{ ...say("First"), id: "m1" }] });
  fakeService({
    [POST]() {
      const status = isAtWork ? "running" : "idle";
      // The status changes while the post is under way, so fail() has to judge by the state at
      // that moment, not by the one in which the message was queued.
      updateChatState(CANVAS, CHAT.id, (state) => applyChatStatus(state, { status }));
      return refuse(500);
    },
  });
  await postCanvasMessage(CHAT.id, say("Second"));
  expect(chat()).toMatchObject({ isLoading: isAtWork, queuedMessages: [], messages: [{}] });
  expect(unsentTexts()).toEqual(["Second"]);
});

test("a model that an admin switched off is given up, and the message can go out with another", async () => {
  open();
  // Fills the cache so that there is an entry whose model can be given up too.
  appQueryClient.setQueryData(chatQueryOptions(CHAT.id).queryKey, { data: CHAT });
  const refusal = { detail: "This model is off", status_code: 400, code: "model_disabled" };
  fakeService({ [POST]: () => Response.json(refusal, { status: 400 }) });
  await postCanvasMessage(CHAT.id, say("Hello"));
  expect(chat()).toMatchObject({
    isLoading: false,
    model: null,
    messages: [],
    unsentMessages: [{ errorCode: "model_disabled", errorMessage: "This model is off" }],
  });
  // The cached model is cleared because the refused one, "small", was the chat's own before the
  // post.
  expect(appQueryClient.getQueryData(chatQueryOptions(CHAT.id).queryKey)?.data.model).toBeNull();
});

test("the next message tells which questions were closed, once", async () => {
  open();
  const key = dismissedPromptsKey(CHAT.id);
  localStorage.setItem(key, JSON.stringify({ a: ["One"], b: ["Two", "Three"] }));
  const { requests } = fakeService({ [POST]: {} });
  await postCanvasMessage(CHAT.id, say("Hello"));
  const [{ message }] = await bodies(requests);
  expect(message.content[0].text).toContain('"One", "Two", "Three"');
  // The closed questions go in a text block of their own, in front of what was written.
  expect(message.content).toHaveLength(2);
  expect(JSON.parse(localStorage.getItem(key) ?? "")).toEqual({ a: [], b: [] });
});

test("a refused interrupt, discard or early sending leaves the chat as it was", async () => {
  const [first, second] = [say("First"), say("Second")];
  const entry = { id: "q1", status: "pending", run_policy: "queue", message: say("Third") } as const;
  open({ messages: [first, second], queuedMessages: [entry], queueHaltedAt: "2025-03-20T12:00:00Z" });
  const { answers } = fakeService();

  await interruptChat(CHAT.id);
  expect(chat()).toMatchObject({ isInterrupting: false, queueHaltedAt: null });
  // Unlike the interrupt, a failed discard rejects, so its caller has to handle the error.
  await expect(discardMessages(CHAT.id, second.id)).rejects.toMatchObject({ status_code: 404 });
  expect(chat().messages).toHaveLength(2);

  const undo = forceSendQueuedMessageOptimistically(CHAT.id, { ...entry, will_run_agent: true });
  // The entry has moved from the queue to the end of the transcript, hence three messages.
  expect(chat()).toMatchObject({ isLoading: true, queuedMessages: [], messages: [{}, {}, {}] });
  undo();
  // A second undo must change nothing, or q1 would stand in the queue twice.
  undo();
  expect(chat()).toMatchObject({ isLoading: false, queuedMessages: [{ id: "q1" }], messages: [{}, {}] });

  answers["POST /chats/chat_1/messages_discard"] = {};
  await discardMessages(CHAT.id, second.id);
  expect(chat().messages).toEqual([first]);
});

test("nothing is sent to a chat that isn't open", async () => {
  const { asked } = fakeService();
  // Without a state for the chat, postMessage gives false before it stores or sends anything.
  expect(await postCanvasMessage("chat_2", say("Hello"))).toBe(false);
  expect(asked()).toEqual([]);
});
