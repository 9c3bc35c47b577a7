/*
 * Checks, against a faked desktop host, that a running recording holds back the adding of an
 * account. The user first declines to end it and nothing happens; once the recording has stopped,
 * the same button goes through.
 */
import "@/client/testing/desktop-host";
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import { useAccountSessions } from "./use-account-sessions";

/**
 * With `enabled: false` the accounts aren't read, so the host needs no answer for them.
 */
function AddWorkspace() {
  const { addAccount } = useAccountSessions({ enabled: false });
  return (
    <button type="button" onClick={() => addAccount()}>
      Add workspace
    </button>
  );
}

// The recording is known outside the component, so it would otherwise last into a next test.
afterEach(() => desktopHost.tell("ongoing-recording-stopped"));

test("another workspace is added only once the user has let their recording end", async () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  desktopHost.answer("computer-use:get-activity", () => null);
  await openView(<AddWorkspace />, { user: {} });
  desktopHost.tell("ongoing-recording-created", {
    recordingId: "recording_1",
    organizationId: "org_1",
    canvasId: "memo_1",
    chatId: "chat_1",
    startTime: "2027-01-08T09:00:00Z",
    calendarEvent: null,
    triggerProcess: null,
    startedFromNotification: false,
    language: null,
  });
  const add = page.getByRole("button", { name: "Add workspace" });
  await add.click();
  await page.getByRole("button", { name: "Keep recording" }).click();
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  // Neither the login page nor the message to the host: `addAccount` returns before both.
  expect([open.mock.calls.length, desktopHost.heard("begin-add-account").length]).toEqual([0, 0]);

  desktopHost.tell("ongoing-recording-stopped");
  // No recording and no computer use are left to ask about, so the window opens without a
  // question.
  await add.click();
  await expect.poll(() => open.mock.calls.length).toBe(1);
});
