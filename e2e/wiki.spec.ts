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
  await ana.waitForURL("**/m/**");
  await expect(ana.getByRole("navigation", { name: "breadcrumb" })).toContainText("Lumen");

  const ben = await openAs(browser, world, "Ben Okafor", "/wiki");
  const section = ben.getByRole("region", { name: "Partners", exact: true });
  await section.getByRole("button", { name: "All" }).click();
  await ben.getByRole("link", { name: "Lumen", exact: true }).click();
  await expect(ben).toHaveURL(ana.url());
});
