/*
 * Covers what people do from the home page: ask a question with a file, type before the composer
 * is there, and deal with a finding and the notifications. The tests care about moments as much as
 * results, such as the focus after a click, an undo that is offered briefly, and a composer that
 * is empty again on return.
 */
import { expect, signIn, stopClock, test } from "./world";

test("a question with a file begins a chat, and the home page is ready for the next one", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ben Okafor");
  const composer = page.getByRole("textbox", { name: "Ask Korvel" });
  // The suggestion fills the composer and moves the focus there. The test types no question of its
  // own before sending.
  await page.getByRole("button", { name: "Draw how it works" }).click();
  await expect(composer).toBeFocused();
  const choosing = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Add files and more" }).click();
  await page.getByRole("option", { name: "Add files" }).click();
  const chooser = await choosing;
  await chooser.setFiles({
    name: "teams.txt",
    mimeType: "text/plain",
    buffer: Buffer.from("Sales, Support"),
  });
  await expect(page.getByText("teams.txt")).toBeVisible();
  await page.getByRole("button", { name: "Send", exact: true }).click();
  await page.waitForURL("**/m/**");
  const messages = page.getByRole("region", { name: "Messages" });
  await expect(messages.getByText("teams.txt")).toBeVisible();
  await expect(messages.getByText("Here is how an invitation becomes an open beta")).toBeVisible();

  // The way back is a link and not a reload, so anything the page still remembered of the sent
  // question would show.
  await page.getByRole("link", { name: "Home", exact: true }).click();
  await expect(composer).toBeEmpty();
  await expect(page.getByText("teams.txt")).toBeHidden();
});

test("what is typed before the home page is there stands in its composer", async ({ page, world }) => {
  await signIn(page, world, "Ben Okafor", "/skills");
  await page.getByRole("link", { name: "Home", exact: true }).click();
  // Nothing is awaited or clicked first, so the keys can arrive before the composer exists. None
  // of them may be lost.
  await page.keyboard.type("Who is on call");
  await expect(page.getByRole("textbox", { name: "Ask Korvel" })).toHaveText("Who is on call");
});

test("a finding is closed, brought back and begun, and the bell tells what is new", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz");
  // A list item around the finding would match the text too. The last match in document order is
  // the innermost.
  const finding = page.getByRole("listitem").filter({ hasText: "Six teams still have no date" }).last();
  await finding.hover();
  // The clock stands still, since the way back is there for seconds only.
  await stopClock(page);
  await finding.getByRole("button", { name: "Close" }).click();
  // A tenth of a second on the stopped clock lets the page's own timers draw the way back without
  // letting it run out.
  await page.clock.runFor(100);
  await finding.getByRole("button", { name: "Undo" }).click();
  await page.clock.resume();
  // The finding has been away and come back, so the pointer is brought over it anew to show its
  // buttons.
  await finding.hover();
  await finding.getByRole("button", { name: "Let's do it" }).click();
  await page.waitForURL("**/m/**");
  await expect(page.getByText("Let's do it.")).toBeVisible();

  const bell = page.getByRole("button", { name: /unread/i });
  await bell.click();
  await expect(page.getByRole("dialog", { name: "Notifications" }).getByRole("listitem")).not.toHaveCount(0);
  await page.keyboard.press("Escape");
  // The bell is found by the word "unread" in its name. Once the notifications have been seen the
  // name changes, and the locator finds nothing.
  await expect(bell).toBeHidden();
});
