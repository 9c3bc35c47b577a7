/*
 * Drives followChat, reconnectChat and FollowBusyChats against a fake service whose streams are
 * fed by hand, and reads the outcome from the store. The clock stands still unless a test advances
 * it, while promises and animation frames run on their own, which is why results are polled.
 * Followers put into the shared list of ends are released after each test.
 */
import { getDefaultStore } from "jotai";
import { createElement } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import {
  canvasStatesAtom,
  getCanvasState,
  getChatState,
  seedCanvasState,
  updateChatState,
} from "@/client/chat/store/canvas-states";
import { type AppEvents, appEvents } from "@/client/core/api/app-events";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { MINUTE_MS } from "@/shared/durations";
import { FollowBusyChats } from "./follow-busy-chats";
import { followChat, reconnectChat } from "./follow-chat";

const CHAT = { canvasId: "memo_1", chatId: "chat_1" };
const STREAM = "GET /chats/chat_1/stream";
const HELLO = {
  id: "m1",
  role: "user",
  created_at: "2025-03-20T12:00:00Z",
  content: [{ type: "text", text: "Hello" }],
};

const ends: (() => void)[] = [];

beforeEach(() => {
  // requestAnimationFrame is left out of the list on purpose of the polls: waiting frames reach
  // the store without the clock being moved.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "Date"] });
  seedCanvasState({ id: CHAT.canvasId }, { id: CHAT.chatId, canvas_id: CHAT.canvasId, is_shared: false });
});

afterEach(() => {
  // Connections are kept in a map of the module, so a chat still followed would hand its old
  // stream to the next test. Emptying the list keeps an end from running twice.
  for (const end of ends.splice(0)) end();
  vi.useRealTimers();
  getDefaultStore().set(canvasStatesAtom, {});
  localStorage.clear();
});

function follow() {
  const streams = liveStreams();
  const service = fakeService({ [STREAM]: streams.answer });
  ends.push(followChat(CHAT));
  return { streams, service };
}

const setLoading = (isLoading: boolean) =>
  updateChatState(CHAT.canvasId, CHAT.chatId, (state) => ({ ...state, isLoading }));
const chat = () => getChatState(CHAT.canvasId, CHAT.chatId);
const texts = () => chat()?.messages.map(({ content }) => content[0]);

test("the history comes at once as a whole, and what was missed comes after a lost connection", async () => {
  const { streams, service } = follow();
  await expect.poll(streams.count).toBe(1);
  let updates = 0;
  const stopCounting = getDefaultStore().sub(canvasStatesAtom, () => {
    updates += 1;
  });
  streams.newest().tell("history_message", HELLO);
  streams.newest().tell("history_message", { ...HELLO, id: "m2" });
  streams.newest().tell("history_end", { cursor: null });
  await expect.poll(texts).toHaveLength(2);
  // Three frames applied one by one would change the store three times.
  expect(updates).toBeLessThanOrEqual(2);
  stopCounting();

  // Longer than the five seconds that make a connection sound, so the next try has a delay of 0
  // and advancing by 0 is enough to start it.
  vi.advanceTimersByTime(6_000);
  streams.newest().breakOff();
  await expect.poll(() => chat()?.isReconnecting).toBe(true);
  vi.advanceTimersByTime(0);
  await expect.poll(streams.count).toBe(2);
  // There are no events, so the last message from the service, m2, is the point to go on from.
  expect(new URL(service.requests[1]?.url ?? "").search).toContain("after=m2");
  await expect.poll(() => chat()?.isReconnecting).toBe(false);
});

test("a service that doesn't hold the connection is asked ever more seldom, until the network is back", async () => {
  const { streams, service } = follow();
  // The clock doesn't move while a stream is open, so none counts as sound, even though each
  // brings a frame. The attempts rise to 1, 2 and 3, which gives these delays.
  for (const [tries, delay] of [1_000, 2_000, 4_000].entries()) {
    await expect.poll(streams.count).toBe(tries + 1);
    streams.newest().tell("chat_status", { status: "idle" });
    streams.newest().end();
    await expect.poll(() => chat()?.isReconnecting).toBe(true);
    // One millisecond short of the delay there must be no new request; the last millisecond brings
    // it.
    vi.advanceTimersByTime(delay - 1);
    expect(service.requests).toHaveLength(tries + 1);
    vi.advanceTimersByTime(1);
  }
  await expect.poll(streams.count).toBe(4);
  service.answers[STREAM] = () => refuse(500);
  streams.newest().end();
  await expect.poll(() => chat()?.isReconnecting).toBe(true);
  // The fourth failure in a row would wait 8 seconds. The clock isn't advanced, so only this event
  // can bring the fifth request.
  window.dispatchEvent(new Event("online"));
  await expect.poll(() => service.requests.length).toBe(5);
});

test("a chat whose stream never opens says so, and can be tried again at once", async () => {
  const { answers, requests } = fakeService({ [STREAM]: () => refuse(500) });
  ends.push(followChat(CHAT));
  const tries = () => requests.length;
  await expect.poll(tries).toBe(1);
  // One failure is below the two that it takes to call a chat unreachable.
  expect(chat()?.isUnreachable).toBeFalsy();
  await expect
    .poll(() => {
      // Each poll moves the clock by half a second until the retry, due after one second, has
      // failed too. The third try would be another two seconds away, hence two requests.
      vi.advanceTimersByTime(500);
      return chat()?.isUnreachable;
    })
    .toBe(true);
  expect(tries()).toBe(2);

  const streams = liveStreams();
  answers[STREAM] = streams.answer;
  // The clock stands still here, so the new stream comes from ending the wait and not from the
  // timer.
  reconnectChat(CHAT);
  await expect.poll(streams.count).toBe(1);
  expect(chat()?.isUnreachable).toBe(false);
});

test("a connection is renewed only once the reply is whole and all is quiet", async () => {
  const { streams } = follow();
  await expect.poll(streams.count).toBe(1);
  const { tell } = streams.newest();
  // Without the end of the history the frames after it would be held back and never reach the
  // store.
  tell("history_end", { cursor: null });
  tell("message_start", { message_id: "m3", created_at: HELLO.created_at });
  tell("soft_reset");
  await expect.poll(() => chat()?.pendingMessages).toHaveLength(1);
  // Several looks of the watchdog pass in this time. All is quiet and a renewal is due, but the
  // unfinished reply m3 holds it off.
  vi.advanceTimersByTime(20_000);
  expect(streams.count()).toBe(1);
  tell("message_commit", { ...HELLO, id: "m3", role: "assistant" });
  await expect.poll(() => chat()?.pendingMessages).toHaveLength(0);
  // The commit counts as an event, so five quiet seconds must pass again. The rest of the time
  // lets the retry with delay 0 run.
  vi.advanceTimersByTime(10_000);
  await expect.poll(streams.count).toBe(2);
  // A renewal that the service asked for isn't shown as a lost connection.
  expect(chat()?.isReconnecting).toBeFalsy();
});

test("several views share a connection, and a deleted chat is let go", async () => {
  const { streams } = follow();
  const leave = followChat(CHAT);
  await expect.poll(streams.count).toBe(1);
  leave();
  // The second call must not count: two users less would close the stream that the first follower
  // still needs, and the history below would not arrive.
  leave();
  streams.newest().tell("history_end", { cursor: null });
  streams.newest().tell("chat_deleted");
  await expect.poll(() => chat()?.historyCursor).toBeNull();
  // Twice the longest wait between tries, so a retry that was still planned would show up as a
  // second stream.
  vi.advanceTimersByTime(MINUTE_MS);
  expect(streams.count()).toBe(1);
});

test("a chat in which the assistant works stays live until its turn is over, though nobody looks", async () => {
  const streams = liveStreams();
  fakeService({ [STREAM]: streams.answer });
  await render(createElement(FollowBusyChats));
  expect(streams.count()).toBe(0);
  setLoading(true);
  await expect.poll(streams.count).toBe(1);
  const { tell } = streams.newest();
  tell("history_end", { cursor: null });
  tell("chat_status", { status: "idle" });
  await expect.poll(() => chat()?.isLoading).toBe(false);
  tell("title_generated", { chat_id: CHAT.chatId, title: "Plan" });
  await expect.poll(() => chat()?.title).toBe("Plan");
  // The linger time began when the chat stopped loading. Once it is over the chat is let go, so
  // the title told next reaches nobody.
  vi.advanceTimersByTime(3_000);
  tell("title_generated", { chat_id: CHAT.chatId, title: "Too late" });
  setLoading(true);
  await expect.poll(streams.count).toBe(2);
  // The second stream is open by now, and the late title still hasn't replaced the first.
  expect(chat()?.title).toBe("Plan");
});

test("a failed run, a new title and proposed changes reach whoever shows them", async () => {
  const heard: AppEvents["canvas-action-item-upserted"][] = [];
  ends.push(appEvents.on("canvas-action-item-upserted", (event) => heard.push(event)));
  const { streams } = follow();
  await expect.poll(streams.count).toBe(1);
  const { tell } = streams.newest();
  const proposal = (id: string, data: string | null) => ({
    id,
    created_at: HELLO.created_at,
    data: { type: "action_item_upsert", action_item_id: `item_${id}`, data },
  });
  // Comes with the history and is therefore not announced, unlike the live proposal for item_2.
  tell("history_event", proposal("1", '{"id":"item_1"}'));
  tell("history_end", { cursor: null });
  tell("event_appended", proposal("2", '{"id":"item_2"}'));
  // Live as well, but without data, so it adds nothing to what is heard.
  tell("event_appended", proposal("1", null));
  tell("title_generated", { title: "Plan" });
  tell("error", { message: "Too slow", code: null });
  await expect.poll(() => chat()?.failedMessage?.errorMessage).toBe("Too slow");
  expect(heard.map(({ id }) => id)).toEqual(["chat_1:item_2"]);
  // This title event names no chat, and its title still reaches the canvas. The pattern allows a
  // single fenced block, which must contain item_2.
  expect(getCanvasState(CHAT.canvasId)).toMatchObject({
    title: "Plan",
    actionItemsContent: expect.stringMatching(/^````json:issue\n[^`]*item_2[^`]*````$/),
  });
});
