/*
 * Restores an old version of a canvas on Ana's page while Ben has it open and has just added
 * words. Ben's page shows the outcome both times: first the old text without his words, then,
 * after a single undo by Ana, the newer text with them.
 */
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test } from "./world";

test("an older text comes back for everybody while somebody writes, and one undo takes that back", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  // Both start from the same loaded text. "Forty" marks the present version and "twenty" the older
  // one.
  for (const page of [ana, ben]) await expect(page.getByText("with forty teams")).toBeVisible();
  await ben.getByRole("heading", { name: "Open questions" }).click();
  await ben.keyboard.press("End");
  await ben.keyboard.type(" of today");

  await ana.getByRole("button", { name: "Version history" }).click();
  // What Ben has just written is a version already.
  await expect(ana.getByRole("button", { name: /Ben Okafor · just now/ })).toBeVisible();
  await ana.getByRole("button", { name: /v42 •/ }).click();
  await ana.getByRole("button", { name: "Restore this version" }).click();
  await expect(ben.getByText("with twenty teams")).toBeVisible();
  // The exact name matters: without it the heading "Open questions of today" would match too, and
  // Ben's words could still be there.
  await expect(ben.getByRole("heading", { name: "Open questions", exact: true })).toBeVisible();

  // The text takes keys again once the dialog has gone.
  await expect(ana.getByRole("dialog")).toHaveCount(0);
  await expect(ana.getByRole("textbox", { name: "Document" })).toBeFocused();
  await ana.keyboard.press("ControlOrMeta+z");
  await expect(ben.getByText("with forty teams")).toBeVisible();
  // The same undo brings back Ben's words as well, though he typed them and Ana pressed the keys.
  await expect(ben.getByRole("heading", { name: "Open questions of today" })).toBeVisible();
});
