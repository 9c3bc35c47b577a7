/*
 * Follows the update button through a request, the wait for the host and a second try, counting
 * what the host has heard.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { desktopHost } from "@/client/testing/desktop-host";
import { ForceUpgradePage } from "./force-upgrade-page";

test("an update is asked for once, and again after the host found none", async () => {
  await render(<ForceUpgradePage />);
  const update = page.getByRole("button", { name: "Update Now" });
  await update.click();
  await expect.element(update).toBeDisabled();
  await expect.element(page.getByRole("status")).toHaveTextContent("Installing update...");
  expect(desktopHost.heard("force-install-update")).toHaveLength(1);

  // The host's own dialog has been closed.
  window.dispatchEvent(new Event("focus"));
  // The window's focus event ends the wait, so the button can be used again.
  await expect.element(update).toBeEnabled();
  await update.click();
  // The host's list keeps growing: two means one request for each click.
  expect(desktopHost.heard("force-install-update")).toHaveLength(2);
});
