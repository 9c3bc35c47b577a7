/*
 * Tests how a permission to record is obtained, first through requestRecordingPermission alone,
 * then through the two controls on a page. setUp fakes the platform and the host's answers, while
 * `asked` and `opened` gather what reached the host and window.open. Both lists are emptied before
 * each test, so within one test they add up.
 */
import "@/client/testing/desktop-host";
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import type { PermissionState } from "@/shared/bridge/payloads/meetings";
import { AudioCapturePermissionControl } from "./audio-capture-permission-control";
import { DefaultInputDeviceControl } from "./default-input-device-control";
import { requestRecordingPermission } from "./request-recording-permission";

const MAC = "Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)";
const WINDOWS = "Mozilla/5.0 (Windows NT 10.0; Win64; x64)";
const MAC_MICROPHONE = "x-apple.systempreferences:com.apple.preference.security?Privacy_Microphone";

/** What the host was asked, in order. */
let asked: string[] = [];
/**
 * Addresses handed to window.open, which is mocked so that no settings page really opens.
 */
let opened: unknown[] = [];

/** Each status read takes the next state, the last one for good; an error fails it. */
function setUp(userAgent: string, states: (PermissionState | Error)[], isGranted: boolean) {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
  // A copy, since shift() below would otherwise empty the caller's array.
  const left = [...states];
  desktopHost.answer("get-permissions-status", () => {
    asked.push("status");
    // With ["denied", "granted"] the first read takes "denied" and the second "granted". The last
    // entry is never shifted off, so every later read gets it again.
    const state = left.length > 1 ? left.shift() : left[0];
    // An empty list fails the read as well, just as an Error in the list does.
    if (state === undefined || state instanceof Error) throw state ?? new Error("No state");
    return { audioCapture: state, microphone: state };
  });
  for (const channel of ["request-audio-capture-permission", "request-microphone-permission"] as const) {
    desktopHost.answer(channel, () => {
      asked.push(channel);
      return isGranted;
    });
  }
}

beforeEach(() => {
  [asked, opened] = [[], []];
  vi.spyOn(window, "open").mockImplementation((address) => {
    opened.push(address);
    return null;
  });
  desktopHost.answer("is-transcription-available", () => true);
  desktopHost.answer("get-default-input-device", () => ({ name: "Desk microphone" }));
});

const BROKEN = new Error("The host is busy");

// Each row holds a name, the user agent, the states read in turn, the host's answer to the
// request, the expected result and the pages opened. In the third row the request answers false,
// yet the second read finds "granted", so no page opens.
test.each([
  ["asks nobody for what is granted", MAC, ["granted"], false, "granted", []],
  ["opens no settings when the user allows it", MAC, ["unknown"], true, "granted", []],
  ["believes a status that is granted by then", MAC, ["denied", "granted"], false, "granted", []],
  ["leads to the settings when the system refuses", MAC, ["denied"], false, "denied", [MAC_MICROPHONE]],
  ["leads there when the host can't tell", MAC, [BROKEN], false, "not-determined", [MAC_MICROPHONE]],
  [
    "knows the pages of Windows",
    WINDOWS,
    ["restricted"],
    false,
    "restricted",
    ["ms-settings:privacy-microphone"],
  ],
] as const)("a request %s", async (_, userAgent, states, isGranted, expected, pages) => {
  // The spread turns the readonly tuple that `as const` makes into the mutable array that setUp
  // takes.
  setUp(userAgent, [...states], isGranted);
  expect(await requestRecordingPermission("microphone")).toBe(expected);
  expect(opened).toEqual(pages);
  // A first read of "granted" must end the request there, before the channel that may prompt the
  // user.
  if (states[0] === "granted") expect(asked).toEqual(["status"]);
});

test("Windows has no settings for system audio, and a caller may go without them", async () => {
  setUp(WINDOWS, ["denied"], false);
  expect(await requestRecordingPermission("audioCapture")).toBe("denied");
  setUp(MAC, ["denied"], false);
  expect(await requestRecordingPermission("audioCapture", false)).toBe("denied");
  // Covers both calls, as nothing empties the list between them: the first finds no page for its
  // platform, the second is kept from its page by the `false`.
  expect(opened).toEqual([]);
});

/**
 * Keeps a separate status for each control, as a parent would, so that an answer to one shows
 * there alone.
 */
function Controls({ initial }: { readonly initial: PermissionState }) {
  const [microphone, setMicrophone] = useState<PermissionState | null>(initial);
  const [audio, setAudio] = useState<PermissionState | null>(initial);
  return (
    <>
      <DefaultInputDeviceControl permissionStatus={microphone} onPermissionStatusChanged={setMicrophone} />
      <AudioCapturePermissionControl permissionStatus={audio} onPermissionStatusChanged={setAudio} />
    </>
  );
}

test("what a policy forbids isn't shown as allowed, and a granted microphone is named", async () => {
  // Status reads stay "restricted" while requests answer true, so the click below is granted by
  // the request's answer alone.
  setUp(MAC, ["restricted"], true);
  await openView(<Controls initial="restricted" />);
  await expect.element(page.getByRole("img", { name: "Access allowed" })).not.toBeInTheDocument();

  await page.getByRole("button", { name: "Allow access to the microphone" }).click();
  const link = page.getByRole("link", { name: "Desk microphone" });
  await expect.element(link).toHaveAttribute("href", "x-apple.systempreferences:com.apple.preference.sound");
  await expect.element(page.getByRole("button", { name: "Allow access to system audio" })).toBeVisible();

  // The host pushes the new device, and the name must follow without a click or a new request.
  desktopHost.tell("default-input-device-changed", { name: "Headset" });
  await expect.element(page.getByRole("link", { name: "Headset" })).toBeVisible();
});

test("a machine that can't record says so, and asks the system for nothing", async () => {
  desktopHost.answer("is-transcription-available", () => {
    asked.push("available");
    return false;
  });
  // The host would grant access if asked, so only the control's own check can keep requests out of
  // `asked`.
  setUp(MAC, ["denied"], true);
  await openView(<Controls initial="denied" />);
  // The click waits until availability has been asked for, as the refusal rests on that answer.
  await vi.waitFor(() => expect(asked).toEqual(["available"]));
  await page.getByRole("button", { name: "Allow access to system audio" }).click();
  await expect.element(page.getByText("Audio Capture Not Supported")).toBeVisible();
  await expect.element(page.getByText(/requires macOS 14.2 or later/)).toBeVisible();
  expect(asked).toEqual(["available"]);
});
