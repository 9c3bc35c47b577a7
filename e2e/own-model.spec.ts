/*
 * Runs a model server within the test, registers it through the settings, and chats with it in a
 * canvas. The test holds both ends: it queues what the server will answer and afterwards reads
 * which request reached it.
 */
import { startModelServer } from "@/service/models/model-server";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test } from "./world";

test("an admin adds a model server by its address, and it answers in a chat", async ({ browser, world }) => {
  const server = await startModelServer();
  // The finally block stops the server even when an expectation fails.
  try {
    const page = await openAs(browser, world, "Ana Ruiz", "/settings/org/models");
    await page.getByRole("button", { name: "Add model" }).click();
    const dialog = page.getByRole("dialog", { name: "Add custom model" });
    await dialog.getByRole("button", { name: "Custom endpoint" }).click();
    await dialog.getByLabel("Name").fill("Fjell");
    await dialog.getByLabel("API base URL").fill(`${server.address}/v1`);
    await dialog.getByLabel("Model ID").fill("fjell-1");
    await dialog.getByLabel("API key").fill("sk-fjell");
    await dialog.getByRole("button", { name: "Add model" }).click();
    await expect(page.getByRole("switch", { name: "Fjell" })).toBeChecked();

    await page.goto(`${world.address}/m/${LAUNCH_PLAN}`);
    await page.getByRole("button", { name: /^Model:/ }).click();
    await page.getByRole("menuitemradio", { name: /^Fjell/ }).click();
    // Queued before the question is sent, so that the answer is ready. The two "say" parts join to
    // "The beta opens on 14 March."; the "think" part isn't in that sentence.
    server.queue({
      parts: [{ think: "The plan says so." }, { say: "The beta opens " }, { say: "on 14 March." }],
    });
    await page.getByRole("textbox", { name: "Ask Korvel" }).click();
    await page.keyboard.type("When does the beta open?");
    await page.keyboard.press("Enter");
    const messages = page.getByRole("region", { name: "Messages" });
    // A count of 1 also fails if the answer is shown twice.
    await expect(messages.getByText("The beta opens on 14 March.")).toHaveCount(1);
    expect(server.requests.at(-1)?.headers.authorization).toBe("Bearer sk-fjell");
  } finally {
    await server.stop();
  }
});
