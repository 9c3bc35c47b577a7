/*
 * Covers two ways to a connector: a service that is approved in a popup, and a server that is
 * entered by hand with an address and a key. The second one goes through its whole life, from
 * being added and shared to being deleted, with Ben taking up the share and dropping it in
 * between. The dialog helper keeps the steps within one connector, as buttons such as "Add" or
 * "Share" may stand elsewhere on the page.
 */
import type { Page } from "@playwright/test";
import { expect, openAs, signIn, test } from "./world";

const CONNECTORS = "/settings/account/connections";

/** The dialog of a connector. Toasts are dialogs too. */
const dialog = (page: Page, name: string) => page.getByRole("dialog", { name, exact: true });

test("a service that is approved elsewhere is connected here by itself", async ({ page, world }) => {
  await signIn(page, world, "Mila Novak", CONNECTORS);
  await page.getByRole("button", { name: "Notion", exact: true }).click();
  const opened = page.waitForEvent("popup");
  await dialog(page, "Notion").getByRole("link", { name: "Connect" }).click();
  const outside = await opened;
  await outside.getByRole("button", { name: "Approve" }).click();
  await expect(outside.getByText("Notion is connected")).toBeVisible();
  // Nothing reloads the page here. The click waits for the button, which appears only once the
  // page has learned of the approval by itself.
  await dialog(page, "Notion").getByRole("button", { name: "Disconnect" }).click();
  await expect(page.getByText("Notion disconnected")).toBeVisible();
});

test("a server with a key is added, shared to be read, used by a colleague and deleted", async ({
  page: ana,
  world,
  browser,
}) => {
  await signIn(ana, world, "Ana Ruiz", "/trial-desk");
  // The text filter matches an outer section as well as the ones inside it. The last match in
  // document order is taken, and its input fields hold the sample values.
  const samples = ana.locator("section", { hasText: "Sample services" }).last().locator("input");
  // The order of the fields matters: the first value is used as the address and the second as the
  // key.
  const [address = "", key = ""] = await samples.evaluateAll((fields) =>
    fields.map((field) => (field as HTMLInputElement).value),
  );
  await ana.goto(world.address + CONNECTORS);
  await ana.getByRole("button", { name: "Add Custom MCP Server" }).click();
  await ana.getByLabel("Server Name").fill("Depot");
  await ana.getByLabel("Server URL").fill(address);
  await ana.getByRole("button", { name: "Add header" }).click();
  await ana.getByLabel("Header name").fill("X-Warehouse-Key");
  await ana.getByLabel("Header value").fill(key);
  await ana.getByRole("button", { name: "Add server" }).click();

  await ana.getByRole("button", { name: "Depot", exact: true }).click();
  await ana.getByRole("button", { name: "View technical details" }).click();
  // This text was not typed into the form, so the details must hold more than what Ana has
  // entered.
  await expect(ana.getByText("Delete a box", { exact: true })).toBeVisible();
  await ana.getByRole("button", { name: "Back", exact: true }).click();
  await dialog(ana, "Depot").getByRole("button", { name: "Share", exact: true }).click();
  await ana.getByPlaceholder("Add people or groups").fill("Ben");
  await ana.getByRole("option", { name: /Ben Okafor/ }).click();
  // Ben has been chosen but has not acted yet. The notice is checked before his page is opened,
  // since he adds the share further down.
  await expect(ana.getByText("Nobody has added this share yet.")).toBeVisible();

  const ben = await openAs(browser, world, "Ben Okafor", CONNECTORS);
  await ben.getByRole("button", { name: "Depot", exact: true }).click();
  await expect(dialog(ben, "Depot").getByText("Read only")).toBeVisible();
  await dialog(ben, "Depot").getByRole("button", { name: "Add", exact: true }).click();
  // The click on "Remove" waits until adding has worked, and the return of "Add" shows that the
  // share is still offered to him after he has dropped it.
  await dialog(ben, "Depot").getByRole("button", { name: "Remove" }).click();
  await expect(dialog(ben, "Depot").getByRole("button", { name: "Add", exact: true })).toBeVisible();

  // The sharing view still covers the connector's own page, where "Delete" is found.
  await ana.getByRole("button", { name: "Back", exact: true }).click();
  await dialog(ana, "Depot").getByRole("button", { name: "Delete" }).click();
  // The question has the role of an alertdialog, which a search for the role dialog does not find.
  await ana.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(ana.getByText("Depot deleted")).toBeVisible();
  // Neither among the connectors nor among what she shares.
  await expect(ana.getByText("Depot", { exact: true })).toHaveCount(0);
});
