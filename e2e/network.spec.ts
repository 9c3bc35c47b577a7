/*
 * Enters two domains without a pause, and then checks them in a reloaded page and in a colleague's
 * window, where the switch is disabled.
 */
import { expect, openAs, signIn, test } from "./world";

test("an admin allows two domains in a row, and colleagues find both", async ({ browser, page, world }) => {
  await signIn(page, world, "Ana Ruiz", "/settings/org/network");
  await page.getByLabel("Domain allowlist").click();
  await page.getByRole("option", { name: "Specify manually" }).click();
  await page.getByLabel("input tag").click();
  // A request that carries only one.example doesn't end the wait, so the reload can't come before
  // the second domain is sent. postData() is null for a request without a body, which counts as no
  // match.
  const isStored = page.waitForResponse(
    (response) => response.request().postData()?.includes("two.example") ?? false,
  );
  await page.keyboard.type("one.example\ntwo.example\n");
  await isStored;
  await page.reload();
  await expect(page.getByText("one.example", { exact: true })).toBeVisible();

  const colleague = await openAs(browser, world, "Ben Okafor", "/settings/org/network");
  await expect(colleague.getByText("two.example", { exact: true })).toBeVisible();
  await expect(colleague.getByText("Specify manually")).toBeVisible();
  await expect(colleague.getByRole("switch", { name: "Allow network access" })).toBeDisabled();
});
