/*
 * Runs `DesktopPermissionRequests` with a real `DesktopAccess`, settings store and driver runtime
 * on top of a platform in memory and fake drivers. Each test changes what the platform grants,
 * sends requests and compares the settings that come back with the flags for the restart and the
 * pages opened outside.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { openSettingsStore } from "@/host/settings/settings-store";
import { ComputerUseDriverRuntime } from "../runtime/computer-use-driver-runtime";
import { FakeWorker, fakeDriver } from "../testing";
import { SCREEN_CAPTURE_FAILED } from "./computer-use-access";
import { DesktopAccess } from "./desktop-access";
import { DesktopPermissionRequests } from "./permission-requests";

const PICTURE = { mimeType: "image/png", dataBase64: "" };

/** A Mac on which the user has granted nothing yet, with Computer Use on. */
async function setUp(...workers: readonly FakeWorker[]) {
  const folder = mkdtempSync(join(tmpdir(), "korvel-computer-use-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const log = recordingLog();
  const platform = createMemoryPlatform();
  // Set before Computer Use is switched on below, because switching on already looks at the screen
  // permission.
  Object.assign(platform.permissions.access, { accessibility: "not-asked", screen: "not-asked" });
  // Holds the last value that each setter received, so a test sees the state a quit would find.
  const flags = { permissionRestart: false, relaunch: false };
  const access = new DesktopAccess({
    platform,
    settings: openSettingsStore({ file: join(folder, "settings.json"), secrets: platform.secrets, log }),
    log,
    bridge: { sendToAllAppWindows() {} },
    restarts: () => ({
      setPermissionRestart(isRestarting) {
        flags.permissionRestart = isRestarting;
      },
      setRelaunchOnShutdown(relaunches) {
        flags.relaunch = relaunches;
      },
      restartApplication: async () => true,
    }),
  });
  const runtime = new ComputerUseDriverRuntime({
    loadDriver: fakeDriver(...workers),
    clock: platform.clock,
    log,
  });
  const requests = new DesktopPermissionRequests({
    access,
    runtime,
    control: {
      // Runs the work at once, without a queue, so these tests say nothing about waiting for other
      // work.
      enqueue: (operation) => operation(),
      stopControl: async () => false,
      markStopFailure() {},
      isShuttingDown: false,
    },
  });
  // With the screen not granted this already sets `permissionRestart`. `relaunch` stays false
  // until the screen has been asked for.
  await access.setComputerUseEnabled(true);
  return { platform, access, requests, flags };
}

test("Screen Recording counts only after the restart that makes it effective", async () => {
  const { platform, access, requests, flags } = await setUp();
  expect(await requests.requestPermission("screen-recording")).toEqual({
    enabled: true,
    permissions: { accessibility: false, screenRecording: false, screenRecordingRestartRequired: true },
  });
  expect(platform.openedOutside).toEqual([
    "x-apple.systempreferences:com.apple.preference.security?Privacy_ScreenCapture",
  ]);
  // The system reports the grant now, but the restart is still pending, so the settings go on
  // showing false.
  platform.permissions.access.screen = "granted";
  expect((await access.getComputerUseSettings()).permissions?.screenRecording).toBe(false);
  expect(flags).toEqual({ permissionRestart: true, relaunch: true });
  expect(await access.restartForScreenRecording()).toBe(true);

  // Switching off drops the pending restart with both flags, which is why asking for the restart
  // is refused afterwards.
  await access.setComputerUseEnabled(false);
  expect(flags).toEqual({ permissionRestart: false, relaunch: false });
  await expect(access.restartForScreenRecording()).rejects.toThrow("does not need a restart");
});

test("a permission without a picture isn't shown as granted, until one succeeds", async () => {
  // `fakeDriver` hands them out in this order: the first answers without an image, the second with
  // one.
  const [blind, seeing] = [new FakeWorker(), new FakeWorker()];
  seeing.answer = { ...seeing.answer, images: [PICTURE] };
  const { platform, access, requests } = await setUp(blind, seeing);
  // Both are needed, as no picture is tried while either is missing.
  Object.assign(platform.permissions.access, { accessibility: "granted", screen: "granted" });
  await expect(requests.requestPermission("screen-recording")).rejects.toThrow(SCREEN_CAPTURE_FAILED);
  expect((await access.getComputerUseSettings()).permissions?.screenRecording).toBe(false);
  // The failure before doesn't block this: asking again resets it to "unchecked", and the picture
  // of the second driver then makes it "verified".
  const { permissions } = await requests.requestPermission("screen-recording");
  expect([permissions?.screenRecording, access.screenCapture]).toEqual([true, "verified"]);
});

test("a stop ends the request and answers how things stand, and the next one goes its way", async () => {
  const { platform, requests } = await setUp();
  const stopped = requests.requestPermission("accessibility");
  // The request took its signal when it was made, but its work starts only in a later microtask.
  // The stop therefore comes before the system is asked, and no settings page opens.
  requests.abort();
  expect((await stopped).permissions?.accessibility).toBe(false);
  expect(platform.openedOutside).toEqual([]);
  platform.permissions.access.accessibility = "granted";
  // The stop put a fresh controller in place, so this request isn't aborted by it.
  expect((await requests.requestPermission("accessibility")).permissions?.accessibility).toBe(true);
});
