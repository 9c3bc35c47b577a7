/*
 * Takes the loading of older messages through its whole course with a fake service and streams
 * that the test feeds by hand. The hook and the test share the chat state in the default store, so
 * the test sets the cursor there and reads the results from there. It covers no cursor, two calls
 * at once, a page that breaks off and a page that ends properly.
 */
import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import {
  canvasStatesAtom,
  getChatState,
  seedCanvasState,
  updateChatState,
} from "@/client/chat/store/canvas-states";
import { fakeService } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { useOlderChatHistory } from "./use-older-chat-history";

const said = (id: string, minute: number) => ({
  id,
  role: "user",
  created_at: `2027-01-01T12:0${minute}:00Z`,
  content: [{ type: "text", text: id }],
});

// The default store outlives a test, so its canvases are emptied for the next one.
afterEach(() => getDefaultStore().set(canvasStatesAtom, {}));

test("older messages come once, as a page, and can be asked for again when the page breaks off", async () => {
  const streams = liveStreams();
  const service = fakeService({ "GET /chats/chat_1/stream": streams.answer });
  seedCanvasState({ id: "memo_1" }, { id: "chat_1", canvas_id: "memo_1", is_shared: false });
  const chat = () => getChatState("memo_1", "chat_1");
  const messages = () => chat()?.messages.map(({ id }) => id);
  const { result } = await renderHook(() => useOlderChatHistory("memo_1", "chat_1"));
  // The seeded chat has no cursor yet, so the call returns before it opens a stream.
  await result.current.loadOlder();
  expect([result.current.canLoadOlder, streams.count()]).toEqual([false, 0]);

  updateChatState("memo_1", "chat_1", (state) => ({
    ...state,
    historyCursor: "c1",
    messages: [said("new", 9)] as never,
  }));
  // The first call sets the loading flag before it waits for anything; the second finds the flag
  // and returns, which leaves one request.
  void result.current.loadOlder();
  await result.current.loadOlder();
  await expect.poll(streams.count).toBe(1);
  expect(new URL(service.requests[0]?.url ?? "").search).toBe("?before_cursor=c1");
  // Frames are held back until "history_end". This one is dropped with the broken stream, so
  // neither the messages nor the cursor "c1" change.
  streams.newest().tell("history_message", said("lost", 2));
  streams.newest().breakOff();
  await expect.poll(() => chat()?.isLoadingOlderMessages).toBe(false);
  expect([messages(), chat()?.historyCursor]).toEqual([["new"], "c1"]);

  await result.current.loadOlder();
  await expect.poll(streams.count).toBe(2);
  streams.newest().tell("history_message", said("older", 1));
  streams.newest().tell("history_message", said("old", 2));
  // Applies both held frames in one change; the null cursor says that nothing older is left, so
  // canLoadOlder turns false.
  streams.newest().tell("history_end", { cursor: null });
  await expect.poll(messages).toEqual(["older", "old", "new"]);
  await expect.poll(() => result.current.canLoadOlder).toBe(false);
});
