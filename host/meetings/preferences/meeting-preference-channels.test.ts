/*
 * Checks the meeting preference and input device channels from a page's side. Each test builds its
 * own in-memory platform, bridge and settings file, sends encoded messages through the window, and
 * decodes what that window received. The settings store writes to a temporary folder, so opening a
 * second store on the same file stands for the next run of the client.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { registerInputDeviceChannels } from "@/host/meetings/bridge/input-device-channels";
import { settled } from "@/host/platform/memory/memory-clock";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { openSettingsStore } from "@/host/settings/settings-store";
import type { PageMessage, Request } from "@/shared/bridge/channels";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { registerMeetingPreferenceChannels } from "./meeting-preference-channels";
import { MeetingPreferences } from "./meeting-preferences";

function setUp() {
  const folder = mkdtempSync(join(tmpdir(), "korvel-preferences-"));
  // Each call gets a folder of its own, so a value set in one test can't turn up as the initial
  // value of another.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const platform = createMemoryPlatform({ system: "macos" });
  const window = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  window.page.load(platform.windows.pageAddress("index.html"));
  const log = recordingLog();
  const appWindows = { all: () => [window], primary: () => window, showPrimary: async () => window.show() };
  const bridge = new HostBridge(platform.windows, appWindows, log);
  const openSettings = () =>
    openSettingsStore({ file: join(folder, "settings.json"), secrets: platform.secrets, log });
  const settings = openSettings();
  const setMenuBarMeetingsEnabled = vi.fn();
  registerMeetingPreferenceChannels({
    bridge,
    settings,
    preferences: new MeetingPreferences(settings),
    menuBarTray: { setMenuBarMeetingsEnabled },
  });
  registerInputDeviceChannels(bridge, platform.sound);
  // Decodes anew at each call, so messages that came since the last call are included.
  const received = () => window.page.received.map((text) => decodeMessage<HostToPage>(text));
  return {
    ...{ sound: platform.sound, setMenuBarMeetingsEnabled, received },
    say: (channel: PageMessage, payload: object) =>
      window.page.say(encodeMessage({ kind: "message", channel, payload })),
    async ask(channel: Request): Promise<unknown> {
      // Every request uses id "1" and find takes the first answer. Without emptying the list, the
      // second ask of a test would return the answer to the first, such as true after a change to
      // false.
      window.page.received.length = 0;
      window.page.say(encodeMessage({ kind: "request", id: "1", channel }));
      await settled();
      const answer = received().find((message) => message.kind === "answer");
      return answer?.payload;
    },
    /** What the next run of the client starts with. */
    nextRun: () => new MeetingPreferences(openSettings()),
  };
}

// Each row holds the channel name without its get- or set- prefix, the value in a fresh store, and
// the payload of the change. The const assertion keeps the names literal, so the composed channel
// names still type-check.
test.each([
  ["meeting-detection-enabled", true, { enabled: false }],
  ["auto-stop-recordings-enabled", true, { enabled: false }],
  ["meeting-detection-excluded-apps", [], { apps: ["Zoom"] }],
  ["auto-record-calendar-events-enabled", false, { enabled: true }],
  ["auto-record-apps-allowlist", [], { apps: ["Zoom", "Webex"] }],
  ["show-non-meeting-events", false, { enabled: true }],
  ["menu-bar-meetings-enabled", true, { enabled: false }],
] as const)("%s is %j until a page changes it", async (name, initial, change) => {
  const { ask, say } = setUp();
  expect(await ask(`get-${name}`)).toEqual(initial);
  say(`set-${name}`, change);
  // Each payload has one key, enabled or apps, and its value is what the getter must now answer: {
  // apps: ["Zoom"] } leads to ["Zoom"].
  expect(await ask(`get-${name}`)).toEqual(Object.values(change)[0]);
});

test("what was chosen holds in the next run, and the menu bar hears at once", () => {
  const { say, setMenuBarMeetingsEnabled, nextRun } = setUp();
  say("set-auto-record-apps-allowlist", { apps: ["Zoom"] });
  say("set-meeting-detection-enabled", { enabled: false });
  say("set-menu-bar-meetings-enabled", { enabled: false });
  // Nothing is awaited after the messages, so this holds only if a choice can be read from a newly
  // opened store as soon as say returns.
  expect([nextRun().getAutoRecordAppsAllowlist(), nextRun().getMeetingDetectionEnabled()]).toEqual([
    ["Zoom"],
    false,
  ]);
  expect(setMenuBarMeetingsEnabled).toHaveBeenCalledExactlyOnceWith(false);
});

test("pages hear which microphone the system gives", async () => {
  const { ask, sound, received } = setUp();
  expect(await ask("get-default-input-device")).toBeNull();
  sound.input = { name: "Headset" };
  // The device is set before the event, so whoever reads it on hearing the event finds the
  // headset.
  sound.emit("input-changed", undefined);
  expect(received()).toContainEqual({
    kind: "message",
    channel: "default-input-device-changed",
    payload: { name: "Headset" },
  });
  // Has to follow the check of the broadcast, because ask empties the received messages.
  expect(await ask("get-default-input-device")).toEqual({ name: "Headset" });
});
