/*
 * Two people take part in one talk: Ana starts it from the pull request list, and Ben opens it by
 * the path her page ends on.
 */
import { expect, openAs, signIn, test } from "./world";

test("a talk about the pull requests is open to colleagues, who see the same list beside it", async ({
  page,
  world,
  browser,
}) => {
  await signIn(page, world, "Ana Ruiz", "/spaces/pull-requests");
  await expect(page.getByRole("row", { name: "keep-empty-lines" })).toBeVisible();
  await page.getByRole("textbox", { name: "Ask about pull requests..." }).fill("Who reviews these?");
  await page.keyboard.press("Enter");
  await page.waitForURL("**/m/**");

  // The path is read only after the wait above, when Ana's page has gone from the list to the
  // talk.
  const ben = await openAs(browser, world, "Ben Okafor", new URL(page.url()).pathname);
  await expect(ben.getByText("Who reviews these?", { exact: true }).last()).toBeVisible();
  await ben.getByRole("button", { name: "Toggle side panel" }).click();
  await expect(ben.getByRole("row", { name: "rotate-build-keys" })).toBeVisible();
});
