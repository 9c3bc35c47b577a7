/*
 * Runs the stream against a real HTTP server on the local machine, while a memory clock decides
 * when retries are due. A test lets the server answer, waits until the log or the list of
 * connections shows the effect, and then advances the clock by the delay that was logged. Network
 * steps take real time, which is why they need `vi.waitFor`.
 */
import { createServer, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { MemoryClock } from "@/host/platform/memory/memory-clock";
import { MINUTE_MS } from "@/shared/durations";
import { createApiClient } from "@/shared/service-client/create-api-client";
import { UserEventStream } from "./user-event-stream";

/** Whom the service told what: each connection with the id that it resumes behind. */
const connections: { after: string | null; response: ServerResponse }[] = [];
let status = 200;
const service = createServer((request, response) => {
  const { searchParams } = new URL(request.url ?? "", "http://service");
  connections.push({ after: searchParams.get("after"), response });
  response.writeHead(status);
  // A line that begins with a colon is a comment in an event stream: it starts the body without an
  // event, and the response stays open for the test to write to.
  if (status === 200) response.write(": open\n\n");
  else response.end("{}");
});

beforeEach(async () => {
  connections.length = 0;
  status = 200;
  await new Promise<void>((done) => service.listen(0, "127.0.0.1", done));
});
afterEach(async () => {
  // `close` waits for open connections, and the event streams among them would not end by
  // themselves.
  service.closeAllConnections();
  await new Promise((done) => service.close(done));
});

/**
 * With `random` at 1 each delay equals its ceiling, which makes the expected numbers exact.
 */
function start(random = 1) {
  const { fetchClient } = createApiClient({
    baseUrl: `http://127.0.0.1:${(service.address() as AddressInfo).port}`,
    getAccessToken: async () => null,
    getAppInfoHeader: async () => ({}),
    onSignOut() {},
    on418Response() {},
  });
  const clock = new MemoryClock();
  const log = recordingLog();
  const onEvent = vi.fn();
  const stream = new UserEventStream({
    client: { ...fetchClient, headersWithCapabilities: () => ({}) },
    log,
    clock,
    onOpen() {},
    onEvent,
    random: () => random,
  });
  const delays = () =>
    log.lines
      .filter(({ message }) => message === "User event stream reconnecting")
      .map(({ fields }) => (fields as { delayMs: number }).delayMs);
  return { stream, clock, log, onEvent, delays };
}

const connected = (count: number) => vi.waitFor(() => expect(connections).toHaveLength(count));

test("events arrive once, and a new connection goes on behind the last", async () => {
  const { stream, clock, log, onEvent, delays } = start();
  stream.setEnabled(true);
  await connected(1);
  connections[0]?.response.write(
    "id: 1\nevent: inbox_changed\ndata: {}\n\nid: 2\nevent: broken\ndata: {\n\n",
  );
  // Id 3 has no event name, so it only moves the place to resume from. The reset then aborts this
  // connection, and id 4 behind it is ignored: the next request asks for what follows 3.
  connections[0]?.response.write(
    "id: 3\ndata: {}\n\nevent: soft_reset\ndata: {}\n\nid: 4\nevent: late\ndata: {}\n\n",
  );
  await connected(2);
  expect(connections[1]?.after).toBe("3");
  expect(onEvent.mock.calls).toEqual([[{ event: "inbox_changed", data: {} }]]);
  expect(log.lines).toContainEqual(expect.objectContaining({ message: "Failed to handle a user event" }));

  connections[1]?.response.end();
  await vi.waitFor(() => expect(delays()).toHaveLength(1));
  await clock.advance(delays()[0] ?? 0);
  await connected(3);
  // Switching off forgets the last id, so the fourth connection starts without one.
  stream.setEnabled(false);
  stream.setEnabled(true);
  await connected(4);
  expect(connections.map(({ after }) => after)).toEqual([null, "3", "3", null]);
  stream.disconnect();
});

test("a service that begins anew again and again, or never ends a line, is asked after a pause", async () => {
  const { stream, clock, delays, onEvent } = start();
  stream.setEnabled(true);
  await connected(1);
  connections[0]?.response.write("event: soft_reset\ndata: {}\n\n");
  await connected(2);
  // The memory clock hasn't moved since the first reset, so this one comes 0 ms later, under the
  // limit of 5000, and has to wait.
  connections[1]?.response.write("event: soft_reset\ndata: {}\n\n");
  await vi.waitFor(() => expect(delays()).toEqual([5000]));
  await clock.advance(5000);
  await connected(3);
  // Without a line end the parser has to buffer it all, and three times 2 ** 20 characters exceed
  // its limit of 2 ** 20.
  for (let megabytes = 0; megabytes < 3; megabytes++) connections[2]?.response.write("x".repeat(2 ** 20));
  await vi.waitFor(() => expect(delays()).toHaveLength(2));
  expect(onEvent).not.toHaveBeenCalled();
  stream.disconnect();
});

test("a service that is away is asked ever less often, and at once after sleep", async () => {
  const { stream, clock, delays } = start();
  status = 503;
  stream.setEnabled(true);
  for (const count of [1, 2, 3]) {
    await vi.waitFor(() => expect(delays()).toHaveLength(count));
    await clock.advance(delays().at(-1) ?? 0);
  }
  expect(delays()).toEqual([1000, 2000, 4000]);
  stream.suspend();
  await clock.advance(MINUTE_MS);
  const before = connections.length;
  // Resets the count of failures: the next delay is 1000 again, not 8000.
  stream.resume();
  await connected(before + 1);
  await vi.waitFor(() => expect(delays().at(-1)).toBe(1000));
  stream.disconnect();
});

test("after a refusal only the next load of the features tries again", async () => {
  const { stream, clock, log } = start();
  status = 401;
  stream.resume();
  stream.setEnabled(true);
  await vi.waitFor(() => expect(log.lines.at(-1)).toMatchObject({ message: "User event stream refused" }));
  await clock.advance(600_000);
  expect(connections).toHaveLength(1);
  status = 200;
  // The first call connects and clears the refusal, so the second finds nothing to do and opens no
  // third connection.
  stream.setEnabled(true);
  stream.setEnabled(true);
  await connected(2);
  stream.disconnect();
});
