/*
 * Checks replay of missed events, the end of a stream whose reader lags behind, and the refusal of
 * an oversized socket message. One service is started for the whole file, so events published by
 * one test stay in it for the next; the second test needs no service, as it reads an event stream
 * directly.
 */
import { once } from "node:events";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { startTestService, type TestService } from "../testing";
import { eventStream } from "./event-stream";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("somebody who comes back hears what they missed, and nothing of others", () => {
  const { userEvents } = service;
  const heard: (string | undefined)[] = [];
  const end = userEvents.follow("user_ben", undefined, ({ id }) => heard.push(id));
  userEvents.publish("user_ben", { event: "inbox_changed" });
  end();
  userEvents.publish("user_ana", { event: "inbox_changed" });
  userEvents.publish("user_ben", { event: "inbox_changed" });
  const missed: (string | undefined)[] = [];
  // Missed events are handed over inside `follow`, before it returns, so ending it at once loses
  // none of them.
  userEvents.follow("user_ben", heard[0], ({ id }) => missed.push(id))();
  expect(heard).toHaveLength(1);
  expect(missed).toHaveLength(1);
  expect(missed[0]).not.toBe(heard[0]);
});

test("a stream ends for whoever is far behind, and what was sent until then still comes", async () => {
  const end = vi.fn();
  let sendSome = (_count: number) => {};
  const { body } = eventStream(({ send }) => {
    sendSome = (count) => {
      for (let sent = 0; sent < count; sent++) send({ data: "x".repeat(1024 * 1024) });
    };
    // What there is to tell at the beginning comes whole: whoever got a part would ask for all of it again.
    sendSome(20);
    return end;
  });
  expect(end).not.toHaveBeenCalled();
  // Nobody reads yet. The 20 MiB from the beginning don't count, so the 16th of these sends
  // reaches the limit of 16 MiB and closes the stream; the other 24 are dropped. That leaves 20 +
  // 16 = 36 MiB to read.
  sendSome(40);
  expect(end).toHaveBeenCalledOnce();
  let bytes = 0;
  for await (const piece of body ?? []) bytes += piece.length;
  expect(Math.round(bytes / 1024 / 1024)).toBe(36);
});

test("nobody is kept waiting by a question for a stream that takes seconds to read", async () => {
  const socket = new WebSocket(`${service.address.replace("http", "ws")}/api/streams/ws`);
  await once(socket, "open");
  // Short names and empty values all pass the message schema; only their number makes the message
  // big, over 200 kB. Hence 1009, the WebSocket code for a message that is too big, and not the
  // 1008 for a misused socket.
  const headers = Object.fromEntries(Array.from({ length: 20_000 }, (_, index) => [`a${index}`, ""]));
  socket.send(JSON.stringify({ type: "open", id: 1, address: "/api/users/me/events/stream", headers }));
  const [code] = await once(socket, "close");
  expect(code).toBe(1009);
});
