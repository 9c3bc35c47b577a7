/*
 * Lets the remote log transport send to a local HTTP server that records each batch and answers as
 * the test has scripted. Delays run on the memory platform's clock and pass when a test advances
 * it, while the requests are real and have to be waited for. The batches and answers are shared,
 * so they are emptied before each test.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { json } from "node:stream/consumers";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { createCrashReporter } from "@/shared/crash-reports/crash-reporter";
import {
  BATCH_SIZE,
  BUFFER_LIMIT,
  parseRetryAfterMs,
  RETRY_MAX_DELAY_MS,
  type RemoteLogEntry,
  RemoteLogTransport,
} from "./remote-log-transport";

const batches: RemoteLogEntry[][] = [];
/**
 * Each request takes the first one left; with none left the answer is 200.
 */
let answers: { status: number; retryAfter?: string }[] = [];
const endpoint = createServer(async (request, response) => {
  batches.push((await json(request)) as RemoteLogEntry[]);
  const { status, retryAfter } = answers.shift() ?? { status: 200 };
  response.writeHead(status, retryAfter ? { "Retry-After": retryAfter } : {}).end();
});

beforeEach(async () => {
  batches.length = 0;
  answers = [];
  await new Promise<void>((done) => endpoint.listen(0, "127.0.0.1", done));
});
afterEach(async () => {
  // Connections kept alive would otherwise hold up the closing of the server.
  endpoint.closeAllConnections();
  await new Promise((done) => endpoint.close(done));
});

/**
 * The default is worked out at each call, which must come after the server listens, as its port
 * changes from test to test.
 */
function start(url = `http://127.0.0.1:${(endpoint.address() as AddressInfo).port}/`) {
  const { application, clock } = createMemoryPlatform();
  const reports = createCrashReporter({ dsn: undefined, release: "", environment: "", filters: [] });
  const transport = new RemoteLogTransport({
    url,
    appVersion: "1.2.3",
    os: "macos",
    clock,
    application,
    reports,
  });
  const log = (count: number, fields = {}) => {
    for (let i = 0; i < count; i++)
      transport.log({ level: "info", message: `line ${i}`, ...fields }, () => {});
  };
  return { application, clock, reports, transport, log };
}

test("lines travel in batches, each with its user, canvas and version", async () => {
  const { transport, log } = start();
  transport.setUserId("user_1");
  // One line short of a batch, so nothing may be sent until the next line fills it. The memo's id
  // is expected twice, also as the canvas, and the number 3 as text.
  log(BATCH_SIZE - 1, { memoId: "memo_1", count: 3 });
  expect(batches).toEqual([]);
  // A user named on the line itself wins over the one set for the transport.
  log(1, { userId: "user_2" });
  await vi.waitFor(() => expect(batches).toHaveLength(1));
  expect(batches[0]?.[0]).toEqual({
    level: "info",
    message: "line 0",
    meta: {
      memoId: "memo_1",
      count: "3",
      user_id: "user_1",
      canvas_id: "memo_1",
      appVersion: "1.2.3",
      os: "macos",
      timestamp: "2026-01-05T09:00:00.000Z",
    },
  });
  expect(batches[0]?.at(-1)?.meta.user_id).toBe("user_2");
});

test("while the endpoint is away the newest lines wait, without a report for a lost network", async () => {
  // Nothing is expected to listen on port 1, so the connection fails and counts as a lost network,
  // even with 200 lines more than the buffer holds.
  const { transport, log, reports } = start("http://127.0.0.1:1/");
  log(BUFFER_LIMIT + 200);
  await transport.flush();
  expect(reports.recorded).toEqual([]);

  const refused = start();
  refused.log(1);
  // An answer with status 500 is no lost network, so this one is reported.
  answers = [{ status: 500 }];
  await refused.transport.flush();
  expect(refused.reports.recorded).toMatchObject([
    {
      message: "Failed to flush logs to GCP backend",
      extra: { batchSize: 1, error: { message: "GCP log flush failed with status 500" } },
    },
  ]);
  // The refused line was kept and is sent again, which makes the second batch.
  await refused.transport.flush();
  expect(batches).toHaveLength(2);
});

test("a busy endpoint is asked again when it says, but never much later", async () => {
  const { clock, transport, log } = start();
  answers = [{ status: 429, retryAfter: "2" }, { status: 429, retryAfter: "999" }, { status: 200 }];
  log(1);
  // Not awaited yet: it can't finish before the clock is advanced for both waits.
  const flushed = transport.flush();
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  // The server takes an answer off the list before the transport has read it, so the wait may not
  // have begun yet. Advancing on each try makes sure that it is met.
  await vi.waitFor(async () => {
    await clock.advance(2000);
    expect(answers).toHaveLength(1);
  });
  // The endpoint asks for 999 seconds, yet the longest allowed delay must be enough.
  await vi.waitFor(async () => {
    await clock.advance(RETRY_MAX_DELAY_MS);
    expect(answers).toHaveLength(0);
  });
  await flushed;
  expect(batches).toHaveLength(3);
});

test("the first quit waits for the last lines; a quit that others cancel lets the log go on", async () => {
  const { application, clock, log } = start();
  // Registered before the counting listener, it cancels each quit until it is removed further
  // down.
  const keepRunning = application.on("will-quit", (event) => event.cancel());
  const willQuit = vi.fn();
  application.on("will-quit", willQuit);
  log(10);
  application.quit();
  // A second quit while the first still waits for the lines must not lead to a second event.
  application.quit();
  expect(willQuit).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(willQuit).toHaveBeenCalledOnce());
  expect(batches.map((batch) => batch.length)).toEqual([10]);

  log(1);
  // The cancelled quit must leave the transport running: a single line, far from a full batch,
  // still goes out as time passes.
  await clock.advance(20_000);
  await vi.waitFor(() => expect(batches).toHaveLength(2));
  keepRunning();
  log(2);
  application.quit();
  await vi.waitFor(() => expect(willQuit).toHaveBeenCalledTimes(2));
  expect(batches.at(-1)).toHaveLength(2);
});

// Seconds become milliseconds, and a date is measured from 09:00:00: two seconds later gives 2000,
// an hour earlier gives 0 and not a negative wait. What can't be used gives undefined.
test.each([
  ["3", 3000],
  ["-1", undefined],
  ["Mon, 05 Jan 2026 09:00:02 GMT", 2000],
  ["Mon, 05 Jan 2026 08:00:00 GMT", 0],
  ["soon", undefined],
  [null, undefined],
])("Retry-After %s asks to wait %s ms", (text, expected) => {
  expect(parseRetryAfterMs(text, Date.UTC(2026, 0, 5, 9))).toBe(expected);
});
