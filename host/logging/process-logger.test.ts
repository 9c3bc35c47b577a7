/*
 * Builds a process logger over an in-memory platform and follows a few lines to the day's file and
 * to the recorded crash reports. The log is closed before the file is read, as lines may still be
 * on their way until then.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test, vi } from "vitest";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { getEnvOverrides } from "@/shared/env/host-env";
import { createProcessLogger } from "./process-logger";

const userData = mkdtempSync(join(tmpdir(), "korvel-log-"));
afterAll(() => rmSync(userData, { recursive: true }));

// The log of a run under test writes no file; here the file is what is tested.
getEnvOverrides().ENV_NAME = "production";

test("every line is in the day's file, and failures are reported unless the network failed", async () => {
  const { log, crashReports, close } = createProcessLogger("main", createMemoryPlatform({ userData }));
  log.info("App starting", { version: "1.0.0" });
  log.error("Saving failed", new Error("broken"), { canvasId: "memo_1" });
  // Counts as a lost network, so it is expected in the file but not among the reports.
  log.error("Loading failed", { error: new TypeError("fetch failed") });
  log.error(new Error("unexpected"));
  await close();
  // A late line must not reach the ended logger, whose stream error would surface as an uncaught
  // exception. The turn of the event loop below gives such an error time to show.
  const uncaught = vi.fn();
  process.once("uncaughtException", uncaught);
  log.info("App quit");
  await new Promise(setImmediate);
  process.off("uncaughtException", uncaught);
  expect(uncaught).not.toHaveBeenCalled();

  const name = readdirSync(userData).find((file) => /^application-\d{4}-\d\d-\d\d\.log$/.test(file));
  const lines = readFileSync(join(userData, String(name)), "utf8")
    .trim()
    .split("\n");
  expect(lines[0]).toMatch(/^{"level":"info","message":"App starting"/);
  // The lengths must match as well, so four entries also show that "App quit" was not written.
  expect(lines.map((line) => JSON.parse(line))).toMatchObject([
    { processName: "main", version: "1.0.0", timestamp: expect.any(String) },
    { level: "error", message: "Saving failed", error: { message: "broken" }, canvasId: "memo_1" },
    { message: "Loading failed", error: { name: "TypeError" } },
    { message: "unexpected", error: { stack: expect.stringContaining("process-logger.test") } },
  ]);
  // An error is reported before it is logged, so the first report's breadcrumbs hold the line
  // before it and not the error itself.
  expect(crashReports.recorded).toMatchObject([
    {
      message: "Saving failed",
      extra: { 0: { message: "broken" }, 1: { canvasId: "memo_1" } },
      breadcrumbs: { values: [{ message: "App starting", data: { version: "1.0.0" } }] },
    },
    { exception: { values: [{ type: "Error", value: "unexpected" }] } },
  ]);
});
