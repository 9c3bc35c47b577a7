import { expect, openAs, test } from "./world";

test("who owns an app's data decides what its users do there", async ({ browser, world }) => {
  const ben = await openAs(browser, world, "Ben Okafor", "/apps");
  await ben.getByRole("link", { name: "Open Launch helpers" }).click();
  const app = ben.frameLocator("iframe").frameLocator("iframe");
  await app.getByRole("button", { name: "Coffee" }).click();
  await expect(app.getByRole("button", { name: "Coffee You" })).toBeVisible();

  const ana = await openAs(browser, world, "Ana Ruiz", "/apps/app_launchcountdown");
  await ana.getByRole("button", { name: "Data store permissions" }).click();
  await ana.getByRole("switch", { name: "helpers accepts new data" }).click();
  await expect(ana.getByText("This app has changed.")).toBeVisible();

  await ben.evaluate(() => window.dispatchEvent(new Event("focus")));
  await ben.getByRole("button", { name: "Reload app" }).click();
  await expect(app.getByRole("button", { name: "Coffee You" })).toBeDisabled();
});
