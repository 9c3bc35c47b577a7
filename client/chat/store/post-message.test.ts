import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import type { Chat } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { chatQueryOptions } from "@/client/core/queries/chats";
import { fakeService, refuse, unreachable } from "@/client/testing/fake-service";
import { canvasStatesAtom, getChatState, seedCanvasState, updateChatState } from "./canvas-states";
import { newMessageId } from "./chat-message";
import type { ChatState } from "./chat-state";
import { dismissedPromptsKey } from "./chat-storage";
import { buildUserChatMessage } from "./message-parts";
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

function chat(): ChatState {
  const state = getChatState(CANVAS, CHAT.id);
  if (!state) throw new Error("The chat is gone");
  return state;
}

const say = (text: string) => buildUserChatMessage(newMessageId(), [{ type: "text", text }]);
const bodies = (requests: Request[]) =>
  Promise.all(
    requests.filter(({ url }) => url.endsWith("/messages")).map((request) => request.clone().json()),
  );

test("messages arrive in the order in which they were written, though the first waits for a new model", async () => {
  open();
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
  expect(chat().messages).toHaveLength(1);
  expect(chat().queuedMessages).toMatchObject([{ run_policy: "steer" }]);

  await expect.poll(asked).toEqual(["PATCH /chats/chat_1"]);
  answerModel(Response.json({ data: { ...CHAT, model: "big" } }));
  expect(await Promise.all([first, second])).toEqual([true, true]);
  expect(await bodies(requests)).toEqual([
    { message: { content: [{ type: "text", text: "First" }] }, mode: "deep", model: "big" },
    { message: { content: [{ type: "text", text: "Second" }] }, steer: true, model: "big" },
  ]);
});

test("what can't be sent stays for another try, also after a restart", async () => {
  open();
  fakeService({ [POST]: unreachable });
  expect(await postCanvasMessage(CHAT.id, say("Hello"))).toBe(false);
  expect(chat()).toMatchObject({ isLoading: false, failedMessage: { wasPersisted: false } });

  getDefaultStore().set(canvasStatesAtom, {});
  open();
  expect(chat().messages).toMatchObject([{ content: [{ text: "Hello" }] }]);

  const { requests } = fakeService({ [POST]: {} });
  expect(await postCanvasMessage(CHAT.id, chat().failedMessage?.message)).toBe(true);
  expect(await bodies(requests)).toHaveLength(1);
  expect(chat()).toMatchObject({ isLoading: true, failedMessage: undefined, messages: [{}] });
});

test("a waiting message that can't be sent leaves the queue, and the assistant works on", async () => {
  open({ isLoading: true, messages: [say("First")] });
  fakeService({ [POST]: () => refuse(500) });
  await postCanvasMessage(CHAT.id, say("Second"));
  expect(chat()).toMatchObject({
    isLoading: true,
    queuedMessages: [],
    failedMessage: { message: { content: [{ text: "Second" }] } },
  });
  expect(chat().messages).toHaveLength(1);
});

test("a model that an admin switched off is given up, and the message can go out with another", async () => {
  open();
  appQueryClient.setQueryData(chatQueryOptions(CHAT.id).queryKey, { data: CHAT });
  const refusal = { detail: "This model is off", status_code: 400, code: "model_disabled" };
  fakeService({ [POST]: () => Response.json(refusal, { status: 400 }) });
  await postCanvasMessage(CHAT.id, say("Hello"));
  expect(chat()).toMatchObject({
    isLoading: false,
    model: null,
    messages: [],
    failedMessage: { errorCode: "model_disabled", errorMessage: "This model is off" },
  });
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
  await expect(discardMessages(CHAT.id, second.id)).rejects.toMatchObject({ status_code: 404 });
  expect(chat().messages).toHaveLength(2);

  const undo = forceSendQueuedMessageOptimistically(CHAT.id, { ...entry, will_run_agent: true });
  expect(chat()).toMatchObject({ isLoading: true, queuedMessages: [], messages: [{}, {}, {}] });
  undo();
  undo();
  expect(chat()).toMatchObject({ isLoading: false, queuedMessages: [{ id: "q1" }], messages: [{}, {}] });

  answers["POST /chats/chat_1/messages_discard"] = {};
  await discardMessages(CHAT.id, second.id);
  expect(chat().messages).toEqual([first]);
});

test("nothing is sent to a chat that isn't open", async () => {
  const { asked } = fakeService();
  expect(await postCanvasMessage("chat_2", say("Hello"))).toBe(false);
  expect(asked()).toEqual([]);
});
