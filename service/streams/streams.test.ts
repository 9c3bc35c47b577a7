import { afterAll, beforeAll, expect, test } from "vitest";
import { LAUNCH_PLAN } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("a chat's stream tells a reply from its first word to its end", async () => {
  const ben = service.as("user_ben");
  const canvas = { params: { path: { canvas_id: LAUNCH_PLAN } } };
  const chat = (await ben.GET("/canvas/{canvas_id}/default_chat", canvas)).data?.data;
  const params = { path: { chat_id: chat?.id ?? "" } };
  const { response } = await ben.GET("/chats/{chat_id}/stream", { params, parseAs: "stream" });
  const text = await response.clone().text();
  const names = [...text.matchAll(/^event: (.*)$/gm)].map(([, name]) => name);
  expect([...new Set(names)]).toEqual([
    "queued_messages_end",
    "history_end",
    "message_start",
    "block_open",
    "block_patch",
    "block_close",
    "message_commit",
    "turn_end",
  ]);
  expect(text.trimEnd().endsWith("data: [DONE]")).toBe(true);
});

test("somebody who comes back hears what they missed, and nothing of others", () => {
  const { userEvents } = service;
  const heard: (string | undefined)[] = [];
  const end = userEvents.follow("user_ben", undefined, ({ id }) => heard.push(id));
  userEvents.publish("user_ben", { event: "inbox_changed" });
  end();
  userEvents.publish("user_ana", { event: "inbox_changed" });
  userEvents.publish("user_ben", { event: "inbox_changed" });
  const missed: (string | undefined)[] = [];
  userEvents.follow("user_ben", heard[0], ({ id }) => missed.push(id))();
  expect(heard).toHaveLength(1);
  expect(missed).toHaveLength(1);
  expect(missed[0]).not.toBe(heard[0]);
});
