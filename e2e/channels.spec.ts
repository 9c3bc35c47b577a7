/*
 * Connects a further Slack workspace through the popup in which it is approved, then makes it the
 * default. A second person then opens the same settings in a session of his own and finds the
 * workspace there, but with the switch disabled and no button to refresh. The second half needs
 * the first, since nothing else connects the workspace he looks for.
 */
import type { Page } from "@playwright/test";
import { expect, openAs, signIn, test } from "./world";

const CHANNELS = "/settings/org/channels";

/** A workspace that the sample service has and nobody has connected yet. */
const LABS = "Northwind Labs";

const channel = (page: Page, key: string) => page.locator(`[data-channel-system-key=${key}]`);

test("an admin adds a workspace for everyone, and members can look at it", async ({
  page,
  world,
  browser,
}) => {
  await signIn(page, world, "Ana Ruiz", CHANNELS);
  const slack = channel(page, "slack");
  // The wait begins before the click, because a popup that opens sooner than the wait would be
  // missed.
  const opened = page.waitForEvent("popup");
  await slack.getByRole("link", { name: "Add Slack workspace" }).click();
  const outside = await opened;
  await outside.getByLabel("Workspace").selectOption(LABS);
  await outside.getByRole("button", { name: "Approve" }).click();
  await expect(outside.getByText("Slack is connected")).toBeVisible();
  await expect(slack.getByText(LABS, { exact: true })).toBeVisible();

  await slack.getByRole("button", { name: "Connected" }).last().click();
  await page.getByRole("menuitem", { name: "Make default" }).click();
  // The message names the workspace, which confirms that the last "Connected" button was the one
  // of the new connection.
  await expect(page.getByText(`${LABS} is now default`)).toBeVisible();

  const ben = await openAs(browser, world, "Ben Okafor", CHANNELS);
  const seen = channel(ben, "slack");
  await expect(seen.getByRole("switch", { name: "Auto-join channels" })).toBeDisabled();
  await seen.getByRole("button", { name: "Connected" }).last().click();
  await ben.getByRole("menuitem", { name: "View details" }).click();
  const details = ben.getByRole("dialog", { name: "Connection details" });
  await expect(details.getByText(LABS, { exact: true })).toBeVisible();
  // An absence is true of a dialog that is still empty as well, so the line before waits for its
  // content first.
  await expect(details.getByRole("button", { name: "Refresh data" })).toHaveCount(0);
});
