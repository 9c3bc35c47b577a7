/*
 * Checks that two tabs of one browser stay with the same account when it is changed in either tab,
 * by a request outside both, or by signing out. The helper finds the sidebar's first button, whose
 * text carries the workspace's name, and the steps compare that text in both tabs.
 */
import type { Page } from "@playwright/test";
import { expect, signIn, test } from "./world";

test("every tab of a browser shows the account that its requests act for", async ({
  page,
  context,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz");
  const other = await context.newPage();
  await other.goto(`${world.address}/skills`);
  await expect(workspaceMenu(other)).toContainText("Northwind");

  await workspaceMenu(page).click();
  await page.getByRole("menuitem", { name: "Add workspace" }).click();
  // The people of each workspace are listed by name, and Ana has an account in both.
  await page.getByText("Ana Ruiz", { exact: true }).nth(1).click();
  await expect(workspaceMenu(page)).toContainText("Halden Freight");
  await expect(workspaceMenu(other)).toContainText("Halden Freight");

  await workspaceMenu(other).click();
  await other.getByRole("menuitem", { name: "Switch workspace" }).click();
  await other.getByRole("menuitem", { name: "Northwind" }).click();
  await expect(workspaceMenu(other)).toContainText("Northwind");
  await expect(workspaceMenu(page)).toContainText("Northwind");

  // A tab that nobody told, for instance because it slept, writes nothing as the new account.
  const activation = { data: { user_id: "user_ana_halden" } };
  // This request shares its cookies with the tabs, so it switches the account without either page
  // taking part.
  await context.request.post(`${world.address}/api/auth/sessions/activate`, activation);
  await page.getByRole("button", { name: "New chat" }).click();
  await expect(workspaceMenu(page)).toContainText("Halden Freight");
  await expect(workspaceMenu(other)).toContainText("Halden Freight");
  // The empty list shows that the click left no chat in the account that the tab has just moved
  // to.
  await expect(page.getByText(/^No \w+ yet$/)).toBeVisible();

  await context.request.post(`${world.address}/api/auth/logout`);
  await page.reload();
  await expect(page.getByText("Sign in", { exact: true })).toBeVisible();
  // This tab isn't reloaded; it has to find out by itself that the session has ended.
  await expect(other.getByText("Sign in", { exact: true })).toBeVisible();
});

function workspaceMenu(page: Page) {
  return page.getByRole("complementary", { name: "Home sidebar" }).getByRole("button").first();
}
