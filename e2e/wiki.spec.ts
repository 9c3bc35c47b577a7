/*
 * Uses the wiki as a way to canvases: a new section brings a first page that a colleague can find,
 * and a claim contested in the wiki shows as contested in the page it comes from.
 */
import { expect, openAs, signIn, test } from "./world";

test("a wiki gets a section with its first page, which everybody finds", async ({
  browser,
  page: ana,
  world,
}) => {
  // Wide enough for what changed lately to stand beside the pages.
  await ana.setViewportSize({ width: 1440, height: 900 });
  await signIn(ana, world, "Ana Ruiz");
  await ana.getByRole("link", { name: "Wiki", exact: true }).click();
  await expect(ana.getByRole("heading", { name: "How Northwind works" })).toBeVisible();

  await ana.getByRole("button", { name: "Add a section" }).click();
  await ana.getByLabel("Section name").fill("Partners");
  await ana.getByLabel("First page title").fill("Lumen");
  await ana.keyboard.press("Enter");
  // The new page must be open before Ben starts, since his address is compared with Ana's in the
  // end.
  await ana.waitForURL("**/m/**");
  await expect(ana.getByRole("navigation", { name: "breadcrumb" })).toContainText("Lumen");

  const ben = await openAs(browser, world, "Ben Okafor", "/wiki");
  const section = ben.getByRole("region", { name: "Partners", exact: true });
  // The section is opened in full first; the link is then looked for on the whole page.
  await section.getByRole("button", { name: "All" }).click();
  await ben.getByRole("link", { name: "Lumen", exact: true }).click();
  await expect(ben).toHaveURL(ana.url());
});

test("a claim contested in the wiki is contested in its page", async ({ page: ana, world }) => {
  await ana.setViewportSize({ width: 1440, height: 900 });
  await signIn(ana, world, "Ana Ruiz", "/wiki");
  // The optional beginning lets this find the claim both before and after it is contested. The two
  // ends of the pattern keep out list items that hold more text.
  const claim = ana.getByRole("listitem").filter({ hasText: /^(Contested: )?Two sites join in February$/ });
  await claim.hover();
  await claim.getByRole("button", { name: "Contest claim" }).click();
  // The button turns into its opposite and can be pressed again, and only then is the link
  // followed.
  await expect(claim.getByRole("button", { name: "Restore claim" })).toBeEnabled();
  await claim.getByRole("link", { name: "Contested: Two sites join in February" }).click();
  await ana.waitForURL("**/m/**");
  await expect(ana.getByText("2 contested", { exact: true })).toBeVisible();
});
