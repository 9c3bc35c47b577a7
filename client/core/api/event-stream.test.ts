/*
 * Tests how an event stream is opened, read and ended, against a faked service whose answer each
 * test chooses. `listen` opens the stream of one chat and writes every callback into a single
 * list, so that a test checks both what was heard and in which order. Because `openEventStream`
 * returns before the service has answered, the expectations poll that list. The crash reporter,
 * the event bus and the env overrides outlive a single test, so tests compare counts with an
 * earlier one, end their subscriptions or rely on the cleanup after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { fakeService, refuse, unreachable } from "@/client/testing/fake-service";
import { liveStream } from "@/client/testing/live-stream";
import { clearEnvOverrides, setEnvOverride } from "@/shared/env/page-env";
import { appEvents } from "./app-events";
import { openEventStream, SSEConnectionError, SSEStreamingError } from "./event-stream";

const STREAM = "GET /chats/chat_1/stream";

afterEach(() => {
  clearEnvOverrides();
  vi.useRealTimers();
});

/** Opens the stream of a chat and writes down what is heard. */
async function listen(queryParams?: Record<string, number>) {
  const heard: unknown[] = [];
  const controller = await openEventStream({
    endpoint: "chatUnifiedStream",
    params: { pathParams: { chat_id: "chat_1" }, queryParams },
    onOpen: () => heard.push("open"),
    onMessage: ({ id, event, data }) => heard.push(`${id} ${event} ${data}`),
    onClose: () => heard.push("close"),
    onError: (error) => heard.push(error),
  });
  return { heard, controller };
}

test("events arrive whole and in order, until the service ends the stream", async () => {
  const stream = liveStream();
  const service = fakeService({ [STREAM]: stream.answer });
  const { heard } = await listen({ limit: 20 });
  // The first chunk breaks off inside the JSON. Nothing may be heard of message 1 until the blank
  // line in the second chunk completes it.
  stream.send('id: 1\nevent: message_start\ndata: {"a"');
  stream.send(":1}\n\nid: 2\nevent: turn_end\ndata: [DONE]\n\n");
  stream.end();
  // `[DONE]` arrives as a message like any other; "close" comes from the end of the body.
  await expect.poll(() => heard).toEqual(["open", '1 message_start {"a":1}', "2 turn_end [DONE]", "close"]);
  expect(new URL(service.requests[0]?.url ?? "").search).toBe("?limit=20");
  expect(service.requests[0]?.headers.get("Korvel-Client-Info")).toContain('platform="web"');
});

test("a refusal is final; it is reported unless the chat is gone", async () => {
  const reportsBefore = crashReporter.recorded.length;
  const service = fakeService({ [STREAM]: () => refuse(404, "No such chat") });
  const gone = await listen();
  await expect.poll(() => gone.heard).toEqual([expect.any(SSEConnectionError)]);
  expect(String(gone.heard[0])).toContain('SSE open error: {"detail":"No such chat"');
  expect(crashReporter.recorded.length).toBe(reportsBefore);

  // 500 is neither 404, which goes unreported, nor 429, which counts as passing, so exactly one
  // report is added.
  service.answers[STREAM] = () => refuse(500);
  const failed = await listen();
  await expect.poll(() => failed.heard).toEqual([expect.any(SSEConnectionError)]);
  expect(crashReporter.recorded.length).toBe(reportsBefore + 1);
});

test("a version that is too old is told to the window before the caller hears of it", async () => {
  const order: string[] = [];
  // Both handlers write into one list, which shows that the bus is told first: the event is
  // emitted before the refusal is thrown and reaches `onError`.
  const end = appEvents.on("force-upgrade", () => order.push("force-upgrade"));
  fakeService({ [STREAM]: () => refuse(418) });
  await openEventStream({
    endpoint: "chatUnifiedStream",
    params: { pathParams: { chat_id: "chat_1" } },
    onMessage: () => {},
    onError: () => order.push("error"),
  });
  await expect.poll(() => order).toEqual(["force-upgrade", "error"]);
  end();
});

test("a lost connection may be opened again and is nobody's fault", async () => {
  const reportsBefore = crashReporter.recorded.length;
  const stream = liveStream();
  const service = fakeService({ [STREAM]: stream.answer });
  const broken = await listen();
  stream.breakOff();
  await expect.poll(() => broken.heard).toEqual(["open", expect.any(SSEStreamingError)]);
  service.answers[STREAM] = unreachable;
  const away = await listen();
  await expect.poll(() => away.heard).toEqual([expect.any(SSEStreamingError)]);
  // Also a refusal by status, but one that passes: it must give the streaming error, after which
  // callers may try again.
  service.answers[STREAM] = () => refuse(429);
  const tooMany = await listen();
  await expect.poll(() => tooMany.heard).toEqual([expect.any(SSEStreamingError)]);
  expect(crashReporter.recorded.length).toBe(reportsBefore);
});

test("a stream that its caller aborts ends without a word", async () => {
  const stream = liveStream();
  fakeService({ [STREAM]: stream.answer });
  const { heard, controller } = await listen();
  // Without an id or event both become empty strings, so the message is written down as two spaces
  // and "1".
  stream.send("data: 1\n\n");
  await expect.poll(() => heard).toHaveLength(2);
  controller.abort();
  stream.end();
  const next = await listen();
  next.controller.abort();
  expect(heard).toEqual(["open", "  1"]);
});

test("simulated outages lose the message, refuse new streams and end", async () => {
  // Only the date is faked, since `expect.poll` needs running timers.
  vi.useFakeTimers({ toFake: ["Date"], now: 1_000_000 });
  setEnvOverride("SSE_DROP_PROBABILITY", "1");
  setEnvOverride("SSE_OUTAGE_DURATION_MS", "2000");
  // Builds a new response for each request, as a body can be read only once.
  const answer = () => new Response("data: lost\n\n");
  const service = fakeService({ [STREAM]: answer });
  const first = await listen();
  await expect.poll(() => first.heard).toEqual(["open", expect.any(SSEStreamingError)]);
  const during = await listen();
  await expect.poll(() => during.heard).toEqual([expect.any(SSEStreamingError)]);
  // The second stream was refused within the window: the service saw only the first request.
  expect(service.requests).toHaveLength(1);
  // Exactly 2,000 ms after the start at 1,000,000, when the outage is over. The drop probability
  // must go too, or the next message would be lost again.
  vi.setSystemTime(1_002_000);
  setEnvOverride("SSE_DROP_PROBABILITY", null);
  const after = await listen();
  await expect.poll(() => after.heard).toEqual(["open", "  lost", "close"]);
});
