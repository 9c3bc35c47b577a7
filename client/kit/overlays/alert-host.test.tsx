/*
 * Drives alerts in a real browser, from the call that asks for one, through the mounted host, to
 * the promise the caller awaits. A small component hands the hook's functions to the test, which
 * then answers by mouse or keyboard. A promise that gives true stands for a confirmed alert, false
 * for a dismissed one. Actions under test are settled by hand, so that the time in which they are
 * pending can be looked at.
 */
import { createStore, Provider } from "jotai";
import { useEffect } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { AlertHost } from "./alert-host";
import { useAlert } from "./global-alert";

type Alerts = ReturnType<typeof useAlert>;

function Caller({ onReady }: { onReady: (alerts: Alerts) => void }) {
  const alerts = useAlert();
  useEffect(() => {
    onReady(alerts);
  });
  return null;
}

/**
 * A store of its own for each call keeps an alert left open by one test out of the next.
 */
async function renderAlerts() {
  const ready: Alerts[] = [];
  const screen = await render(
    <Provider store={createStore()}>
      <Caller onReady={(alerts) => ready.push(alerts)} />
      <AlertHost />
    </Provider>,
  );
  // The effect has no dependency list and pushes again after later renders. Tests keep the
  // functions of the first render throughout.
  const [alerts] = ready;
  if (!alerts) throw new Error("The caller didn't render");
  return { screen, ...alerts };
}

test("confirming twice runs the action once, and the alert waits for it", async () => {
  const { screen, showDestructiveAlert } = await renderAlerts();
  let finish = () => {};
  // `finish` does nothing until the action has been called, so the test may call it only after the
  // confirming click.
  const onConfirm = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)));
  const answer = showDestructiveAlert("Delete it?", { onConfirm, confirmPendingLabel: "Deleting" });

  await userEvent.dblClick(screen.getByRole("button", { name: "Delete" }));
  await expect.element(screen.getByRole("button", { name: "Deleting" })).toBeDisabled();
  // Escape asks the host to cancel, which it ignores while the action is pending.
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("alertdialog")).toBeVisible();
  finish();

  expect(await answer).toBe(true);
  expect(onConfirm).toHaveBeenCalledOnce();
  await expect.element(screen.getByRole("alertdialog")).not.toBeInTheDocument();
});

test("an action that fails leaves the alert open for another try, and is reported", async () => {
  const reported = vi.spyOn(crashReporter, "captureException").mockReturnValue(undefined as never);
  const { screen, showConfirmAlert } = await renderAlerts();
  let fail = () => {};
  // The first promise is made here, not at the click, so `fail` is ready at once. The second call
  // succeeds.
  const onConfirm = vi
    .fn()
    .mockReturnValueOnce(new Promise((_, reject) => (fail = () => reject(new Error("offline")))))
    .mockResolvedValueOnce(undefined);
  const answer = showConfirmAlert("Publish?", { onConfirm });

  const confirm = screen.getByRole("button", { name: "Confirm" });
  await userEvent.click(confirm);
  await expect.element(confirm).toBeDisabled();
  fail();
  // The Enter below goes to whatever has the focus, so wait until the button has it again.
  await expect.element(confirm).toHaveFocus();
  expect(reported).toHaveBeenCalledOnce();
  await userEvent.keyboard("{Enter}");
  expect(await answer).toBe(true);
  reported.mockRestore();
});

test("an alert asked for by another's action can be answered, and outlives that action", async () => {
  const { screen, showConfirmAlert, showAlert } = await renderAlerts();
  const inner: Promise<boolean>[] = [];
  const outer = showConfirmAlert("Share the canvas?", {
    onConfirm: async () => {
      await showConfirmAlert("With guests too?", { confirmLabel: "With guests" });
      // Kept in an array rather than awaited: awaiting it would hold the outer action, and so
      // `outer`, until "Shared" is answered.
      inner.push(showAlert("Shared"));
    },
  });
  await userEvent.click(screen.getByRole("button", { name: "Confirm" }));
  await userEvent.click(screen.getByRole("button", { name: "With guests" }));
  expect(await outer).toBe(true);

  await expect.element(screen.getByRole("alertdialog", { name: "Shared" })).toBeVisible();
  // An alert of type "info" has no cancel button, which leaves one.
  expect(screen.getByRole("button").all()).toHaveLength(1);
  await userEvent.keyboard("{Escape}");
  expect(await inner[0]).toBe(false);
});

test("keys answer an alert that names them", async () => {
  const { showConfirmAlert } = await renderAlerts();
  const confirmed = showConfirmAlert("Send?", {
    confirmShortcut: "mod-enter",
    secondaryShortcut: "backspace",
  });
  await expect.poll(focusedRole).toBe("alertdialog");
  // Enter alone matches neither shortcut here. With Control it becomes "mod-enter" and confirms.
  await userEvent.keyboard("{Enter}{Control>}{Enter}{/Control}");
  expect(await confirmed).toBe(true);
  const cancelled = showConfirmAlert("Send?", { confirmShortcut: "enter", secondaryShortcut: "backspace" });
  await expect.poll(focusedRole).toBe("alertdialog");
  await userEvent.keyboard("{Backspace}");
  expect(await cancelled).toBe(false);
});

function focusedRole(): string | null | undefined {
  return document.activeElement?.getAttribute("role");
}

test("a name without a blank is read whole", async () => {
  const { screen, showAlert } = await renderAlerts();
  // 31 characters four times over: 124 without a place to break the line.
  const name = "board_report_with_all_comments_".repeat(4);
  void showAlert(name, { description: name });
  const alert = screen.getByRole("alertdialog");
  await expect.element(alert).toBeVisible();
  const { scrollWidth, clientWidth } = alert.element();
  // Text that stuck out sideways would make `scrollWidth` the larger, even where it is clipped.
  expect(scrollWidth).toBe(clientWidth);
});
