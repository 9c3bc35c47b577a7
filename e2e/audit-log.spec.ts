/*
 * Reads the audit log in two ways: on the settings page, filtered by person, and over HTTP with a
 * token made there. The colleague is signed in first, so that there is an entry from today to
 * find. The same request is sent before and after the token is revoked, so the second status shows
 * what revoking does.
 */
import { expect, openAs, signIn, test } from "./world";

test("an admin finds what a colleague did, and a log system reads it with a new token", async ({
  browser,
  page,
  request,
  world,
}) => {
  await openAs(browser, world, "Ben Okafor");
  await signIn(page, world, "Ana Ruiz", "/settings/org/audit-log");
  await page.getByRole("button", { name: "User", exact: true }).click();
  await page.getByPlaceholder("Search people...").fill("okafor");
  await page.getByRole("option", { name: "Ben Okafor" }).click();
  await page.keyboard.press("Escape");
  const newest = page.getByRole("row", { name: /^Today/ }).first();
  await expect(newest).toContainText("signed_in");
  await newest.getByRole("button", { name: "Show raw payload" }).click();
  await expect(page.getByText('"client": "browser"').first()).toBeVisible();

  await page.getByRole("button", { name: "Create API token" }).click();
  await page.getByRole("textbox", { name: "Name", exact: true }).fill("Log archive 2");
  await page.keyboard.press("Enter");
  // Both values are taken from the dialog before it is closed.
  const token = await page.getByRole("textbox", { name: "API token" }).inputValue();
  const address = await page.getByRole("textbox", { name: "API URL" }).inputValue();
  await page.getByRole("button", { name: "Done" }).click();
  const read = () => request.get(`${address}?limit=1000`, { headers: { authorization: `Bearer ${token}` } });
  const { data } = await (await read()).json();
  // Entries are expected oldest first, so the last one is the making of this very token. The limit
  // of 1000 has to reach that far.
  expect(data.at(-1)).toMatchObject({ name: "api_token_created", payload: { token_name: "Log archive 2" } });

  await page.getByRole("button", { name: "Actions for Log archive 2" }).click();
  await page.getByRole("menuitem", { name: "Revoke..." }).click();
  await page.getByRole("button", { name: "Revoke API token" }).click();
  await expect(page.getByText("API token revoked")).toBeVisible();
  expect((await read()).status()).toBe(401);
});
