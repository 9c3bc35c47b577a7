/*
 * Two shortcuts contend for the same keys on an in-memory platform, with their settings in a
 * temporary file. They share one `siblings` set, which is how the refused one gets another try
 * after the other moves. Simulated presses at the end show which shortcut holds which keys.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { openSettingsStore } from "@/host/settings/settings-store";
import { GlobalShortcut } from "./global-shortcut";

test("a shortcut takes its keys once the other one gives them up", () => {
  const folder = mkdtempSync(join(tmpdir(), "korvel-shortcuts-"));
  const platform = createMemoryPlatform({ system: "macos" });
  const log = recordingLog();
  const settings = openSettingsStore({
    file: join(folder, "settings.json"),
    secrets: platform.secrets,
    log,
  });
  const siblings = new Set<GlobalShortcut>();
  const pressed: string[] = [];
  const told: (string | null)[] = [];
  const shared = { platform, settings, log, siblings, isFeatureEnabled: () => true };
  const meeting = new GlobalShortcut({
    ...shared,
    name: "join",
    keys: { enabled: "meetingJoinShortcutEnabled", accelerator: "meetingJoinShortcutAccelerator" },
    usualAccelerator: "Alt+J",
    run: () => pressed.push("join"),
    emitStatusChanged() {},
  });
  const ask = new GlobalShortcut({
    ...shared,
    name: "ask",
    keys: { enabled: "globalAskShortcutEnabled", accelerator: "globalAskShortcutAccelerator" },
    usualAccelerator: "Alt+S",
    run: () => pressed.push("ask"),
    emitStatusChanged: ({ registrationError }) => told.push(registrationError),
  });
  meeting.syncShortcutRegistration();
  // `meeting` holds Alt+J since the sync above, so `ask` is refused and reports the first entry of
  // `told`.
  ask.updateShortcutSettings({ accelerator: "Alt+J" });
  // `meeting` drops Alt+J and takes Alt+M before it goes through its siblings. `ask` still carries
  // an error, so it syncs again, gets Alt+J and reports null.
  meeting.updateShortcutSettings({ accelerator: "Alt+M" });
  expect(told).toEqual(["Alt+J is already used by another Korvel shortcut.", null]);
  platform.shortcuts.press("Alt+J");
  platform.shortcuts.press("Alt+M");
  expect(pressed).toEqual(["ask", "join"]);
  rmSync(folder, { recursive: true });
});
