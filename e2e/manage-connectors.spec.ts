/*
 * Follows two decisions of an admin about connectors: one is switched off for everybody, and
 * another, which the admin shares, is opened to a bot. The colleague's window opens only after the
 * switch has turned, so it loads the new state.
 */
import { expect, openAs, signIn, test } from "./world";

test("an admin switches a connector off for everyone, and lets a bot use what somebody shares", async ({
  page,
  world,
  browser,
}) => {
  await signIn(page, world, "Ana Ruiz", "/settings/admin/connections");
  await page.getByPlaceholder("Search connectors...").fill("jira");
  const jira = page.getByRole("switch", { name: "Enable Jira" });
  await jira.click();
  await expect(jira).not.toBeChecked();
  const ben = await openAs(browser, world, "Ben Okafor", "/settings/account/connections?query=jira");
  // The name must still show as plain text. Waiting for it also proves that the list has loaded
  // before the button's absence is checked.
  await expect(ben.getByText("Jira", { exact: true })).toBeVisible();
  // A connector that can't be set up opens nothing.
  await expect(ben.getByRole("button", { name: "Jira", exact: true })).toHaveCount(0);

  await page.getByRole("link", { name: "Bots", exact: true }).click();
  await page.getByRole("button", { name: "Actions for Triage" }).click();
  await page.getByRole("menuitem", { name: "Manage connectors..." }).click();
  const dialog = page.getByRole("dialog", { name: "Manage connectors" });
  await dialog.getByRole("switch", { name: "Use Sentry shared by Ana Ruiz" }).click();
  await dialog.getByRole("button", { name: "Done" }).click();
  await page.getByRole("link", { name: "Triage", exact: true }).click();
  await expect(page.getByRole("region", { name: "Connectors" }).getByLabel("Sentry")).toBeVisible();
});
