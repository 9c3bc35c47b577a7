/*
 * Walks through two things that a chat asks of a person among its messages: a form to fill in and
 * a service to connect again. Each ends in a message that states the answer or the new connection.
 */
import { OPENING_DAY } from "@/service/seeds/opening-day/opening-day";
import { expect, openAs, test } from "./world";

test("a question is answered in its form, and a connected service lets the chat go on", async ({
  browser,
  world,
}) => {
  const page = await openAs(browser, world, "Ana Ruiz", `/m/${OPENING_DAY}`);
  const messages = page.getByRole("region", { name: "Messages" });
  await messages.getByRole("textbox", { name: "What should the reminder say?" }).fill("Doors open at ten");
  await messages.getByRole("button", { name: "Submit" }).click();
  await expect(messages.getByText("What should the reminder say? Doors open at ten")).toBeVisible();
  // The form goes away once it is sent, so the focus has to move to the composer instead of being
  // lost with it.
  await expect(page.getByRole("textbox", { name: "Ask Korvel" })).toBeFocused();
  await expect(messages.getByRole("button", { name: "Submit" })).toBeHidden();

  const card = messages.getByRole("group", { name: "Linear connector" });
  // Waiting begins before the click, or a popup that opens quickly would be missed.
  const opened = page.waitForEvent("popup");
  await card.getByRole("link", { name: "Reconnect Linear" }).click();
  const outside = await opened;
  await outside.getByRole("button", { name: "Approve" }).click();
  await expect(outside.getByText("Linear is connected")).toBeVisible();
  await outside.close();
  // Browsers without a window don't tell pages that they have the focus again.
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  await expect(card.getByRole("status")).toHaveText("Connected");
  await expect(messages.getByText("I connected Linear. Please continue.")).toBeVisible();
});
