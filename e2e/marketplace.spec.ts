/*
 * Shows one Marketplace listing from both sides: a colleague previews and installs it, and then an
 * admin takes it off. The order matters, because the listing can't be installed once it is
 * unpublished.
 */
import { expect, openAs, test } from "./world";

test("an automation that others offer is looked at, installed and taken off the Marketplace", async ({
  browser,
  world,
}) => {
  const ben = await openAs(browser, world, "Ben Okafor", "/agents");
  await ben.getByRole("link", { name: "Browse Marketplace" }).click();
  await ben.getByRole("button", { name: "Preview New hire welcome" }).click();
  const listing = ben.getByRole("dialog", { name: "New hire welcome" });
  await expect(listing.getByRole("region", { name: "Instructions" })).toContainText("Greet whoever joined");
  await listing.getByRole("button", { name: "Install for you" }).click();
  await ben.waitForURL("**/a/**");
  await expect(ben.getByLabel("Document")).toContainText("Greet whoever joined this week");
  // Back in the Marketplace, the listing now has to offer the installed automation, so the page
  // must not show what it knew before the installation.
  await ben.goBack();
  await expect(ben.getByRole("link", { name: "Open your automation from New hire welcome" })).toBeVisible();

  const ana = await openAs(browser, world, "Ana Ruiz", "/agents/marketplace?sort_by=install_count");
  await expect(ana.getByText("3 installs")).toBeVisible();
  await ana.getByRole("button", { name: "Manage New hire welcome" }).click();
  await ana.getByRole("menuitem", { name: "Remove from Marketplace" }).click();
  await ana.getByRole("button", { name: "Unpublish", exact: true }).click();
  await expect(ana.getByText("Marketplace listing unpublished")).toBeVisible();
  await expect(ana.getByRole("button", { name: "Preview New hire welcome" })).toHaveCount(0);
  // Another listing that is still there shows that one entry was removed and that the list didn't
  // simply fail to load.
  await expect(ana.getByRole("button", { name: "Preview Customer call brief" })).toBeVisible();
});
