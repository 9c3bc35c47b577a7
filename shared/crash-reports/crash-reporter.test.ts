/*
 * Drives the crash reporter through its public calls. Without an address the events are read back
 * from `recorded`; the last test starts a local HTTP server and reads the request that arrives
 * there.
 */
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import { expect, test } from "vitest";
import { dropFullDisks, dropNetworkFailures } from "./crash-event";
import { createCrashReporter } from "./crash-reporter";

const settings = {
  dsn: undefined,
  release: "Korvel@1.0.0",
  environment: "test",
  filters: [dropNetworkFailures, dropFullDisks],
};

test("a failure is reported with its causes, its user and what happened before", () => {
  const reporter = createCrashReporter(settings);
  reporter.setUser({ id: "user_1" });
  reporter.addBreadcrumb({ category: "logger", message: "Opening canvas", level: "info" });
  // An object that contains itself would make `JSON.stringify` throw, so the extra data has to be
  // made plain first.
  const looped: { self?: unknown } = {};
  looped.self = looped;
  reporter.captureException(new TypeError("outer", { cause: new Error("inner") }), { looped });
  expect(reporter.recorded).toMatchObject([
    {
      level: "error",
      user: { id: "user_1" },
      breadcrumbs: { values: [{ message: "Opening canvas" }] },
      extra: { looped: { self: "[Circular]" } },
      exception: {
        values: [
          { type: "Error", value: "inner" },
          { type: "TypeError", value: "outer" },
        ],
      },
    },
  ]);
  // Index 1 is the outer error, as causes come first. Frames run from the oldest call to the
  // newest, so the last one is where the error was made.
  const frames = reporter.recorded[0]?.exception?.values[1]?.stacktrace?.frames;
  expect(frames?.at(-1)?.filename).toContain("crash-reporter.test.ts");
});

test("a lost network or a full disk is nobody's fault and isn't reported", () => {
  const reporter = createCrashReporter(settings);
  reporter.captureException(new TypeError("fetch failed"));
  // The full disk shows only in the cause, so the filter must look beyond the outer message.
  reporter.captureException(new Error("saving failed", { cause: new Error("ENOSPC: no space left") }));
  reporter.captureMessage("read ECONNRESET", "error");
  expect(reporter.recorded).toEqual([]);
});

test("reports go to the address that carries the key", async () => {
  // Port 0 lets the system pick a free one, which the address then tells.
  const server = createServer().listen(0, "127.0.0.1");
  await once(server, "listening");
  const dsn = `http://abc123@127.0.0.1:${(server.address() as AddressInfo).port}/7`;
  createCrashReporter({ ...settings, dsn }).captureMessage("Nothing works", "error");
  // Sending doesn't block, so the request can't arrive before this listener is set in the same
  // turn.
  const [request, response] = await once(server, "request");
  // The body is three lines of JSON: head, kind and event.
  const [head, kind, event] = (await text(request)).split("\n").map((line) => JSON.parse(line));
  response.end();
  server.close();
  // The path "/7" splits into an empty folder and the project "7".
  expect(request.url).toBe("/api/7/envelope/");
  expect([head.dsn, kind.type, event.message]).toEqual([dsn, "event", "Nothing works"]);
});
