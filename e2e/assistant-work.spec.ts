/*
 * Lets the assistant change a date while a colleague types in the same document, and expects both
 * changes to survive. A model server started by the test gives queued answers, so what the
 * assistant does is settled beforehand. It is stopped in `finally`, whether or not the walk
 * succeeds.
 */
import { startModelServer } from "@/service/models/model-server";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { addModel, expect, openAs, test } from "./world";

const WRITTEN = " And a colleague goes on writing while the assistant changes the date.";

test("the assistant changes a passage while a colleague writes in it, and runs a command", async ({
  browser,
  world,
}) => {
  const server = await startModelServer();
  try {
    const ana = await openAs(browser, world, "Ana Ruiz");
    await addModel(ana, world, server);
    await ana.goto(`${world.address}/m/${LAUNCH_PLAN}`);
    await ana.getByRole("button", { name: /^Model:/ }).click();
    await ana.getByRole("menuitemradio", { name: /^Fjell/ }).click();

    const ben = await openAs(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
    await ben.getByText("We open the beta on").click();
    await ben.keyboard.press("End");

    const change = { old_text: "**14 March**", new_text: "**21 March**" };
    const count = { command: "wc -l < canvas.md", tool_caption: "Counting the lines" };
    // Answers are taken in order: each tool call leads to another request that brings its result,
    // and the plain sentence ends the turn.
    server.queue(
      { parts: [{ call: "str_replace", input: change }] },
      { parts: [{ call: "bash", input: count }] },
      "The date is changed.",
    );
    await ana.getByRole("textbox", { name: "Ask Korvel" }).click();
    await ana.keyboard.type("We open a week later");
    // Not awaited yet, so that the keys go on while the message is sent: 70 characters with 20 ms
    // between them take about 1.4 seconds.
    const writing = ben.keyboard.type(WRITTEN, { delay: 20 });
    await ana.keyboard.press("Enter");
    await writing;
    await expect(ben.getByRole("textbox", { name: "Document" })).toContainText(
      "We open the beta on 21 March",
    );
    await expect(ana.getByRole("textbox", { name: "Document" })).toContainText(WRITTEN.trim());

    const messages = ana.getByRole("region", { name: "Messages" });
    await expect(messages.getByText("The date is changed.")).toBeVisible();
    // The command's step is folded away under this button; the last one belongs to the newest
    // answer.
    await messages
      .getByRole("button", { name: /^Worked for|steps?$/ })
      .last()
      .click();
    await messages.getByRole("button", { name: "Counting the lines" }).click();
    await expect(messages.getByText("$ wc -l < canvas.md")).toBeVisible();
  } finally {
    await server.stop();
  }
});
