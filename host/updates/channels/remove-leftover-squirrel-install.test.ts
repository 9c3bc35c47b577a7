/*
 * Tests the removal on real files in a temporary folder, with in-memory programs that record what
 * was started. `remove` lays out an install from file names, runs the removal and returns the
 * started programs along with a check whether the folder still exists.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { MemoryPrograms } from "@/host/platform/memory/memory-machine";
import { removeLeftoverSquirrelInstall } from "./remove-leftover-squirrel-install";

let localData: string;
beforeEach(() => {
  localData = mkdtempSync(join(tmpdir(), "korvel-leftover-"));
});
afterEach(() => rmSync(localData, { recursive: true }));

function remove(...files: string[]) {
  const root = join(localData, "Korvel");
  // Throws if the folder exists already, so a test may call `remove` again only after the first
  // folder has gone.
  mkdirSync(root);
  for (const file of files) writeFileSync(join(root, file), "");
  const programs = new MemoryPrograms();
  removeLeftoverSquirrelInstall(localData, programs, recordingLog());
  return { started: programs.started, isThere: () => existsSync(root) };
}

it("runs the old uninstaller, and deletes what it leaves once that went well", async () => {
  const { started, isThere } = remove("Update.exe");
  expect(started.map((program) => program.arguments)).toEqual([["--uninstall", "-s"]]);
  // The exit listener stays in place, so one program can report a failure first and a success
  // afterwards.
  started[0]?.emit("exit", { code: 1, signal: null });
  expect(isThere()).toBe(true);
  started[0]?.emit("exit", { code: 0, signal: null });
  // The deletion runs on after the listener has returned, so the test has to poll for its result.
  await vi.waitFor(() => expect(isThere()).toBe(false));
});

it("deletes what is uninstalled already, and nothing that no installer made", async () => {
  const uninstalled = remove("Update.exe", ".dead");
  await vi.waitFor(() => expect(uninstalled.isThere()).toBe(false));
  // Without an `Update.exe` the removal returns before it starts or deletes anything.
  const other = remove("notes.txt");
  expect([uninstalled.started, other.started, other.isThere()]).toEqual([[], [], true]);
});
