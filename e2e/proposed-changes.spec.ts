/*
 * Follows changes that the assistant proposes in a canvas, from their cards to their effect, with
 * two people's windows open at once. One person acts and the other's window has to follow without
 * a reload, which is why both are opened before the first action. The tests cover accepting and
 * undoing an issue, a change that fails, an edit of another canvas, and a comparison with text
 * that has just been altered.
 */
import type { Page } from "@playwright/test";
import { EVERY_CHANGE } from "@/service/seeds/every-change/every-change";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { BETA_REVIEW } from "@/service/seeds/proposed-changes";
import { expect, openAs, test } from "./world";

/**
 * Takes the page as an argument, so that the same card can be looked at in either window. Pressing
 * a button in it works only while the page has a single match.
 */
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
  // The question was asked in the other window, so this also shows that the proposal reaches a
  // colleague.
  await expect(card(ana)).toContainText("Broken links");

  await card(ben).locator('[data-action="accept"]').press("Enter");
  await expect(card(ana)).toContainText("Accepted by ben.okafor@northwind.example");
  // Who works by the keys goes on from this card.
  await expect(card(ben).locator('[data-action="undo"]').last()).toBeFocused();
  // Undone by the colleague and not by the one who accepted it; the first window must offer
  // "accept" again.
  await card(ana).locator('[data-action="undo"]').last().click();
  await expect(card(ben).locator('[data-action="accept"]')).toBeVisible();
});

test("whoever lets an agent make a change sees its work and why it failed, a colleague only who started it", async ({
  browser,
  world,
}) => {
  const change = (page: Page) => page.locator("#action-item-action_item_locked_change");
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${BETA_REVIEW}`);
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${BETA_REVIEW}`);
  await change(ben).locator('[data-action="accept"]').click();
  const activity = (page: Page) => page.getByRole("dialog", { name: "Subagent activity" });
  await change(ana).getByRole("button", { name: "Activity" }).click();
  // The colleague learns who started the work, while the failure itself is read below in the
  // window of the one who accepted.
  await expect(activity(ana)).toContainText("Started by @Ben Okafor");

  await change(ben).getByRole("button", { name: "Error details" }).click();
  await expect(ben.getByRole("dialog", { name: "Error details" })).toContainText("locked the document");
  await ben.keyboard.press("Escape");
  await change(ben).getByRole("button", { name: "Activity" }).click();
  await expect(activity(ben)).toContainText("I couldn't make the change.");
});

test("an accepted edit of another canvas shows at once to whoever has it open, and goes back", async ({
  browser,
  world,
}) => {
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${EVERY_CHANGE}`);
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  // The old sentence must be on screen before the edit is accepted. That proves the colleague's
  // window is open on the target canvas, so the new text can only have come to it live.
  await expect(ana.getByText("Do we keep the old importer for a month?")).toBeVisible();
  const edit = ben.locator('[data-action-type="canvas_edit"]');
  await edit.locator('[data-action="accept"]').click();
  await expect(ana.getByText("Who tells the three teams that the old importer ends")).toBeVisible();
  // Undoing has to bring the old sentence back in the other window as well.
  await edit.locator('[data-action="undo"]').last().click();
  await expect(ana.getByText("Do we keep the old importer for a month?")).toBeVisible();
});

test("an edit is compared with the canvas as a colleague has just left it", async ({ browser, world }) => {
  const text = (page: Page) => page.getByRole("textbox", { name: "Document" });
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  await text(ben).getByText("We open the beta on").click();
  // The click only puts the caret into the text; this takes it to the very end, so that the typed
  // words don't split a sentence.
  await ben.keyboard.press("Control+End");
  await ben.keyboard.type(" And at night?");
  // Once the words show in the other window, they have left the one where they were typed. Only
  // then does the second person leave to open the comparison.
  await expect(text(ana)).toContainText("And at night?");

  await ana.goto(`${world.address}/m/${EVERY_CHANGE}`);
  await ana.locator('[data-action-type="canvas_edit"] [data-action="view-diff"]').click();
  const comparison = ana.getByRole("dialog", { name: "Launch plan" });
  // The edit was proposed before these words were typed, so finding them here shows that the
  // comparison uses the canvas's present text.
  await expect(comparison).toContainText("And at night?");
  await expect(comparison.locator("ins").first()).toHaveText(/^Who tells the three teams/);
});
