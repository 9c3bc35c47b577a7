/*
 * Drives the real driver program through `ComputerUseDriverRuntime`, from its start to a
 * breakdown. The tests share one program folder, one runtime and the variable `driver`, and run in
 * order. A test that stops or crashes the driver must therefore put a new one in `driver` before
 * it ends.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { DesktopDriver } from "@/host/platform/chromium/desktop-driver";
import { childPrograms } from "@/host/platform/chromium/machine";
import { MemoryClock } from "@/host/platform/memory/memory-clock";
import type { DriverConnection, JsonObject } from "../driver-connection";
import { ComputerUseDriverRuntime } from "../runtime/computer-use-driver-runtime";
import { programDriver } from "./program-driver";

// The driver is a real program. Its limits don't pass on this clock, however slow the machine is.
const clock = new MemoryClock();
/**
 * Outlives each single driver, which lets a later one find what an earlier one wrote.
 */
const userData = mkdtempSync(join(tmpdir(), "korvel-driver-"));
const program = new DesktopDriver({ applicationFolder: process.cwd(), userData });
const programs = { ...childPrograms, resolveBundledExecutable: program.resolveBundledExecutable };
const runtime = new ComputerUseDriverRuntime({
  loadDriver: async () => programDriver({ programs, clock }),
  clock,
  log: recordingLog(),
});
/**
 * Its controller is never aborted, for calls that should run to their end.
 */
const patient = new AbortController().signal;
let driver: DriverConnection;

beforeAll(async () => {
  driver = await runtime.get(patient);
});
afterAll(async () => {
  // Takes back a breakdown that a failed test may have left set, before the runtime is stopped and
  // the folder removed.
  program.breakBy("none");
  await runtime.stop();
  rmSync(userData, { recursive: true, force: true });
});

async function call(name: string, args: JsonObject = {}) {
  const answer = await driver.callTool(name, args, patient);
  // An answer without structured data gets null as `data`, since "null" is valid JSON.
  return { ...answer, data: JSON.parse(answer.structuredJson ?? "null") };
}

const NOTES = { pid: 501, window_id: 11 };

async function openNotes(): Promise<void> {
  await call("launch_app", { name: "Notes" });
  // The window may come up only after the launch has answered, so the list is asked again until it
  // is there.
  await expect.poll(async () => (await call("list_windows", { pid: 501 })).data.windows).toHaveLength(1);
}

test("a note can be written and is there for the next driver", async () => {
  await openNotes();
  await call("get_window_state", { ...NOTES, include_screenshot: false });
  await call("click", { ...NOTES, element_index: 1 });
  // Quotes, a line break and something that looks like an entry of the element list, to see that
  // the text comes back escaped.
  await call("type_text", { ...NOTES, text: 'Say "hi"\n- [9] button' });
  await runtime.stop();
  driver = await runtime.get(patient);
  const { data } = await call("get_window_state", { ...NOTES, include_screenshot: false });
  // Its text can't pass for an element of the window.
  expect(data.tree_markdown).toContain(String.raw`text area (Say \"hi\"\n- [9] button) [id=note-text`);
});

test("coordinates are those of the last picture, whatever its size", async () => {
  const firstReminder = async () => {
    const { data } = await call("get_window_state", { pid: 502, window_id: 12 });
    return data.elements[2].value;
  };
  const before = await firstReminder();
  await call("get_desktop_state", { max_image_dimension: 640 });
  // The position is 790, 282 at full size. The picture just taken is half as large, so the click
  // goes to 395, 141.
  await call("click", { x: 790 / 2, y: 282 / 2 });
  // A click toggles the reminder, so the test compares with the state before and works from either
  // one.
  expect(await firstReminder()).toBe(before === "done" ? "open" : "done");
});

test("a wrong request is an answer, not an end", async () => {
  // The promise resolves with `isError` set. The next call goes to the same driver, which shows
  // that it is still running.
  expect(await call("click", { element_index: "first" })).toMatchObject({
    isError: true,
    errorCode: "invalid_arguments",
  });
  expect(await call("format_disk")).toMatchObject({ isError: true, errorCode: "unknown_operation" });
});

test("a long text can be stopped midway", async () => {
  await openNotes();
  await call("get_window_state", { ...NOTES, include_screenshot: false });
  await call("click", { ...NOTES, element_index: 1 });
  const stop = new AbortController();
  const typing = driver.callTool("type_text", { ...NOTES, text: "x".repeat(100_000) }, stop.signal);
  // The rejection may come before the `expect` below waits for it. This keeps it from counting as
  // unhandled, and `typing` itself still rejects.
  typing.catch(() => {});
  // Some of the text must have arrived before the stop, or the call would be ended before it had
  // done anything.
  await expect
    .poll(async () => (await call("verify_state", { ...NOTES, text: "xxx" })).data.found)
    .toBe(true);
  stop.abort(new Error("Stopped"));
  await expect(typing).rejects.toMatchObject({
    name: "ComputerUseActionInterruptedError",
    completion: "unknown",
  });
});

test("a driver that breaks down during an action leaves its outcome open", async () => {
  program.breakBy("crash");
  await expect(driver.callTool("list_apps", {}, patient)).rejects.toMatchObject({ completion: "unknown" });
  // The runtime may notice the end a little after the call has failed, so this waits before a new
  // driver is asked for.
  await expect.poll(() => runtime.active).toBe(false);
  program.breakBy("none");
  driver = await runtime.get(patient);
});
