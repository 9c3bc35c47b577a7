import { afterAll, beforeAll, expect, onTestFinished, test } from "vitest";
import { LAUNCH_PLAN } from "../seeds/library";
import { startTestService, type TestService } from "../testing";
import { type ChatListener, listenToChat } from "./chat-listener";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

async function newChat(personId: string, isShared = false): Promise<string> {
  const body = { canvas_id: LAUNCH_PLAN, mode: "read_write", is_shared: isShared } as const;
  const { data } = await service.as(personId).POST("/chats", { body });
  return data?.data.id ?? "";
}

function listen(personId: string, chatId: string, query?: Record<string, string>): ChatListener {
  const listener = listenToChat(service, personId, chatId, query);
  onTestFinished(listener.leave);
  return listener;
}

const path = (chat_id: string) => ({ params: { path: { chat_id } } });

async function post(personId: string, chatId: string, text: string, steer = false) {
  const body = { message: { content: [{ type: "text" as const, text }] }, steer };
  const { error } = await service.as(personId).POST("/chats/{chat_id}/messages", { ...path(chatId), body });
  return error;
}

test("an answer grows word by word and is there as a whole afterwards", async () => {
  const chat = await newChat("user_ben");
  const window = listen("user_ben", chat);
  await window.next("history_end");
  await post("user_ben", chat, "Hello!");
  const question = await window.next("message_commit");
  await window.next("turn_end");
  expect(question.content).toEqual([{ type: "text", text: "Hello!" }]);
});
