/*
 * Runs the pill window against an in-memory platform, with the real bridge, window registry and
 * channel registration. Tests act as the page by sending encoded messages, and read back what the
 * host sent to a window's page. Time moves only through the platform's clock, which makes the
 * start limit and the reload testable. The settings store is the one thing that several clients
 * within a test share.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform, type MemoryPlatformOptions } from "@/host/platform/memory/memory-platform";
import { openSettingsStore, type SettingsStore } from "@/host/settings/settings-store";
import { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { MINUTE_MS } from "@/shared/durations";
import { createTranscriptionWindow } from "./transcription-window";
import { registerTranscriptionWindowChannels } from "./transcription-window-channels";

const ZOOM = { name: "us.zoom.xos", display_name: "Zoom", logo_url: "/zoom.svg", windows_name: ["Zoom.exe"] };
/**
 * Differs from ZOOM in name and display name, enough to tell which application a prompt was made
 * for.
 */
const MEET = { ...ZOOM, name: "com.google.Chrome", display_name: "Chrome" };
const SCREEN = { x: 0, y: 0, width: 1920, height: 1040 };

let folder: string;
let settings: SettingsStore;
beforeEach(() => {
  // Each test gets its own folder, so a position stored by one can't move the pill in another.
  folder = mkdtempSync(join(tmpdir(), "korvel-pill-"));
  const { secrets } = createMemoryPlatform();
  settings = openSettingsStore({ file: join(folder, "settings.json"), secrets, log: recordingLog() });
});
afterEach(() => rmSync(folder, { recursive: true }));

/**
 * Builds a whole client. A second call within a test acts as the next start: the windows are new,
 * while the settings are those of beforeEach.
 */
function open(system: MemoryPlatformOptions["system"] = "windows") {
  const platform = createMemoryPlatform({ system });
  const log = recordingLog();
  const appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log);
  const main = platform.windows.open({ bounds: SCREEN, pageArguments: [] });
  appWindows.registerAppWindow(main);
  /** As after a quit that left the client in the background. */
  const state = { isMainGone: false };
  // Read at each call, so a test can take the main window away and ensureExists can bring it back.
  const getWindow = () => (state.isMainGone ? undefined : main);
  appWindows.setPrimaryOwner({ getWindow, show: async () => main.show(), focus() {} });
  let isQuitting = false;
  const mainWindow = {
    isQuitting: () => isQuitting,
    async ensureExists() {
      state.isMainGone = false;
    },
  };
  // The pill's close handler asks isQuitting; without this flag it would cancel the close of a
  // running pill during a quit.
  platform.application.on("before-quit", () => {
    isQuitting = true;
  });
  const pill = createTranscriptionWindow({ platform, settings, log, bridge, appWindows, mainWindow });
  // The pill doesn't listen for focus itself. Without this line it would neither yield to the main
  // window nor come back.
  appWindows.onAppWindowFocusChange(() => pill.handleTabWindowFocusChange());
  const recordings: { ongoingRecording: RecordingData | null } = { ongoingRecording: null };
  registerTranscriptionWindowChannels({ bridge, log, window: pill, mainWindow, recordings });
  // Searched anew at each call, because the pill's window may not exist yet or may have been
  // replaced.
  const pillWindow = () => platform.windows.all().find((window) => window !== main);
  // Drops whatever isn't a plain message, so tests compare only channels and payloads.
  const heardBy = (window = pillWindow()) =>
    (window?.page.received ?? [])
      .map((text) => decodeMessage<HostToPage>(text))
      .flatMap((message) => (message.kind === "message" ? [message] : []));
  return {
    ...{ platform, appWindows, main, pill, pillWindow, heardBy, recordings, state },
    say: (channel: string, payload?: unknown) =>
      pillWindow()?.page.say(encodeMessage({ kind: "message", channel, payload })),
    /** What the page was told last. */
    told: () => heardBy().findLast(({ channel }) => channel === "transcription-window:state")?.payload,
    // Fails loudly when no prompt shows. It returns the one in sight, which needn't be for the
    // application passed in.
    prompt(app = ZOOM) {
      pill.setMeetingPromptEnabled(true);
      pill.showMeetingPrompt(app);
      const { meetingPrompt } = pill.getState();
      if (!meetingPrompt) throw new Error("No prompt shows.");
      return meetingPrompt;
    },
  };
}

describe("the pill of a recording", () => {
  it("comes with the recording, lets clicks through, takes no focus and goes with the recording", () => {
    const { main, pill, pillWindow, told } = open();
    main.show();
    pill.setPillVariant("horizontal");
    // With nothing to show, a change of variant doesn't open a window.
    expect(pill.isDestroyed()).toBe(true);
    pill.show();
    expect(pillWindow()?.isVisible()).toBe(true);
    expect(pillWindow()?.look().ignoresClicks).toBe(true);
    expect(main.isFocused()).toBe(true);
    expect(told()).toEqual(pill.getState());
    expect(told()).toMatchObject({ meetingPrompt: null, pillVariant: "horizontal", visible: true });
    // The window is hidden but still exists, so its page can be told that it is no longer visible.
    pill.hide();
    expect(pillWindow()?.isVisible()).toBe(false);
    expect(told()).toMatchObject({ visible: false });
  });

  it("gives way to the app windows where it shows no more than they do", () => {
    const { main, pill, pillWindow } = open();
    main.show();
    pill.show();
    // The upright pill is the default. Its window has been opened here but stays hidden as long as
    // an app window has the focus.
    expect(pillWindow()?.isVisible()).toBe(false);
    main.hide();
    expect(pillWindow()?.isVisible()).toBe(true);
    main.show();
    expect(pillWindow()?.isVisible()).toBe(false);
    // The horizontal variant doesn't yield, so it appears although the main window is still
    // focused.
    pill.setPillVariant("horizontal");
    expect(pillWindow()?.isVisible()).toBe(true);
  });

  it("comes back with the application that was hidden", () => {
    const { platform, main, pill, pillWindow } = open("macos");
    // The horizontal pill ignores focus changes unless it is missing, which is the branch this
    // test reaches.
    pill.setPillVariant("horizontal");
    pill.show();
    platform.application.hide();
    expect(pillWindow()?.isVisible()).toBe(false);
    main.show();
    expect(pillWindow()?.isVisible()).toBe(true);
  });

  it("stays where it was dragged, also for the next recording and the next start", () => {
    const { pill, pillWindow, say, told } = open();
    pill.show();
    // The content's centre on the screen, not the window's edge. The window is held at the right
    // edge first, so it moves from x 1498 to 743, only 755, while the centre moves the full 1000.
    const centerX = () => (pillWindow()?.bounds().x ?? 0) + pill.getState().placement.centerX;
    const before = centerX();
    say("transcription-window:start-drag", { mouseX: 1800, mouseY: 500 });
    say("transcription-window:drag-move", { mouseX: 800, mouseY: 600 });
    say("transcription-window:drag-end");
    expect(centerX()).toBe(before - 1000);
    expect(told()).toEqual(pill.getState());
    const after = pillWindow()?.bounds();
    // Without a drag, the pointer means nothing.
    say("transcription-window:drag-move", { mouseX: 0, mouseY: 0 });
    pill.hide();
    // Hiding has stored the position already. This call finds a hidden window and must leave the
    // stored value alone.
    pill.storeWindowPosition();
    pill.show();
    expect(pillWindow()?.bounds()).toEqual(after);
    // Shares nothing with the first client but the settings, so the position must have come from
    // there.
    const next = open();
    next.pill.show();
    expect(next.pillWindow()?.bounds()).toEqual(after);
  });

  it("stands in its usual place when the stored one is no point", () => {
    const usual = open();
    usual.pill.show();
    // One bad coordinate discards the whole point, even though y is a number.
    settings.setSetting("transcriptionWindowPosition", { x: Number.NaN, y: 1 });
    const { pill, pillWindow } = open();
    pill.show();
    expect(pillWindow()?.bounds()).toEqual(usual.pillWindow()?.bounds());
  });

  it("only hides when the user closes its window, whose page hears the recording", () => {
    const { pill, pillWindow } = open();
    pill.show();
    // The first close is cancelled and only takes the pill away. With nothing left to show, the
    // second one goes through, and the next show opens a new window.
    pillWindow()?.close();
    expect([pill.isDestroyed(), pillWindow()?.isVisible()]).toEqual([false, false]);
    pillWindow()?.close();
    expect(pill.isDestroyed()).toBe(true);
    pill.show();
    expect(pillWindow()?.isVisible()).toBe(true);
  });
});

// Both variants matter, as they return by different ways: the upright one when the app loses
// focus, the horizontal one when it is missing while an app window has the focus. Either would
// open a window in the middle of the quit if the closed handler didn't clear the content.
it.each(["horizontal", "vertical"] as const)("a %s pill doesn't keep the client from quitting", (variant) => {
  const { platform, appWindows, main, pill } = open();
  pill.setPillVariant(variant);
  pill.show();
  // It closes after the pill, which hears of its loss of focus.
  const popout = platform.windows.open({ bounds: SCREEN, pageArguments: [] });
  appWindows.registerAppWindow(popout);
  main.show();
  popout.show();
  platform.application.quit();
  expect(platform.ended).toHaveLength(1);
});

describe("the question for notes", () => {
  it("isn't asked while it is switched off, nor later for a meeting of that time", () => {
    const { pill } = open();
    // False tells the caller to offer the meeting elsewhere. Nothing is remembered, so enabling
    // prompts afterwards shows none.
    expect(pill.showMeetingPrompt(ZOOM)).toBe(false);
    pill.setMeetingPromptEnabled(true);
    expect(pill.getState()).toMatchObject({ meetingPrompt: null, visible: false });
    expect(pill.showMeetingPrompt(ZOOM)).toBe(true);
    pill.setMeetingPromptEnabled(false);
    expect(pill.getState()).toMatchObject({ meetingPrompt: null, visible: false });
  });

  it("stays one question when a second app takes the microphone, and never covers a pill", () => {
    const { pill, prompt } = open();
    const first = prompt();
    // Equal down to the id and the application: the second request is answered with true but
    // changes nothing.
    expect(prompt(MEET)).toEqual(first);
    pill.show();
    // True although no question appears, because the running pill already has the window.
    expect(pill.showMeetingPrompt(MEET)).toBe(true);
    expect(pill.getState()).toMatchObject({ meetingPrompt: null, visible: true });
  });

  it("starts one recording in the main window, and can be answered again after half a minute", async () => {
    const { platform, pill, main, heardBy, say, prompt, recordings, state } = open();
    // The request can reach a page only after ensureExists has brought the main window back.
    state.isMainGone = true;
    const { id } = prompt();
    const requests = () => heardBy(main).filter(({ channel }) => channel === "start-recording-from-pill");
    // Two requests that must be refused: one during a recording, one with an id that isn't the
    // prompt's. Neither may mark the prompt as starting, or the valid request below would fail.
    recordings.ongoingRecording = {} as RecordingData;
    say("transcription-window:start-meeting", { id, language: "de" });
    recordings.ongoingRecording = null;
    say("transcription-window:start-meeting", { id: "older", language: "de" });
    expect(requests()).toEqual([]);
    say("transcription-window:start-meeting", { id, language: "de" });
    say("transcription-window:start-meeting", { id, language: "de" });
    // Lets the listener get past its await; until then nothing has been sent to the main window.
    await platform.clock.advance(0);
    expect(requests().map(({ payload }) => payload)).toEqual([{ id, triggerProcess: ZOOM, language: "de" }]);
    // Ignored, since a prompt that is starting can't be dismissed.
    say("transcription-window:dismiss-meeting", { id });
    expect(pill.getState().meetingPrompt).toMatchObject({ isStarting: true, error: null });
    // Exactly the start limit. The clock has only been advanced by 0 before, so the limit runs out
    // here.
    await platform.clock.advance(30_000);
    expect(pill.getState().meetingPrompt).toMatchObject({
      isStarting: false,
      error: "Recording did not start. Try again.",
    });
    // The same id works again after a failure. A reported error then ends the second attempt
    // without waiting for the limit.
    say("transcription-window:start-meeting", { id, language: null });
    await platform.clock.advance(0);
    expect(requests()).toHaveLength(2);
    say("transcription-window:meeting-start-failed", { id, error: "No space." });
    expect(pill.getState().meetingPrompt).toMatchObject({ isStarting: false, error: "No space." });
    say("transcription-window:dismiss-meeting", { id });
    expect(pill.getState()).toMatchObject({ meetingPrompt: null, visible: false });
  });

  it("gives way to the pill once the recording runs, and comes back when that fails", async () => {
    const { platform, pill, prompt } = open();
    const { id } = prompt();
    // The returned copy is kept by the caller, because show replaces the prompt and the window
    // can't restore it alone.
    const starting = pill.beginMeetingStart(id);
    if (!starting) throw new Error("Nothing starts.");
    pill.show();
    // Twice the start limit. Showing the pill has cancelled it, so no failure turns up during the
    // recording.
    await platform.clock.advance(MINUTE_MS);
    // Refused while the pill has the window; once hide has freed it, the same call brings the
    // prompt back under its old id.
    pill.restoreMeetingPrompt(starting, "Too early.");
    expect(pill.getState()).toMatchObject({ meetingPrompt: null, visible: true });
    pill.hide();
    pill.restoreMeetingPrompt(starting, "Could not start recording. Try again.");
    expect(pill.getState().meetingPrompt).toEqual({
      ...{ id, triggerProcess: ZOOM },
      ...{ isStarting: false, error: "Could not start recording. Try again." },
    });
  });

  it("takes the join shortcut while it shows, and tells its page once", () => {
    const { pill, prompt, heardBy } = open();
    expect(pill.pressJoinShortcut()).toBe(false);
    const { id } = prompt();
    expect(pill.pressJoinShortcut()).toBe(true);
    pill.beginMeetingStart(id);
    // The press is still taken, so it doesn't go on to something else, but the page isn't told
    // again: hence one message for two presses.
    expect(pill.pressJoinShortcut()).toBe(true);
    const presses = heardBy().filter(
      ({ channel }) => channel === "transcription-window:join-shortcut-pressed",
    );
    expect(presses.map(({ payload }) => payload)).toEqual([{ id }]);
  });
});

it("pages of the client that the pill links to open in the main window, others outside", async () => {
  const { platform, main, pill, pillWindow, heardBy, say } = open();
  pill.show();
  // The client's own path is passed on as a route, while the foreign address becomes "/". An
  // open-window request from the page takes another way and leaves the client.
  say("transcription-window:navigate", { href: "/m/memo_1" });
  say("transcription-window:navigate", { href: "https://example.com/away" });
  pillWindow()?.page.emit("open-window", { address: "https://example.com/help" });
  await platform.clock.advance(0);
  const routes = heardBy(main).filter(({ channel }) => channel === "app-deeplink");
  expect(routes.map(({ payload }) => payload)).toEqual([{ route: "/m/memo_1" }, { route: "/" }]);
  expect(platform.openedOutside).toEqual(["https://example.com/help"]);
});

it("a page that can't be loaded is tried again: on Windows it hears the recording", async () => {
  const { platform, pill, pillWindow } = open();
  pill.show();
  const page = pillWindow()?.page;
  page?.emit("load-failed", { code: -102, description: "ERR_CONNECTION_REFUSED" });
  await platform.clock.advance(5000);
  // The first entry is the load made when the window opened, the second is the retry, which must
  // use the same address.
  expect(page?.loaded).toHaveLength(2);
  expect(new Set(page?.loaded).size).toBe(1);
});
