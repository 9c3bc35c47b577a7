/*
 * Types the id of one canvas into another and follows it on a second person's page: there it has
 * become a link, and hovering over it shows the start of the canvas it names. The line is then
 * dragged to the top by its handle. Ana makes the edits and Ben's page is where they are checked,
 * so the text has to reach him.
 */
import { INTERVIEW_NOTES } from "@/service/seeds/documents";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test } from "./world";

test("the id of a canvas becomes a link that shows its beginning, and its line moves by its handle", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  // Both pages must have received the text before anybody types, or the caret and the new line
  // would meet an unfinished document.
  for (const page of [ana, ben]) {
    await expect(page.getByRole("textbox", { name: "Document" })).toContainText("Costs stay");
  }
  const text = ana.getByRole("textbox", { name: "Document" });
  await text.getByText("We open the beta on").click();
  await ana.keyboard.press("Control+End");
  await ana.keyboard.press("Enter");
  await ana.keyboard.type(`Read ${INTERVIEW_NOTES} first`);

  const theirs = ben.getByRole("textbox", { name: "Document" });
  const link = theirs.getByRole("link", { name: INTERVIEW_NOTES });
  await expect(link).toHaveAttribute("href", `${world.address}/m/${INTERVIEW_NOTES}`);
  await link.hover();
  await expect(ben.getByRole("heading", { name: "A talk with a school" })).toBeVisible();

  const line = text.locator("p", { hasText: INTERVIEW_NOTES });
  const top = text.getByText("We open the beta on");
  // The handle belongs to the line under the pointer, so hovering comes before the drag.
  await line.hover({ position: { x: 5, y: 5 } });
  // Two pixels below the upper edge of the first paragraph means a drop before it, not after it.
  await ana.getByRole("button", { name: "Block menu" }).dragTo(top, { targetPosition: { x: 40, y: 2 } });
  await expect(theirs.locator("p").first()).toHaveText(`Read ${INTERVIEW_NOTES} first`);
  // The line has been moved: a copy left at the old place would make the count two.
  await expect(theirs.locator("p", { hasText: INTERVIEW_NOTES })).toHaveCount(1);
});
