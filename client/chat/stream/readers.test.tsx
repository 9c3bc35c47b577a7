import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { liveStreams } from "@/client/testing/live-stream";
import { type ChatReading, readChat } from "./chat-reader";
import { ShellCommandRow } from "./shell-command-row";

const STREAM = "GET /chats/chat_1/stream";
const SHELL = "GET /chats/chat_1/shell/call_1/stream";
const message = (id: string, second: number) => ({
  id,
  role: "user",
  created_at: new Date(Date.UTC(2025, 2, 20, 12, 0, second)).toISOString(),
  content: [],
});

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
});

afterEach(() => {
  vi.useRealTimers();
});

function read() {
  const streams = liveStreams();
  const service = fakeService({ [STREAM]: streams.answer });
  const heard: ChatReading[] = [];
  const reader = readChat("chat_1", (reading) => heard.push(reading));
  const last = () => heard.at(-1);
  const ids = () => last()?.state.messages.map(({ id }) => id);
  return { streams, service, reader, last, ids };
}

test("a chat that is only looked at is read page by page", async () => {
  const { streams, reader, last, ids } = read();
  reader.loadOlder();
  await expect.poll(streams.count).toBe(1);
  streams.newest().tell("history_message", message("m2", 2));
  streams.newest().tell("history_end", { cursor: "m2" });
  await expect.poll(ids).toEqual(["m2"]);

  reader.loadOlder();
  reader.loadOlder();
  await expect.poll(streams.count).toBe(2);
  streams.newest().end();
  await expect.poll(() => last()?.olderError?.message).toContain("closed before earlier activity");
  expect(ids()).toEqual(["m2"]);

  reader.loadOlder();
  await expect.poll(streams.count).toBe(3);
  streams.newest().tell("history_message", message("m1", 1));
  streams.newest().tell("history_end", { cursor: null });
  await expect.poll(ids).toEqual(["m1", "m2"]);
  expect(last()).toMatchObject({ isLoadingOlder: false, olderError: null, isConnecting: false });
  reader.stop();
});

test("it gives up when the chat is gone or refused, and after five tries", async () => {
  const gone = read();
  await expect.poll(gone.streams.count).toBe(1);
  gone.streams.newest().tell("chat_deleted");
  await expect.poll(() => gone.last()?.error?.message).toBe("This Chat is unavailable.");
  expect(vi.getTimerCount()).toBe(0);

  const closing = read();
  for (const seconds of [1, 2, 4, 8, 16]) {
    await expect.poll(closing.streams.count).toBe(Math.log2(seconds) + 1);
    closing.streams.newest().end();
    await expect.poll(vi.getTimerCount).toBe(1);
    vi.advanceTimersByTime(seconds * 1_000);
  }
  await expect.poll(closing.streams.count).toBe(6);
  closing.streams.newest().end();
  await expect.poll(() => closing.last()?.error?.message).toBe("The Chat connection closed.");

  const refused = read();
  refused.service.answers[STREAM] = () => refuse(403);
  await expect.poll(() => refused.last()?.error?.message).toContain("SSE open error");
});

test("a running command shows what it prints once it is opened, and its whole output at the end", async () => {
  const streams = liveStreams();
  const { asked } = fakeService({ [SHELL]: streams.answer });
  const row = {
    block: { input: { tool_caption: "Counting files" } },
    chatId: "chat_1",
    executionId: "call_1",
    icon: "IconConsoleSimple",
  } as const;
  const view = await render(<ShellCommandRow {...row} done={false} />);
  expect(asked()).toEqual([]);
  await page.getByRole("button", { name: "Counting files" }).click();
  await expect.poll(streams.count).toBe(1);
  const { tell, send } = streams.newest();
  tell("", { command: "ls" });
  tell("", { chunk: "a\n" });
  tell("", { chunk: "b\n", stream: "stdout" });
  tell("", { chunk: "oh", stream: "stderr" });
  await expect.element(page.getByLabelText("Command output")).toHaveTextContent("$ ls a b oh");
  send("data: [DONE]\n\n");
  const segments = [{ text: "a\nb\nc", stream: "stdout" }] as const;
  await view.rerender(<ShellCommandRow {...row} done command="ls" segments={segments} />);
  await expect.element(page.getByLabelText("Command output")).toHaveTextContent("$ ls a b c");
});
