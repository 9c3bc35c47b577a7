/*
 * Takes one page from an older build to a newer one, then to the release candidate and back. The
 * releases on offer are changed from outside while the page is open, and the version button in the
 * profile settings tells which build is running.
 */
import type { Page } from "@playwright/test";
import { expect, openAs, test, type World } from "./world";

/**
 * Only what is to change needs to be sent. The second call names no flags, yet the test goes on to
 * choose the release candidate, so client_rc has to outlast it.
 */
function change(world: World, state: object) {
  return fetch(`${world.address}/trial-desk/state`, {
    method: "PATCH",
    headers: { "content-type": "application/json" },
    body: JSON.stringify(state),
  });
}

const version = (page: Page, name: string) =>
  page.getByRole("button", { name: `Korvel ${name}`, exact: true });

test("a newer build is there after a reload, and the release candidate for whoever chooses it", async ({
  browser,
  world,
}) => {
  await change(world, { flags: { client_rc: true }, releases: { web: "2.0.0" } });
  const page = await openAs(browser, world, "Ben Okafor", "/settings/account/profile");
  await expect(version(page, "2.0.0")).toBeVisible();

  await change(world, { releases: { web: "2.1.0", web_candidate: "3.0.0" } });
  // Five minutes later.
  await page.evaluate(() => {
    // Zero is the beginning of 1970, so the last check looks long past.
    const longAgo = { checkedAt: 0, requestingVersion: "2.0.0", servedVersion: null, servedChannel: null };
    localStorage.setItem("korvel-served-release", JSON.stringify(longAgo));
  });
  // Every try sends the focus event again, and the short timeout ends a try that came too early.
  await expect(async () => {
    await page.evaluate(() => window.dispatchEvent(new Event("focus")));
    await expect(page.getByText("New version available")).toBeVisible({ timeout: 1000 });
  }).toPass();
  await page.getByRole("button", { name: "Reload", exact: true }).click();
  await version(page, "2.1.0").click();
  await page.getByRole("menuitemcheckbox", { name: "Release candidate" }).click();
  await expect(version(page, "3.0.0")).toBeVisible();

  // From the first load on, at any address.
  await page.goto(`${world.address}/home`);
  await expect(page).toHaveURL(/korvel_rc=1/);
  await page.goto(`${world.address}/settings/account/profile`);
  await version(page, "3.0.0").click();
  // Asking for a checked entry proves that the choice was kept; the click then takes it back, and
  // 2.1.0 returns.
  await page.getByRole("menuitemcheckbox", { name: "Release candidate", checked: true }).click();
  await expect(version(page, "2.1.0")).toBeVisible();
});
