/*
 * Starts the whole host on an in-memory platform and checks what starts, quits, recordings and
 * sign-outs do to windows, dialogs, shortcuts and the end of the process. Most tests go through
 * start(), which builds platform and host, makes the application ready and awaits startApp. Starts
 * within one test share a temporary userData folder, so a setting written by the first is found by
 * the next. The tests play the pages by hand with encoded messages, and time passes when they
 * advance the platform's clock.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { createMemoryPlatform, type MemoryPlatformOptions } from "@/host/platform/memory/memory-platform";
import { decodeMessage, encodeMessage } from "@/shared/bridge/wire";
import { HOUR_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import { recordingOf } from "@/shared/meetings/testing";
import { createHost, type Host } from "./create-host";
import { absentParts, type HostParts } from "./host-parts";
import { startApp } from "./start-app";

let userData: string;
beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), "korvel-host-"));
});
// The folder holds what the starts have written, and rmSync refuses a directory without recursive.
afterEach(() => rmSync(userData, { recursive: true }));

/**
 * The caller's options and parts are spread last, so they win over userData and over the two
 * absent windows. The result's isRunning is what startApp resolves to, which is false when another
 * client holds the lock.
 */
async function start(options: MemoryPlatformOptions = {}, parts: Partial<HostParts> = {}) {
  const platform = createMemoryPlatform({ userData, ...options });
  // Other windows would be in the way of most tests.
  const { notificationWindow, transcriptionWindow } = absentParts;
  const host = createHost(platform, { notificationWindow, transcriptionWindow, ...parts });
  platform.application.becomeReady();
  const isRunning = await startApp(host);
  return { platform, host, isRunning };
}

/**
 * Collects the messages of the recorded crash reports. A report without an exception adds nothing,
 * so an empty list means that no exception was reported.
 */
const crashesOf = ({ logger }: Host) =>
  logger.crashReports.recorded.flatMap(({ exception }) => exception?.values.map(({ value }) => value) ?? []);

const RECORDING = recordingOf("recording_1", { canvasId: "memo_1" });

/**
 * Each call makes a new mock, so calls counted in one test don't show up in another. The
 * ongoingRecording is a fixed value and stays set even after stopTranscription was called.
 */
function recordingThatRuns() {
  return {
    ...absentParts.transcriptionManager,
    ongoingRecording: RECORDING,
    stopTranscription: vi.fn(async () => {}),
  };
}

describe("a start", () => {
  it("by the user opens the main window", async () => {
    const { platform } = await start();
    // The list also pins down the number of windows: exactly one, and it has the focus.
    expect(platform.windows.all().map((window) => window.isFocused())).toEqual([true]);
  });

  it("at login keeps the window and the dock icon away", async () => {
    const { platform } = await start({ wasOpenedAtLogin: true });
    // One window exists but is hidden; an empty list would mean that none had been opened.
    expect(platform.windows.all().map((window) => window.isVisible())).toEqual([false]);
    expect(platform.application.isDockIconVisible()).toBe(false);
  });

  it("beside a running client opens nothing", async () => {
    const { platform, isRunning } = await start({ isLockHeldElsewhere: true });
    expect(isRunning).toBe(false);
    expect(platform.windows.all()).toEqual([]);
  });

  it("after a background update stays hidden, even when the system activates it", async () => {
    // This first start is only there to store the record. The second one reads it from the same
    // userData, and because 999.0.0 isn't the running version, it also reports a failed update.
    const before = await start();
    before.host.settings.setSetting("stateBeforeBackgroundUpdate", {
      mainWindowWasOpened: true,
      dockWasVisible: true,
      expectedVersion: "999.0.0",
    });
    const { platform, host } = await start();
    platform.application.emit("activate", undefined);
    expect(host.mainWindow.isVisible()).toBe(false);
    expect(crashesOf(host)).toContain(`Background update failed: expected 999.0.0, running ${env.VERSION}`);
    // The same event that was ignored right after the start is heeded once two seconds have
    // passed, so the hiding doesn't last for the whole run.
    await platform.clock.advance(2000);
    platform.application.emit("activate", undefined);
    expect(host.mainWindow.isVisible()).toBe(true);
  });

  it("at login after a background update leaves the next start to the user", async () => {
    (await start()).host.settings.setSetting("stateBeforeBackgroundUpdate", {
      mainWindowWasOpened: true,
      dockWasVisible: true,
      expectedVersion: env.VERSION,
    });
    // This start has to use up the record. If it were still stored, the third start would stay
    // hidden as well.
    expect((await start({ wasOpenedAtLogin: true })).host.mainWindow.isVisible()).toBe(false);
    const { host } = await start();
    expect([host.mainWindow.isVisible(), crashesOf(host)]).toEqual([true, []]);
  });

  it("shows itself when a background update was cut off long before", async () => {
    const { host, platform } = await start();
    host.settings.setSetting("stateBeforeBackgroundUpdate", {
      mainWindowWasOpened: true,
      dockWasVisible: true,
      expectedVersion: "999.0.0",
      storedAt: platform.clock.now() - HOUR_MS,
    });
    // With storedAt an hour back, the record no longer hides the window, unlike the records above,
    // which are read right after they were written.
    expect((await start()).host.mainWindow.isVisible()).toBe(true);
  });

  it("isn't kept hidden by a record that can't be read", async () => {
    const { settings } = (await start()).host;
    // The cast gets a bare string past the type check, to store a record of the wrong shape.
    settings.setSetting("stateBeforeBackgroundUpdate", "1.0.0" as never);
    expect((await start()).host.mainWindow.isVisible()).toBe(true);
  });

  it("after an update that the user asked for tells the page once it has booted", async () => {
    (await start()).host.settings.setSetting("pendingManualUpdateVersion", env.VERSION);
    const { platform } = await start({ wasOpenedAtLogin: true });
    const page = platform.windows.all()[0]?.page;
    // Nothing may go out before the page has said app-did-boot. Afterwards the version arrives as
    // a single message, although the start at login keeps the window hidden.
    expect(page?.received).toEqual([]);
    page?.say(encodeMessage({ kind: "message", channel: "app-did-boot" }));
    expect(page?.received.map((text) => decodeMessage(text))).toEqual([
      { kind: "message", channel: "manual-update-completed", payload: { version: env.VERSION } },
    ]);
  });
});

describe("a quit", () => {
  it("goes on in the background until the user confirms that it is meant", async () => {
    const monitor = { stop: vi.fn() };
    const { platform, host } = await start({}, { startMicrophoneMonitor: () => monitor });
    platform.application.quit();
    // Gives pending asynchronous work a turn; without it, the empty list below would prove
    // nothing.
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([]);
    expect(monitor.stop).not.toHaveBeenCalled();

    platform.dialogs.answer = () => "Cancel";
    // Isn't awaited, because the page speaks only after the call has begun.
    void host.quitHandling.confirmQuit();
    const [window] = platform.windows.all();
    window?.page.say(encodeMessage({ kind: "message", channel: "app-did-boot" }));
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([]);

    platform.dialogs.answer = () => "Quit";
    await host.quitHandling.confirmQuit();
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([{ relaunch: false }]);
    // The monitor ran on through the plain quit and the cancelled one, and is stopped once, by the
    // confirmed quit.
    expect(monitor.stop).toHaveBeenCalledOnce();
  });

  it("comes with the last window where no tray would bring the client back", async () => {
    const { platform, host } = await start({ system: "linux" });
    // Nobody calls quit here: on Linux, closing the window is enough to end the client.
    host.mainWindow.getWindow()?.close();
    await platform.clock.advance(0);
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([{ relaunch: false }]);
  });

  it("waits once for the recording, however often it is asked for", async () => {
    const transcriptionManager = recordingThatRuns();
    // The promise's executor runs at once and puts its resolve here, so the test decides when the
    // recording has stopped.
    let finish = () => {};
    transcriptionManager.stopTranscription.mockReturnValue(
      new Promise<void>((resolve) => {
        finish = resolve;
      }),
    );
    const { platform } = await start({ system: "linux" }, { transcriptionManager });
    // Both quits come while the recording is still stopping. They must share one wait, which the
    // single stop call and the single end below show.
    platform.application.quit();
    platform.application.quit();
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([]);
    finish();
    await platform.clock.advance(0);
    expect(platform.ended).toHaveLength(1);
    expect(transcriptionManager.stopTranscription.mock.calls).toEqual([[{ shouldTriggerAgent: false }]]);
  });

  it("is given up while the control of the desktop may go on, and can be tried again", async () => {
    // The first shutdown fails and later ones succeed, so one test covers both the attempt that is
    // given up and the one that goes through.
    const shutdown = vi.fn().mockRejectedValueOnce(new Error("no answer")).mockResolvedValue(undefined);
    const resumeAfterShutdown = vi.fn();
    const computerUseService = { ...absentParts.computerUseService, shutdown, resumeAfterShutdown };
    const { platform, host } = await start({ system: "linux" }, { computerUseService });
    await host.quitHandling.restartApplication();
    await platform.clock.advance(0);
    expect(platform.ended).toEqual([]);
    expect(resumeAfterShutdown).toHaveBeenCalledOnce();
    expect(host.mainWindow.isVisible()).toBe(true);

    // The failed attempt must not leave the window in a state in which a close destroys it.
    host.mainWindow.getWindow()?.close();
    expect(host.mainWindow.isDestroyed()).toBe(false);
    platform.application.quit();
    await platform.clock.advance(0);
    // The failed attempt was a restart, but relaunch is false here: the wish to restart doesn't
    // carry over to the later quit.
    expect(platform.ended).toEqual([{ relaunch: false }]);
  });
});

it("the page that hears recordings on Windows loads as soon as the main one has, not with the first words", async () => {
  const init = vi.fn();
  // Passed as a part, this takes the place of the absent window that start() would use, and its
  // mocked init shows the moment of loading.
  const transcriptionWindow = { ...absentParts.transcriptionWindow, init };
  const { platform } = await start({ system: "windows" }, { transcriptionWindow });
  expect(init).not.toHaveBeenCalled();
  platform.windows.all()[0]?.page.say(encodeMessage({ kind: "message", channel: "app-did-boot" }));
  expect(init).toHaveBeenCalledOnce();
});

it("a quit while the pill shows ends the recording and the client", async () => {
  const platform = createMemoryPlatform({ userData, system: "windows", isPackaged: false });
  const transcriptionManager = recordingThatRuns();
  // Goes round start(), which would put an absent part in place of the transcription window that
  // is shown below.
  const host = createHost(platform, { transcriptionManager });
  platform.application.becomeReady();
  await startApp(host);
  host.transcriptionWindow.show();
  platform.application.quit();
  await platform.clock.advance(0);
  expect(transcriptionManager.stopTranscription).toHaveBeenCalledOnce();
  expect(platform.ended).toHaveLength(1);
});

it("a chat doesn't keep the desktop of somebody who signs out or goes on as another", async () => {
  const stop = vi.fn(async () => true);
  const computerUseService = { ...absentParts.computerUseService, stop };
  const { host } = await start({}, { computerUseService });
  host.accounts.stored.signIn("user_ana", "token of Ana");
  // The switch alone must stop the service once, before any sign-out.
  host.accounts.broadcastAccountSwitched();
  expect(stop).toHaveBeenCalledOnce();

  const tokens: unknown[] = [];
  // Notes which token is active at the moment of the stop. As push returns the new length, the
  // comparison gives true, the same answer as the mock had before.
  stop.mockImplementation(async () => tokens.push(host.accounts.stored.activeToken()) > 0);
  await host.accounts.signOutAllAccounts();
  // While its own account could still speak with the service.
  expect(tokens[0]).toBe("token of Ana");
});

// Here stops is the whole list of expected calls, each a list of arguments: one call on macOS,
// none on Windows.
it.each([
  { system: "macos", stops: [[{ shouldTriggerAgent: true }]] },
  { system: "windows", stops: [] },
] as const)("a $system machine that goes to sleep stops the recording: $stops", async ({ system, stops }) => {
  const transcriptionManager = recordingThatRuns();
  const { platform } = await start({ system }, { transcriptionManager });
  platform.power.emit("suspend", undefined);
  expect(transcriptionManager.stopTranscription.mock.calls).toEqual(stops);
});

it("pages hear what runs, and that there is no update to install", async () => {
  const { platform } = await start({}, { transcriptionManager: recordingThatRuns() });
  const page = platform.windows.all()[0]?.page;
  for (const channel of ["get-ongoing-recording", "computer-use:get-activity"]) {
    // The channel's name doubles as the request's id, so each answer below shows which question it
    // belongs to.
    page?.say(encodeMessage({ kind: "request", id: channel, channel }));
  }
  page?.say(encodeMessage({ kind: "message", channel: "force-install-update" }));
  await platform.clock.advance(0);
  // The page gets the two answers and nothing else. The update request is met with a dialog
  // instead of a message.
  expect(page?.received.map((text) => decodeMessage(text))).toEqual([
    { kind: "answer", id: "get-ongoing-recording", payload: RECORDING },
    { kind: "answer", id: "computer-use:get-activity", payload: null },
  ]);
  expect(platform.dialogs.shown.map(({ message }) => message)).toEqual([
    "No update is available right now. Please try again later.",
  ]);
});

it("a program that takes the microphone brings up a card, and a start on its way none", async () => {
  const platform = createMemoryPlatform({ userData, system: "windows" });
  // Built without start(), since the cards are read from the notification window, which start()
  // would replace with an absent one.
  const host = createHost(platform);
  host.accounts.stored.signIn("user_1", "token");
  platform.application.becomeReady();
  await startApp(host);
  const cards = () => host.notificationWindow.getStackData().map(({ type }) => type);
  platform.microphone.holdBy("zoom.exe");
  await platform.clock.advance(1000);
  expect(cards()).toEqual(["microphone-became-active"]);
  // Without a name, no program holds the microphone any more, and the card goes within the next
  // five seconds.
  platform.microphone.holdBy();
  await platform.clock.advance(5000);
  expect(cards()).toEqual([]);
  // Marks a recording as about to start, so the same program that brought up a card before now
  // brings up none.
  host.recording.neighbours.meetingDetection?.markRecordingStartRequested();
  platform.microphone.holdBy("zoom.exe");
  await platform.clock.advance(1000);
  expect(cards()).toEqual([]);

  // Once 30 seconds have passed, a second program beside the first brings up a card again, so the
  // mark doesn't silence detection for good.
  await platform.clock.advance(30_000);
  platform.microphone.holdBy("zoom.exe", "slack.exe");
  await platform.clock.advance(1000);
  expect(cards()).toEqual(["microphone-became-active"]);
  await host.accounts.signOutAllAccounts();
  expect(cards()).toEqual([]);
});

it("a sign-out takes back the keys that work in every program", async () => {
  const { platform, host } = await start({ system: "macos" });
  // Plays the page's report of which features a user has; null stands for nobody signed in.
  const tell = (userId: string | null, features: Record<string, boolean>) => {
    const payload = { userId, featuresConfig: { features, config: {} } };
    const message = encodeMessage({ kind: "message", channel: "features-config-loaded", payload });
    platform.windows.all()[0]?.page.say(message);
  };
  host.accounts.stored.signIn("user_1", "token");
  tell("user_1", { meeting_join_shortcut: true });
  expect(platform.shortcuts.all()).toEqual(["Command+Alt+J"]);
  await host.accounts.signOutAllAccounts();
  // A late report for the account that has gone must not bring the shortcut back, and neither may
  // one for nobody.
  tell("user_1", { meeting_join_shortcut: true });
  tell(null, {});
  expect(platform.shortcuts.all()).toEqual([]);
});
