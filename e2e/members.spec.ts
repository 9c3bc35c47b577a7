/*
 * Lets an admin invite somebody and revoke it, look at a member's restrictions, and disable that
 * member. The member has a window open meanwhile, so the last steps switch between two sessions.
 */
import { expect, openAs, test } from "./world";

test("an admin invites people, sees what the assistant may do for one, and shuts one out", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz", "/settings/org/members?invite=true");
  await ana.getByRole("textbox", { name: "Email" }).fill("kim.lee@northwind.example");
  await ana.getByRole("textbox", { name: "Email" }).press("Enter");
  const invitation = ana.getByRole("row", { name: /kim\.lee/ });
  await expect(invitation).toContainText("Pending");
  // No name is given, so the row may hold only one button: a click on a locator that matches
  // several fails.
  await invitation.getByRole("button").click();
  await ana.getByRole("menuitem", { name: "Revoke" }).click();
  await expect(invitation).toContainText("Revoked");

  await ana.getByRole("tab", { name: "Members" }).click();
  await ana.getByRole("link", { name: "Ben Okafor" }).click();
  await ana.getByRole("button", { name: "Restrictions" }).click();
  const restrictions = ana.getByRole("dialog", { name: "Restrictions" });
  await expect(restrictions.getByRole("heading", { name: "No configured restrictions" })).toBeVisible();
  await ana.keyboard.press("Escape");
  await ana.getByRole("link", { name: "Members" }).last().click();

  // Opened before the account is disabled, so that this session starts out valid. The next tab
  // pressed in it must then end at a sign-in link.
  const ben = await openAs(browser, world, "Ben Okafor", "/settings/org/members");
  await expect(ben.getByRole("button", { name: "Actions for Ana Ruiz" })).toBeDisabled();
  await ana.getByRole("button", { name: "Actions for Ben Okafor" }).click();
  await ana.getByRole("menuitem", { name: "Disable..." }).click();
  await ana.getByRole("button", { name: "Disable", exact: true }).click();
  await expect(ana.getByRole("row", { name: /Ben Okafor/ })).toContainText("Disabled");
  await ben.getByRole("tab", { name: "Invitees" }).click();
  await expect(ben.getByRole("link", { name: "Sign in" })).toBeVisible();
});
