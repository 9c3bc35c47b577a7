/*
 * Checks how recording permissions are found out on macOS, where a bundled checker program prints
 * them, and on Windows, where no program is needed. The programs, sound and clock come from the
 * memory platform, so a test plays the checker's part with `print` and moves time by hand. A call
 * is therefore started first, then given its output or time, and only then awaited.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, describe, expect, it, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { settled } from "@/host/platform/memory/memory-clock";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { RecordingPermissionChecker } from "./recording-permissions";

const folder = mkdtempSync(join(tmpdir(), "korvel-permissions-"));
// The folder is shared by all tests here, so it goes only after the last one.
afterAll(() => rmSync(folder, { recursive: true }));

const UNKNOWN = { audioCapture: "unknown", microphone: "unknown" };

function setUp({ system = "macos" as "macos" | "windows" | "linux", isRecording = false } = {}) {
  const platform = createMemoryPlatform({ system });
  const program = join(folder, "checker");
  // The file is empty because only its path matters; the output comes from `print`.
  writeFileSync(program, "");
  platform.programs.bundled.set("tcc-audio-capture-permission", program);
  const checker = new RecordingPermissionChecker(platform, recordingLog(), () => isRecording);
  /** The checker program that runs now prints this and ends. */
  const print = (output: string, code = 0) => {
    // Takes the newest program, so a test that makes two checks can answer each in turn.
    const running = platform.programs.started.at(-1);
    running?.emit("output", output);
    running?.emit("exit", { code, signal: null });
  };
  return { platform, checker, print };
}

describe("on macOS", () => {
  // The rows cover a full answer, one with an unrelated entry and a missing one, and a value that
  // isn't known. Whatever is missing or not understood becomes "unknown".
  it.each([
    ["audioCapture:granted,microphone:granted\n", { audioCapture: "granted", microphone: "granted" }],
    ["microphone:denied,camera:granted", { audioCapture: "unknown", microphone: "denied" }],
    ["audioCapture:maybe", UNKNOWN],
  ])("the checker's %j is read as %o", async (output, permissions) => {
    const { checker, print } = setUp();
    const answer = checker.getRecordingPermissions();
    // Printed without waiting first, so the checker has to start the program within the call
    // itself. With none started, `print` would do nothing.
    print(output);
    expect(await answer).toEqual(permissions);
  });

  it("a checker that is missing, fails or hangs leaves both unknown", async () => {
    const failing = setUp();
    const answer = failing.checker.getRecordingPermissions();
    // The output claims both permissions, but exit code 1 makes it worthless.
    failing.print("audioCapture:granted,microphone:granted", 1);
    expect(await answer).toEqual(UNKNOWN);

    const hanging = setUp();
    const late = hanging.checker.getRecordingPermissions();
    // The program never prints, so after 5 seconds the checker gives up and also has to stop it.
    await hanging.platform.clock.advance(5000);
    expect(await late).toEqual(UNKNOWN);
    expect(hanging.platform.programs.started[0]?.isStopped).toBe(true);

    const missing = setUp();
    missing.platform.programs.bundled.clear();
    expect(await missing.checker.getRecordingPermissions()).toEqual(UNKNOWN);
  });

  it("a short capture has the system decide first", async () => {
    const { platform, checker, print } = setUp();
    const tested = checker.testRecordingPermissions();
    await settled();
    // The capture comes first: no program may start until its second has passed, since the
    // system's decision would come too late for the answer.
    expect(platform.programs.started).toEqual([]);
    await platform.clock.advance(1000);
    print("audioCapture:denied,microphone:granted");
    expect(await tested).toEqual({ audioCapture: "denied", microphone: "granted" });
    const requested = checker.requestAudioCapturePermission();
    await platform.clock.advance(1000);
    print("audioCapture:granted,microphone:denied");
    // Only the audio capture counts for this request, so the denied microphone doesn't turn the
    // result into false.
    expect(await requested).toBe(true);
    expect(platform.sound.tests).toEqual([true, false]);
  });

  it("no probe ends the capture of a recording that runs", async () => {
    const { platform, checker, print } = setUp({ isRecording: true });
    // Sets `hear`, which a test capture would clear when it ends.
    await platform.sound.captureAudio(() => {});
    const tested = checker.testRecordingPermissions();
    await settled();
    // The clock isn't advanced here: while a recording runs, the program starts without the
    // one-second capture before it.
    print("audioCapture:granted,microphone:granted");
    await tested;
    expect(platform.sound.hear).toBeDefined();
  });
});

test("on Windows only the microphone needs a permission, and nothing is asked for", async () => {
  const { platform, checker } = setUp({ system: "windows" });
  // The platform's "not-asked" has to come out as "not-determined", the word that pages get.
  platform.permissions.access.microphone = "not-asked";
  const expected = { audioCapture: "granted", microphone: "not-determined" };
  expect(await checker.getRecordingPermissions()).toEqual(expected);
  expect(await checker.testRecordingPermissions()).toEqual(expected);
  expect(await checker.requestAudioCapturePermission()).toBe(true);
  // True even though the microphone is still undecided, so the request doesn't hold up a recording
  // on Windows.
  expect(await checker.requestMicrophonePermission()).toBe(true);
});
