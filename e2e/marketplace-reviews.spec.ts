/*
 * Takes two waiting publications through a review, one approved and one rejected with a reason,
 * and then lets the author of the rejected one read that reason. Both decisions are made before
 * the author's window opens. The queue must hold just these two at the start, since it is expected
 * to be empty after them.
 */
import { expect, openAs, signIn, test } from "./world";

test("an admin compares and decides, and the author reads why beside the automation", async ({
  browser,
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", "/agents");
  await page.getByRole("link", { name: "Marketplace reviews, 2 awaiting review" }).click();
  // The list of automations, which names them too, stays in view until the next page's code is there.
  const awaitingReview = page.getByRole("tabpanel", { name: "Needs review" });
  await awaitingReview.getByRole("button", { name: "Release checklist" }).click();
  const instructions = page.getByRole("region", { name: "Instructions" });
  // "insertion" is the role of an ins element, so the sentence has to be marked as added and not
  // merely be somewhere in the instructions.
  await expect(instructions.getByRole("insertion")).toContainText("Post what is left");
  await page.getByRole("button", { name: "Approve", exact: true }).click();
  await page.getByRole("button", { name: "Approve publication" }).click();
  await expect(page.getByText("Approved by Ana Ruiz")).toBeVisible();

  await awaitingReview.getByRole("button", { name: "Competitor news" }).click();
  await expect(page.getByText("New Marketplace listing")).toBeVisible();
  await page.getByRole("button", { name: "Reject", exact: true }).click();
  await page.getByRole("textbox", { name: "Reason" }).fill("Name the pages that it reads.");
  await page.getByRole("button", { name: "Reject publication" }).click();
  await expect(page.getByText("No publications awaiting review")).toBeVisible();

  const ben = await openAs(browser, world, "Ben Okafor", "/agents");
  await ben.getByRole("link", { name: "Competitor news" }).first().click();
  // Without this wait, ben.url() could still be the list's address, which has no "/agents/" to
  // replace.
  await ben.waitForURL("**/agents/*");
  await ben.goto(ben.url().replace("/agents/", "/a/"));
  await ben.getByRole("button", { name: "Rejected" }).click();
  await expect(ben.getByText("Reason: Name the pages that it reads.")).toBeVisible();
});
