/*
 * Feeds the monitor browser events, probe answers and reported requests, and compares the list of
 * what a subscriber heard. Time and fetch are both faked, so probes run only as the clock is
 * moved. Each test has to create its monitor through the watch helper, because the cleanup
 * destroys it and with it the window listeners.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { MINUTE_MS } from "@/shared/durations";
import { type ConnectivityConfig, ConnectivityMonitor } from "./connectivity-monitor";

let monitor: ConnectivityMonitor;
const fetching = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.useFakeTimers();
  fetching.mockReset().mockResolvedValue(new Response());
  vi.spyOn(globalThis, "fetch").mockImplementation(fetching);
});

afterEach(() => {
  monitor.destroy();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** What subscribers hear, in order. */
function watch(config?: ConnectivityConfig): string[] {
  const heard: string[] = [];
  monitor = new ConnectivityMonitor(config);
  monitor.subscribe(({ isOnline, detectionMethod }) =>
    heard.push(`${isOnline ? "online" : "offline"} by ${detectionMethod}`),
  );
  return heard;
}

test("three probes in a row without an answer mean offline, two don't", async () => {
  const heard = watch({ probeUrl: "/health", probeInterval: 1000 });
  await vi.advanceTimersByTimeAsync(0);
  // The probes at 1000 and 2000 ms fail, the second by a status that isn't ok. The one at 3000 ms
  // succeeds and sets the count back from two to zero, so the next three failures are needed in
  // full.
  fetching.mockRejectedValueOnce(new TypeError()).mockResolvedValueOnce(new Response(null, { status: 503 }));
  await vi.advanceTimersByTimeAsync(3000);
  expect(heard).toEqual(["online by navigator"]);

  fetching.mockRejectedValue(new TypeError());
  await vi.advanceTimersByTimeAsync(3000);
  fetching.mockResolvedValue(new Response());
  await vi.advanceTimersByTimeAsync(1000);
  expect(heard).toEqual(["online by navigator", "offline by probe", "online by probe"]);
});

test("a probe that was under way when the network went doesn't bring it back", async () => {
  let answer = (_: Response) => {};
  fetching.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const heard = watch({ probeUrl: "/health" });
  window.dispatchEvent(new Event("offline"));
  answer(new Response());
  // Long enough for two probes at the default 30 seconds, yet the count stays at one: going
  // offline ended the timer.
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(fetching).toHaveBeenCalledTimes(1);
  window.dispatchEvent(new Event("online"));
  expect(fetching).toHaveBeenCalledTimes(2);
  expect(heard).toEqual(["online by navigator", "offline by navigator", "online by navigator"]);
});

test("only requests that found no network count, and one that did ends the count", async () => {
  const heard = watch();
  // The two TypeErrors count. The 500 is an answer and the plain Error says nothing about the
  // network, so the count stands at two, and the abort below makes it three.
  const failures = [
    new TypeError(),
    new Response(null, { status: 500 }),
    new Error("refused"),
    new TypeError(),
  ];
  for (const failure of failures) monitor.reportRequestFailure(failure);
  expect(monitor.isOnline).toBe(true);
  monitor.reportRequestFailure(new DOMException("", "AbortError"));
  monitor.reportRequestSuccess();
  expect(heard).toEqual(["online by navigator", "offline by probe", "online by request-failure"]);
  await monitor.checkConnectivity();
  expect(fetching).not.toHaveBeenCalled();
});
