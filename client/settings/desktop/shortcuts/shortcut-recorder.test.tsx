/*
 * Tests the shortcut recorder through the quick-ask row, with real key presses and clicks in a
 * browser. The test host keeps a status and lists each update it is sent, so a test can check both
 * what the row shows and what was saved. Status and list start anew before each test.
 */
import "@/client/testing/desktop-host";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import type { ShortcutSettings, ShortcutStatus } from "@/shared/bridge/payloads/shortcuts";
import { QuickAskShortcutRow } from "./quick-ask-shortcut-row";

/**
 * Has the default keys of a system other than Windows, so Reset begins disabled.
 */
const USUAL: ShortcutStatus = {
  enabled: true,
  accelerator: "Alt+Shift+S",
  supported: true,
  featureEnabled: true,
  registered: true,
  registrationError: null,
};

let stored: ShortcutStatus;
let updates: ShortcutSettings[];

beforeEach(() => {
  [stored, updates] = [USUAL, []];
  // Fixes the system whatever machine runs the tests: the default is Alt+Shift+S, and keys are
  // shown as words.
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Mozilla/5.0 (X11; Linux x86_64)");
  desktopHost.answer("get-global-ask-shortcut-status", () => stored);
  // An update may hold a single field, so it is merged: { enabled: false } leaves the accelerator
  // as it was.
  desktopHost.answer("set-global-ask-shortcut-settings", (settings) => {
    updates.push(settings);
    stored = { ...stored, ...settings };
    return stored;
  });
});

/**
 * This and the next find the same button by the label it has in either state, so finding one tells
 * whether keys are being recorded.
 */
const change = () => page.getByRole("button", { name: /^Change shortcut/ });
const recording = () => page.getByRole("button", { name: /^Recording shortcut/ });
const reset = () => page.getByRole("button", { name: "Reset" });
const toggle = () => page.getByRole("switch", { name: "Ask Korvel shortcut" });

test("keys are recorded once they make a shortcut, and kept from the page until they are let go", async () => {
  const heard = vi.fn();
  // Listens on the document, where a key press would arrive if the recorder let it through.
  document.addEventListener("keydown", heard);
  await openView(<QuickAskShortcutRow />);
  await expect.element(reset()).toBeDisabled();

  await change().click();
  await expect.element(recording()).toHaveFocus();
  // Modifiers alone, Tab, and Shift with a letter don't make a shortcut, so recording goes on, and
  // Tab must not move the focus.
  await userEvent.keyboard("{Alt}{Shift}{Tab}{Shift>}K{/Shift}");
  await expect.element(recording()).toHaveFocus();
  // K is held and repeats, yet the list of updates below has this shortcut just once.
  await userEvent.keyboard("{Alt>}{Shift>}{k>5/}{/Shift}{/Alt}");
  await expect.element(change()).toHaveAccessibleName("Change shortcut. Current shortcut: Alt Shift K");
  expect(heard).not.toHaveBeenCalled();
  document.removeEventListener("keydown", heard);

  await reset().click();
  await expect.element(reset()).toBeDisabled();
  expect(updates).toEqual([{ accelerator: "Alt+Shift+K" }, { accelerator: "Alt+Shift+S" }]);
});

// Each case ends the recording without new keys. Alt+Shift+S is what is stored already, so
// pressing it saves nothing.
test.each([
  ["Escape", () => userEvent.keyboard("{Escape}")],
  ["the same keys", () => userEvent.keyboard("{Alt>}{Shift>}s{/Shift}{/Alt}")],
  ["a press elsewhere", () => page.getByText("Press a shortcut with").click()],
  ["a second press on the button", () => recording().click()],
])("%s leaves the shortcut as it is", async (_, giveUp) => {
  await openView(<QuickAskShortcutRow />);
  await change().click();
  await expect.element(recording()).toBeVisible();
  await giveUp();
  await expect.element(change()).toBeVisible();
  expect(updates).toEqual([]);
});

test("switched off while it is recorded, a shortcut can't be changed", async () => {
  await openView(<QuickAskShortcutRow />);
  await change().click();
  await toggle().click();
  await expect.element(change()).toBeDisabled();
  // Only the switch is saved; the recording that it broke off adds no update.
  expect(updates).toEqual([{ enabled: false }]);
});

test("the row tells why the keys don't work, and follows what the host says later", async () => {
  const taken = "Alt+Shift+S is already used by another Korvel shortcut.";
  stored = { ...USUAL, registered: false, registrationError: taken };
  await openView(<QuickAskShortcutRow />);
  await expect.element(page.getByText(taken)).toBeVisible();

  // Each case is laid over a status without an error. The empty one is a working shortcut, for
  // which the row goes back to its own description.
  for (const [status, text] of [
    [{ registered: false }, "Shortcut is enabled but not registered."],
    [{ registered: false, enabled: false }, "Shortcut is disabled."],
    [{}, "Open a new Korvel canvas from anywhere."],
  ] as const) {
    desktopHost.tell("global-ask-shortcut-status-changed", { ...USUAL, ...status });
    await expect.element(page.getByText(text)).toBeVisible();
  }
});

test("settings that can't be loaded or changed say so", async () => {
  desktopHost.answer("get-global-ask-shortcut-status", () => {
    throw new Error("The host is busy");
  });
  desktopHost.answer("set-global-ask-shortcut-settings", () => {
    throw new Error("The host is busy");
  });
  await openView(<QuickAskShortcutRow />);
  await expect.element(page.getByText("Shortcut settings could not be loaded.")).toBeVisible();

  // Without a status the row has no switch, so the host's news must bring one before a change can
  // fail.
  desktopHost.tell("global-ask-shortcut-status-changed", USUAL);
  await toggle().click();
  await expect.element(page.getByText("Sorry, something went wrong").last()).toBeVisible();
  // The change failed, so the switch must still show what the host has.
  await expect.element(toggle()).toBeChecked();
});
