/*
 * Checks how ComputerUseDriverRuntime starts, shares, stops and replaces its driver, with fake
 * workers in place of real processes. Each test hands `start` the workers that successive starts
 * shall get, then looks at what `get` and `stop` settle to and at `active`, which tells whether a
 * driver may still be there. Time passes only when a test advances the clock.
 */
import { expect, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { MemoryClock } from "@/host/platform/memory/memory-clock";
import { FakeWorker, fakeDriver } from "../testing";
import { ComputerUseDriverRuntime } from "./computer-use-driver-runtime";

/**
 * The runtime counts pictures and doesn't look into them.
 */
const PICTURE = { mimeType: "image/png", dataBase64: "" };

/**
 * One entry for each start, in order; undefined makes that start fail.
 */
function start(...workers: readonly (FakeWorker | undefined)[]) {
  const clock = new MemoryClock();
  const runtime = new ComputerUseDriverRuntime({
    loadDriver: fakeDriver(...workers),
    clock,
    log: recordingLog(),
  });
  return { clock, runtime };
}

/**
 * Never aborted, for callers who wait to the end.
 */
const patient = new AbortController().signal;

test("a driver that didn't start is tried again", async () => {
  const { runtime } = start(undefined, new FakeWorker());
  await expect(runtime.get(patient)).rejects.toThrow("The driver didn't start");
  // Nothing may remain of the failed start, or the next `get` would wait for it again.
  expect(runtime.active).toBe(false);
  const driver = await runtime.get(patient);
  expect([driver.isReadOnly("get_desktop_state"), driver.isReadOnly("click")]).toEqual([true, false]);
});

test.each([
  ["another version", { driverVersion: "9.9.9" }],
  ["the host itself", { processId: process.pid }],
  ["somebody else's", { isEmbedded: false }],
])("a driver that is %s is ended before it can act", async (_, identity) => {
  const worker = new FakeWorker();
  // Each case spoils one field of a valid identity, so that field alone must cause the refusal.
  worker.identity = { ...worker.identity, ...identity };
  const { runtime } = start(worker);
  await expect(runtime.get(patient)).rejects.toThrow(
    "The private Cua Driver identity does not match the packaged runtime",
  );
  expect([worker.isReleased, runtime.active]).toEqual([true, false]);
});

test("who stops waiting doesn't take the driver from the others", async () => {
  const { runtime } = start(new FakeWorker());
  const impatient = new AbortController();
  const left = runtime.get(impatient.signal);
  // There is just one worker, so the second caller has to join the start that the first one began.
  const stayed = runtime.get(patient);
  impatient.abort(new Error("Never mind"));
  await expect(left).rejects.toThrow("Never mind");
  await expect(stayed).resolves.toBeDefined();
});

test("a stop reaches a driver that is still starting", async () => {
  const worker = new FakeWorker();
  const { runtime } = start(worker);
  const waiting = runtime.get(patient);
  // The rejection is awaited along with the stop, as it comes while the stop is still running and
  // needs a handler by then.
  const [isStopped] = await Promise.all([runtime.stop(), expect(waiting).rejects.toThrow()]);
  expect([isStopped, runtime.active]).toEqual([true, false]);
});

test("a driver that refuses to close stays known until a later stop is confirmed", async () => {
  const worker = new FakeWorker();
  worker.closes = false;
  const { runtime, clock } = start(worker);
  await runtime.get(patient);
  // Both stops meet the same stubborn worker, and both have to report false.
  const stops = Promise.all([runtime.stop(), runtime.stop()]);
  // Lets the wait for the worker's end run out; without it the stops would stay pending.
  await clock.advance(5000);
  expect([await stops, runtime.active]).toEqual([[false, false], true]);
  worker.closes = true;
  // Still being known is what allows this later stop to reach the worker.
  expect([await runtime.stop(), runtime.active]).toEqual([true, false]);
});

test("a driver that ended by itself is replaced", async () => {
  const first = new FakeWorker();
  const { runtime } = start(first, new FakeWorker());
  const before = await runtime.get(patient);
  first.end();
  // Polled, because the runtime learns of the end through a promise and not within `end()`.
  await expect.poll(() => runtime.active).toBe(false);
  expect(await runtime.get(patient)).not.toBe(before);
});

test("a test picture leaves no driver behind, whether or not there was one", async () => {
  // The first worker answers without a picture, the second with one. The second check gets its own
  // worker because the first left none open.
  const [blind, seeing] = [new FakeWorker(), new FakeWorker()];
  seeing.answer = { ...seeing.answer, images: [PICTURE] };
  const { runtime } = start(blind, seeing);
  expect(await runtime.verifyScreenCapture(patient)).toBe(false);
  expect(await runtime.verifyScreenCapture(patient)).toBe(true);
  expect(runtime.active).toBe(false);
});
