/*
 * Runs one canvas in a real browser against a running service: a half-written sentence brings up a
 * suggestion, Tab puts it into the text, and the document search then finds it. The steps depend
 * on each other, since the colon searched for was never typed and comes in with the suggestion.
 */
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test } from "./world";

test("somebody pauses in a sentence, takes over how it could go on, and finds the words again", async ({
  browser,
  world,
}) => {
  const page = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  const text = page.getByRole("textbox", { name: "Document" });
  await text.getByText("We open the beta on").click();
  await page.keyboard.press("Control+End");
  await page.keyboard.press("Enter");
  await page.keyboard.type("We need things such as");
  // Each attempt deletes the last letter and types it again, so the sentence is the same however
  // often the block is repeated.
  await expect(async () => {
    // A machine so busy that a letter comes long after its key makes no suggestion for it.
    await page.keyboard.press("Backspace");
    await page.keyboard.press("s");
    await expect(text.locator(".suggestion-new-content li")).toHaveCount(2, { timeout: 5000 });
  }).toPass();
  await page.keyboard.press("Tab");
  await expect(text.locator(".suggestion-preview")).toHaveCount(0);
  await expect(text.getByText("We need things such as:")).toBeVisible();

  await page.keyboard.press("Control+F");
  await expect(page.getByPlaceholder("Find in document...")).toBeFocused();
  await page.keyboard.type("such as:");
  await expect(page.getByText("1 of 1", { exact: true })).toBeVisible();
  const [bar, firstLine] = [page.getByRole("search"), text.locator("p").first()];
  await expect
    .poll(async () => ((await firstLine.boundingBox())?.y ?? 0) - ((await bar.boundingBox())?.y ?? 0))
    .toBeGreaterThan(40);
  await page.keyboard.press("Escape");
  await expect(text).toBeFocused();
});
