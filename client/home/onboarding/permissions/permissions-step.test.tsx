/*
 * Runs the permissions step in a browser page against a fake desktop host whose answers the tests
 * swap as they go. A focus event makes the page ask for the permissions again, which is how the
 * tests play a user coming back from the system's settings. They cover the heading that follows
 * the permissions, a late answer that meets a newer grant, and going on with nothing allowed.
 */
import "@/client/testing/desktop-host";
import { Outlet } from "@tanstack/react-router";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import type { RecordingPermissions } from "@/shared/bridge/payloads/meetings";
import { PermissionsStep } from "./permissions-step";

const NOTHING: RecordingPermissions = { microphone: "denied", audioCapture: "denied" };
/**
 * The one pair for which the step shows its thanks; a single "denied" brings back the other title.
 */
const ALL: RecordingPermissions = { microphone: "granted", audioCapture: "granted" };
const THANKS = "Thanks for trusting us, your privacy is important to us";

// Every test starts with a host that can transcribe and has a microphone, but has granted nothing.
beforeEach(() => {
  fakeService();
  desktopHost.answer("is-transcription-available", () => true);
  desktopHost.answer("get-default-input-device", () => ({ name: "Desk microphone" }));
  desktopHost.answer("get-open-at-login", () => false);
  desktopHost.answer("get-permissions-status", () => NOTHING);
});

/**
 * The search is appended as it is, so it has to bring its own question mark, as in
 * "?setupOrg=true".
 */
function openStep(search = "") {
  return openView(<Outlet />, {
    address: `/onboarding/permissions${search}`,
    user: { timezone: "Europe/Oslo", organization: { id: "org_1", name: "Northwind" } },
    pages: {
      "/onboarding/permissions": { component: PermissionsStep },
      "/onboarding/connect": {},
      "/onboarding/org/create": {},
      "/onboarding/profile": {},
    },
  });
}

const heading = (name: string) => page.getByRole("heading", { name });

test("what was allowed in the system's settings shows when the user comes back, and so does what was taken", async () => {
  await openStep();
  await expect.element(page.getByRole("button", { name: "Allow access to the microphone" })).toBeVisible();
  await expect.element(heading("Turn conversations into action")).toBeVisible();

  desktopHost.answer("get-permissions-status", () => ALL);
  window.dispatchEvent(new Event("focus"));
  await expect.element(heading(THANKS)).toBeVisible();
  await expect.element(page.getByText("Desk microphone")).toBeVisible();

  // Only one of the two is taken back, which is enough, since the title needs both.
  desktopHost.answer("get-permissions-status", () => ({ ...ALL, audioCapture: "denied" }));
  window.dispatchEvent(new Event("focus"));
  await expect.element(heading("Turn conversations into action")).toBeVisible();
});

test("an older answer of the host doesn't take back what was just allowed", async () => {
  // Replaced at once, because a promise runs its executor synchronously.
  let answerLate = () => {};
  const late = new Promise<RecordingPermissions>((resolve) => {
    answerLate = () => resolve(NOTHING);
  });
  await openStep();
  const allow = page.getByRole("button", { name: "Allow access to the microphone" });
  await expect.element(allow).toBeVisible();
  const ask = vi.fn(() => late);
  desktopHost.answer("get-permissions-status", ask);
  window.dispatchEvent(new Event("focus"));
  // The request must have reached the slow answer before the next line swaps it, or nothing would
  // arrive late.
  await vi.waitFor(() => expect(ask).toHaveBeenCalled());
  // The status still says denied, so the microphone can only show as allowed through the request
  // that the click makes.
  desktopHost.answer("get-permissions-status", () => NOTHING);
  desktopHost.answer("request-microphone-permission", () => true);
  await allow.click();
  await expect.element(page.getByText("Desk microphone")).toBeVisible();
  // Now the old "denied" arrives, after the grant.
  answerLate();
  // What the page heard before is drawn by then.
  await appBridge.invoke("get-open-at-login");
  await page.getByRole("switch", { name: "Open at login" }).click();
  await expect.element(page.getByRole("switch", { name: "Open at login" })).toBeChecked();
  // Had the late answer won, the button that asks for access would be back in place of the
  // device's name.
  await expect.element(page.getByText("Desk microphone")).toBeVisible();
});

test("whoever allows nothing goes on all the same", async () => {
  // With setupOrg the way back leads to creating the organisation instead of to the profile.
  const { address } = await openStep("?setupOrg=true");
  await expect
    .element(page.getByRole("link", { name: "Back" }))
    .toHaveAttribute("href", "/onboarding/org/create");
  await page.getByRole("switch", { name: "Open at login" }).click();
  await expect.element(page.getByRole("switch", { name: "Open at login" })).toBeChecked();
  expect(desktopHost.heard("set-open-at-login").at(-1)).toEqual({ openAtLogin: true });
  await page.getByRole("link", { name: "Continue" }).click();
  await expect.poll(address).toBe("/onboarding/connect");
});
