/*
 * Runs the update controls in a real browser page against a fake desktop host, which answers
 * requests, sends events and records what it heard. The tests follow an update from offer to
 * restart, the end of a recording before the install, and the release-candidate choice on its way
 * to the host. Update state lives in jotai's default store, which outlives a single test and is
 * therefore reset after each one.
 */
import "@/client/testing/desktop-host";
import { getDefaultStore } from "jotai";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { featuresConfigAtom } from "@/client/core/features/features-store";
import { desktopUpdateDownloadingAtom, desktopUpdateInfoAtom } from "@/client/core/updates/desktop-update";
import { ChangelogDialogProvider } from "@/client/shell/changelog/changelog-dialog-provider";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import { DesktopUpdateRailButton } from "./desktop-update-rail-button";
import { SettingsVersionFooter } from "./settings-version-footer";
import { TopbarUpdateButton } from "./topbar-update-button";
import { UpdateResultToasts } from "./update-result-toasts";
import { WindowUpdates } from "./window-updates";

/**
 * An offer that is not downloaded yet. Spreading it with `updateDownloaded: true` gives the state
 * in which a restart is offered.
 */
const OFFER = { isUsingRC: false, updateDownloaded: false, availableUpdateVersion: "2.0.0" };
const RECORDING = {
  recordingId: "recording_1",
  organizationId: "org_1",
  canvasId: "memo_1",
  chatId: "chat_1",
  startTime: "2027-01-08T09:00:00Z",
  calendarEvent: null,
  triggerProcess: null,
  startedFromNotification: false,
  language: null,
};

afterEach(() => {
  // The recording is ended by the host's event, the two atoms by hand. Left over, a recording
  // would change the dialog's text and a set download flag would disable its trigger.
  desktopHost.tell("ongoing-recording-stopped");
  getDefaultStore().set(desktopUpdateInfoAtom, null);
  getDefaultStore().set(desktopUpdateDownloadingAtom, false);
});

const button = (name: string) => page.getByRole("button", { name });

test("an update is asked for once, shown while it comes, and installed by a restart", async () => {
  desktopHost.answer("get-current-version-info", () => OFFER);
  desktopHost.answer("get-update-download-state", () => ({ isDownloadingUpdate: false }));
  await openView(
    <ChangelogDialogProvider>
      <UpdateResultToasts />
      <WindowUpdates hasToast={false} />
      <DesktopUpdateRailButton />
    </ChangelogDialogProvider>,
    { user: {} },
  );
  const download = button("Download update");
  await expect.element(download).toBeVisible();
  // Both clicks happen on the raw element with nothing awaited between them, so the second comes
  // before the test has seen the button replaced. The host must still hear a single request.
  const element = download.element() as HTMLElement;
  element.click();
  element.click();
  await expect.element(page.getByRole("status", { name: "Downloading update" })).toBeVisible();
  expect(desktopHost.heard("check-for-updates")).toHaveLength(1);

  // The first message ends the download, which would otherwise keep the restart button disabled.
  // The second makes the offer one that is ready to install.
  desktopHost.tell("update-download-state-changed", { isDownloadingUpdate: false });
  desktopHost.tell("update-available", { ...OFFER, updateDownloaded: true });
  await userEvent.click(button("Restart to update"));
  await userEvent.click(button("Update"));
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(desktopHost.heard("install-update")).toHaveLength(1);
  // The host has found a still newer version, and restarts with that.
  desktopHost.tell("update-download-state-changed", { isDownloadingUpdate: true });
  // The downloaded version is still there, yet the flag alone turns "Restart to update" into a
  // disabled button.
  await expect.element(button("Downloading update")).toBeDisabled();

  desktopHost.tell("update-not-available");
  await expect.element(page.getByText("You're running the latest version of Korvel")).toBeVisible();
});

test("a recording ends before the restart, and the dialog can be left when none follows", async () => {
  const installs = () => desktopHost.heard("install-update").length;
  // Later counts are compared with this one, so installs heard earlier do not matter.
  const before = installs();
  // Set directly because `WindowUpdates`, which holds the listener for the host's updates, is not
  // mounted in this test.
  getDefaultStore().set(desktopUpdateInfoAtom, { ...OFFER, updateDownloaded: true });
  desktopHost.tell("ongoing-recording-created", RECORDING);
  await openView(<TopbarUpdateButton />);
  await userEvent.click(button("Update Korvel"));
  await expect.element(page.getByText("Do you want to stop the recording and update?")).toBeVisible();
  // Faked just before the click, so that the dialog's two delays, 2000 ms to the install and 15
  // 000 ms to the unlock, start on the fake clock.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  (page.getByRole("dialog").getByRole("button", { name: "Update" }).element() as HTMLElement).click();
  desktopHost.tell("ongoing-recording-stopped");
  expect(desktopHost.heard("stop-transcription")).toEqual([
    { shouldTriggerAgent: false, shouldNotifyRenderer: false },
  ]);
  // The host has been told to stop the recording, but the install still waits for its timer, even
  // though the recording has already ended.
  expect(installs()).toBe(before);
  // The clock goes on while this waits.
  await vi.waitFor(() => expect(button("Cancel").element()).toBeDisabled());
  await vi.advanceTimersByTimeAsync(2000);
  expect(installs()).toBe(before + 1);
  // The unlock is counted from the start of the update, not from the install. With the 2000 ms
  // above, at least 17 000 ms have passed, which is beyond the limit of 15 000 ms.
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  // Cancel was disabled during the update, so this click succeeds only once the dialog has
  // unlocked itself.
  await userEvent.click(button("Cancel"));
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

test("whoever may have release candidates chooses them in the version's menu, and the host hears of it", async () => {
  await openView(
    <>
      <WindowUpdates hasToast={false} />
      <SettingsVersionFooter />
    </>,
    { features: { client_rc: true } },
  );
  // The name matches in part, so the version number after it does not matter.
  await userEvent.click(button("Korvel"));
  await userEvent.click(page.getByRole("menuitemcheckbox", { name: "Release candidate", checked: false }));
  await expect
    .element(page.getByRole("menuitemcheckbox", { name: "Release candidate", checked: true }))
    .toBeVisible();
  const selection = { userId: "ana", eligible: true, optedIn: true };
  // Only the last message counts, since others may have been sent while the view was starting.
  await expect.poll(() => desktopHost.heard("set-rc-channel-opt-in").at(-1)).toEqual(selection);
  // Another window asks by way of the host.
  desktopHost.tell("rc-channel-opt-in-change-requested", { userId: "ana", optedIn: false });
  await expect.poll(() => desktopHost.heard("set-rc-channel-opt-in").at(-1)?.optedIn).toBe(false);
});

test("the host hears of no channel before it is known who may have release candidates", async () => {
  const selections = () => desktopHost.heard("set-rc-channel-opt-in");
  // Changes only whether the features are verified. `client_rc` stays on throughout.
  const setVerified = (verified: boolean) =>
    getDefaultStore().set(featuresConfigAtom, (state) => ({ ...state, verified }));
  await openView(
    <>
      <WindowUpdates hasToast={false} />
      <SettingsVersionFooter />
    </>,
    { features: { client_rc: true } },
  );
  await expect.element(button("Korvel")).toBeVisible();
  const before = selections().length;
  setVerified(false);
  // Waiting for the plain group, which the footer shows to those who are not eligible, proves that
  // the unverified state was drawn before it is reversed.
  await expect.element(page.getByRole("group", { name: "Application version" })).toBeVisible();
  setVerified(true);
  // The slice must hold exactly one message. Had the host been told `eligible: false` in between,
  // that entry would come first and the comparison would fail.
  await expect.poll(() => selections().slice(before)).toEqual([expect.objectContaining({ eligible: true })]);
});
