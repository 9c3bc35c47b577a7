/*
 * Presses the slash twice, once under an open confirm dialog and once after Escape has closed it.
 * Only the second press may navigate, so the shortcut has to look for dialogs when the key is
 * pressed.
 */
import { getDefaultStore } from "jotai";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { alertStateAtom } from "@/client/kit/overlays/global-alert";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ShellShortcuts } from "./shell-shortcuts";

test("a slash leads to the search, but not away from under a question", async () => {
  fakeService();
  const { address } = await openView(<ShellShortcuts />, { address: "/m/memo_1", user: {} });
  const onCancel = () => getDefaultStore().set(alertStateAtom, (alert) => ({ ...alert, isOpen: false }));
  getDefaultStore().set(alertStateAtom, {
    isOpen: true,
    type: "confirm",
    title: "Share it?",
    options: { onCancel },
  });
  const question = page.getByRole("alertdialog");
  await expect.element(question).toBeVisible();
  await userEvent.keyboard("/");
  expect(address()).toBe("/m/memo_1");

  await userEvent.keyboard("{Escape}");
  await expect.element(question).not.toBeInTheDocument();
  await userEvent.keyboard("/");
  // The same key gets through now that the dialog has left the document; "search=true" is the
  // parameter that the shortcut passes along.
  await expect.poll(address).toBe("/canvases?search=true");
});
