/*
 * Renders the Computer Use card in a browser page against a scripted host and checks what a person
 * sees. The tests answer the bridge channels through `desktopHost`, open the card with its feature
 * flag on, and then act through roles and labels. Answers have to be in place before `open`, since
 * the card asks for its settings as soon as it mounts; a later answer for the same channel takes
 * over for the next request.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";
import { ComputerUseSettingsCard } from "./computer-use-settings-card";

const NOTHING_GRANTED = {
  accessibility: false,
  screenRecording: false,
  screenRecordingRestartRequired: false,
};

/**
 * Settings with the switch on. What a test names is laid over the refusals, so `on({
 * accessibility: true })` still has both screen recording fields false.
 */
const on = (permissions: Partial<typeof NOTHING_GRANTED> = {}): ComputerUseSettings => ({
  enabled: true,
  permissions: { ...NOTHING_GRANTED, ...permissions },
});

const open = () => openView(<ComputerUseSettingsCard />, { features: { local_computer_use: true } });

const toggle = () => page.getByRole("switch", { name: "Computer use" });
const settingsButton = (permission: string) =>
  page.getByRole("button", { name: `Open Settings: ${permission}` });

test("the permissions are set up one after the other, up to the restart", async () => {
  desktopHost.answer("computer-use:get-settings", () => ({ enabled: false, permissions: null }));
  desktopHost.answer("computer-use:set-enabled", ({ enabled }) =>
    enabled ? on() : { enabled: false, permissions: null },
  );
  const asked: string[] = [];
  desktopHost.answer("computer-use:request-permission", ({ permission }) => {
    asked.push(permission);
    // The restart becomes required with the second request, so the restart button can't show up
    // after the first.
    return on({ accessibility: true, screenRecordingRestartRequired: permission === "screen-recording" });
  });
  // False means that the app stays open, which must free the restart button again.
  desktopHost.answer("computer-use:restart-for-screen-recording", () => false);
  await open();

  await toggle().click();
  // Screen Recording waits until Accessibility is allowed, which the next click brings about.
  await expect.element(settingsButton("Screen Recording")).toBeDisabled();
  await settingsButton("Accessibility").click();
  await expect.element(page.getByLabelText("Accessibility allowed")).toBeVisible();
  await settingsButton("Screen Recording").click();
  const restart = page.getByRole("button", { name: "Restart Korvel" });
  // The user may refuse while a recording runs: it can be asked for again.
  await restart.click();
  await expect.element(restart).toBeEnabled();
  expect(asked).toEqual(["accessibility", "screen-recording"]);
});

test("what the system's settings changed shows once the window has the focus again", async () => {
  desktopHost.answer("computer-use:get-settings", () => on());
  await open();
  // Waits for the first answer to be on screen, so that the new one below can only arrive through
  // the focus event.
  await expect.element(settingsButton("Accessibility")).toBeEnabled();
  desktopHost.answer("computer-use:get-settings", () => on({ accessibility: true, screenRecording: true }));
  window.dispatchEvent(new Event("focus"));
  await expect.element(page.getByLabelText("Screen Recording allowed")).toBeVisible();
});

test("control that can't be stopped keeps the switch on, and says why", async () => {
  desktopHost.answer("computer-use:get-settings", () => on());
  desktopHost.answer("computer-use:set-enabled", () => {
    // The leading `Error: ` is not in the text expected below, as it is stripped before the
    // message is shown.
    throw new Error("Error: Could not confirm that Computer Use control stopped");
  });
  await open();
  await toggle().click();
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent(
      "Korvel could not update Computer Use: Could not confirm that Computer Use control stopped",
    );
  // After the failure the settings are loaded again, and the host still says on.
  await expect.element(toggle()).toBeChecked();
  await expect.element(toggle()).toBeEnabled();
});
