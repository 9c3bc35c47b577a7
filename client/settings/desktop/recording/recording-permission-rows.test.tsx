/*
 * Tests that the permission rows catch up with a change made outside the client. The host first
 * reports the microphone as denied, then as granted, and the open row must go from its access
 * button to the name of the device.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import { RecordingPermissionRows } from "./recording-permission-rows";

test("what was allowed in the system's settings shows once the window has the focus again", async () => {
  desktopHost.answer("is-transcription-available", () => true);
  desktopHost.answer("get-default-input-device", () => ({ name: "Desk microphone" }));
  desktopHost.answer("get-permissions-status", () => ({ microphone: "denied", audioCapture: "granted" }));
  await openView(<RecordingPermissionRows />);
  const microphone = page.getByRole("group", { name: "Microphone" });
  await expect.element(microphone.getByRole("button", { name: /Allow access/ })).toBeVisible();

  // The new answer alone doesn't reach the view; the focus event below has to make it ask again.
  desktopHost.answer("get-permissions-status", () => ({ microphone: "granted", audioCapture: "granted" }));
  window.dispatchEvent(new Event("focus"));
  await expect.element(microphone.getByText("Desk microphone")).toBeVisible();
});
