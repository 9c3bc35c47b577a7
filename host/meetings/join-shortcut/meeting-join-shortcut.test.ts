/*
 * Checks the join shortcut from the pressed keys to the message that the main window's page
 * receives. The helper start builds the real registration on an in-memory platform with settings
 * in a temporary folder, and replaces the cards, the pill's window, the recording and the calendar
 * by one state object. The first test tries what may stand in the way of starting notes; the
 * second follows the registration of the keys as settings change.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { openSettingsStore } from "@/host/settings/settings-store";
import { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { registerMeetingJoinShortcut } from "./meeting-join-shortcut";

/**
 * The usual keys on macOS, the system that start sets up.
 */
const KEYS = "Command+Alt+J";
const EVENT = { id: "weekly" } as CalendarEvent;

let folder: string;
// A fresh folder for each test, so saved keys from one don't reach the next.
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-join-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

function start() {
  const platform = createMemoryPlatform({ system: "macos" });
  const log = recordingLog();
  const settings = openSettingsStore({
    file: join(folder, "settings.json"),
    secrets: platform.secrets,
    log,
  });
  const appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log);
  const main = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  main.page.load(platform.windows.pageAddress("index.html"));
  appWindows.registerAppWindow(main);
  // Makes this the window that sendToPrimaryWindow reaches, whose page the tests read.
  appWindows.setPrimaryOwner({ getWindow: () => main, show: async () => main.show(), focus() {} });
  // Read at the press and not at the registration, so a test may change it after start.
  const state = {
    isSuppressed: false,
    hasCard: false,
    hasPrompt: false,
    ongoingRecording: null as RecordingData | null,
    event: undefined as CalendarEvent | undefined,
  };
  const markRecordingStartRequested = vi.fn();
  const setFeatureEnabled = registerMeetingJoinShortcut({
    ...{ platform, settings, log, bridge, siblings: new Set<never>() },
    mainWindow: { ensureExists: async () => {} },
    notificationWindow: { pressJoinShortcut: () => state.hasCard, sendEvent() {} },
    transcriptionWindow: { pressJoinShortcut: () => state.hasPrompt },
    recordings: state,
    meetingDetection: { isRecordingStartSuppressed: () => state.isSuppressed, markRecordingStartRequested },
    findCurrentOrNextCalendarEvent: () => state.event,
  });
  const received = () => main.page.received.map((text) => decodeMessage<HostToPage>(text));
  return {
    ...{ platform, state, markRecordingStartRequested, setFeatureEnabled, received },
    // Plays the page that sends the settings. Every request has the same id, so the last answer
    // among those received is taken as the one to this call.
    async set(payload: object) {
      main.page.say(
        encodeMessage({ kind: "request", id: "set", channel: "set-meeting-join-shortcut-settings", payload }),
      );
      // Lets the pending promises run without moving the time.
      await platform.clock.advance(0);
      const answer = received().findLast((message) => message.kind === "answer");
      return answer?.kind === "answer" ? answer.payload : undefined;
    },
  };
}

// A press is marked whenever it leads to notes, also through a card or the pill's question, which
// take the press over so that no message goes to the page. It isn't marked when a start under way,
// or a recording without a card, turns it down.
it.each([
  { name: "a calendar event", state: { event: EVENT }, notes: [{ calendarEvent: EVENT }], isMarked: true },
  { name: "nothing at all", state: {}, notes: [{}], isMarked: true },
  { name: "a card", state: { hasCard: true, event: EVENT }, notes: [], isMarked: true },
  {
    name: "a card during a recording",
    state: { hasCard: true, ongoingRecording: {} as RecordingData },
    notes: [],
    isMarked: true,
  },
  {
    name: "a recording",
    state: { ongoingRecording: {} as RecordingData, event: EVENT },
    notes: [],
    isMarked: false,
  },
  { name: "the pill's question", state: { hasPrompt: true, event: EVENT }, notes: [], isMarked: true },
  {
    name: "notes that are starting",
    state: { isSuppressed: true, hasCard: true, event: EVENT },
    notes: [],
    isMarked: false,
  },
])("a press with $name starts notes in the main window: $notes", async ({ state, notes, isMarked }) => {
  const given = start();
  // The keys aren't registered until the feature is on.
  given.setFeatureEnabled(true);
  Object.assign(given.state, state);
  given.platform.shortcuts.press(KEYS);
  await given.platform.clock.advance(0);
  const starts = given
    .received()
    .flatMap((message) =>
      message.kind === "message" && message.channel === "start-recording-from-join-shortcut"
        ? [message.payload]
        : [],
    );
  expect(starts).toEqual(notes);
  expect(given.markRecordingStartRequested).toHaveBeenCalledTimes(isMarked ? 1 : 0);
});

it("holds one combination, which the user and the service can take away", async () => {
  const { platform, setFeatureEnabled, set } = start();
  platform.shortcuts.register("Alt+Shift+S", () => {});
  // The user's yes isn't enough while the service hasn't switched the feature on.
  expect(await set({ enabled: true })).toMatchObject({ featureEnabled: false, registered: false });
  setFeatureEnabled(true);
  expect(platform.shortcuts.all()).toEqual(["Alt+Shift+S", KEYS]);
  // The wanted keys are taken by the shortcut registered above, so the answer carries an error
  // instead of failing.
  expect(await set({ accelerator: "Alt+Shift+S" })).toMatchObject({
    registered: false,
    registrationError: "Alt+Shift+S is already used by another Korvel shortcut.",
  });
  // Free keys clear the error and replace the earlier ones.
  expect(await set({ accelerator: "Alt+J" })).toMatchObject({ registered: true, registrationError: null });
  expect(platform.shortcuts.all()).toEqual(["Alt+Shift+S", "Alt+J"]);
  // Switching off removes just this shortcut's keys; the other's stay.
  expect(await set({ enabled: false })).toMatchObject({ registered: false, registrationError: null });
  expect(platform.shortcuts.all()).toEqual(["Alt+Shift+S"]);
});
