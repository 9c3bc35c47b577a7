import type { Page } from "@playwright/test";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test } from "./world";

const card = (page: Page) => page.locator('[data-action-type="issue_create"]');

test("a proposed issue is accepted from its card, and a colleague sees it and takes it back", async ({
  browser,
  world,
}) => {
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  await ben.getByRole("textbox", { name: "Ask Korvel" }).click();
  await ben.keyboard.type("Propose an issue about broken links");
  await ben.keyboard.press("Enter");
  await expect(card(ana)).toContainText("Broken links");

  await card(ben).locator('[data-action="accept"]').click();
  await expect(card(ana)).toContainText("Accepted by ben.okafor@northwind.example");
  await card(ana).locator('[data-action="undo"]').last().click();
  await expect(card(ben).locator('[data-action="accept"]')).toBeVisible();
});
