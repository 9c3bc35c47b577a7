/*
 * Tests chats beside a canvas: messages that wait in a queue, a chat shared by two people, and
 * messages that could not be sent. The small functions at the top find the parts of the page and
 * do what the tests repeat, such as making a chat or saying something. The first test scripts the
 * assistant through a model server of its own; the other two stop and start the whole world to
 * break the connection. Most steps wait for something visible, so that the next one meets a
 * settled page.
 */
import type { Browser, Page } from "@playwright/test";
import { startModelServer } from "@/service/models/model-server";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { addModel, expect, openAs, stopClock, test, type World } from "./world";

const chat = (page: Page) => page.getByRole("region", { name: "Chat" });
const messages = (page: Page) => page.getByRole("region", { name: "Messages" });
const composer = (page: Page) => page.getByRole("textbox", { name: "Ask Korvel" });
const queue = (page: Page) => page.getByRole("list", { name: "Queued messages" });

/**
 * Returns only when the message field is there, so callers may type at once.
 */
async function openCanvas(browser: Browser, world: World, name: string, address: string): Promise<Page> {
  const page = await openAs(browser, world, name, address);
  await expect(composer(page)).toBeVisible();
  return page;
}

async function createChat(page: Page, kind: "Private" | "Shared") {
  // The address is taken before the click, to be compared with the one the new chat brings.
  const before = page.url();
  await chat(page).getByRole("button", { name: "New chat" }).click();
  await page.getByRole("menuitem", { name: kind }).click();
  // The chat that was open before may bear the same name.
  await expect(page).not.toHaveURL(before);
  // The tab's name tells the kind as well: "Private" gives "New chat, private".
  await expect(chat(page).getByRole("tab", { selected: true })).toHaveAccessibleName(
    `New chat, ${kind.toLowerCase()}`,
  );
}

/**
 * The keys go to whatever has the focus, hence the click first. Enter sends the message, or queues
 * it while the assistant works.
 */
async function say(page: Page, words: string) {
  await composer(page).click();
  await page.keyboard.type(words);
  await page.keyboard.press("Enter");
}

/**
 * Finds the waiting message by part of its text, so the words must fit only one line of the queue.
 */
async function actOnQueued(page: Page, words: string, action: string) {
  const line = queue(page).getByRole("listitem").filter({ hasText: words });
  await line.hover();
  await line.getByRole("button", { name: "Message actions" }).click();
  await page.getByRole("menuitem", { name: action }).click();
}

test("what is said while the assistant works waits, and can be changed until its turn", async ({
  browser,
  world,
}) => {
  const server = await startModelServer();
  try {
    const ana = await openAs(browser, world, "Ana Ruiz");
    // The model is added before the canvas is opened, where it is then chosen by name.
    await addModel(ana, world, server);
    await ana.goto(`${world.address}/m/${LAUNCH_PLAN}`);
    await createChat(ana, "Private");
    await chat(ana)
      .getByRole("button", { name: /^Model:/ })
      .click();
    await ana.getByRole("menuitemradio", { name: /^Fjell/ }).click();
    // The wait for the file chooser starts before the clicks that open it, or the event could be
    // missed.
    const chooser = ana.waitForEvent("filechooser");
    await chat(ana).getByRole("button", { name: "Add files and more" }).click();
    await ana.getByRole("option", { name: "Add files" }).click();
    await (await chooser).setFiles({ name: "plan.txt", mimeType: "text/plain", buffer: Buffer.from("Go") });
    // A file that is still on its way would wait for the next message.
    await expect(chat(ana).getByRole("button", { name: "Send", exact: true })).toBeVisible();
    // This promise never settles, so the answer stops after its first words and the assistant
    // stays busy until it is interrupted. Without that, the next messages might be sent at once
    // instead of waiting.
    const untilInterrupted = new Promise(() => {});
    server.queue({ parts: [{ say: "It begins with forty teams" }, { until: untilInterrupted }] });
    await say(ana, "Tell me all about it");
    await expect(messages(ana).getByText("plan.txt")).toBeVisible();
    await expect(messages(ana).getByText("It begins with forty teams")).toBeVisible();

    await say(ana, "Who owns it?");
    await say(ana, "Forget this");
    await actOnQueued(ana, "Forget this", "Withdraw message");
    await expect(queue(ana).getByText("Forget this")).toBeHidden();
    await actOnQueued(ana, "Who owns it?", "Edit message");
    await expect(composer(ana)).toHaveText("Who owns it?");
    // Typing goes on at the end of the old text, which makes "Who owns it? Ben?".
    await ana.keyboard.type(" Ben?");
    await ana.keyboard.press("Enter");
    await expect(queue(ana)).toHaveText(/Who owns it\? Ben\?/);

    const interrupt = chat(ana).getByRole("button", { name: "Interrupt", exact: true });
    // It comes out from behind its neighbour for whoever gets near.
    await interrupt.focus();
    await ana.keyboard.press("Enter");
    await expect(messages(ana).getByText("Chat was interrupted at")).toBeVisible();
    // The interruption leaves the edited message in the queue; it goes out when it is sent by
    // hand.
    await queue(ana).getByRole("button", { name: "Send now" }).click();
    await expect(queue(ana)).toBeHidden();
    await expect(messages(ana).getByText("Who owns it? Ben?", { exact: true })).toBeVisible();
  } finally {
    // The server is stopped even when a step above has failed.
    await server.stop();
  }
});

test("a shared chat grows for everyone, through a lost connection and a reload", async ({
  browser,
  world,
}) => {
  const ben = await openCanvas(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  await createChat(ben, "Shared");
  // Ana gets the query along with the path, and so the very address Ben has after making the chat.
  const ana = await openCanvas(
    browser,
    world,
    "Ana Ruiz",
    new URL(ben.url()).pathname + new URL(ben.url()).search,
  );

  await composer(ben).click();
  await expect(ana.getByRole("button", { name: "Go to Ben Okafor" })).toBeVisible();
  // Ben's clock stands still, since the notice goes when he pauses.
  await stopClock(ben);
  await ben.keyboard.type("Show me code and sources, then search");
  // A tenth of a second lets the notice go out, but the clock then stands still again before a
  // pause could end it.
  await ben.clock.runFor(100);
  await expect(ana.getByText("Ben Okafor is typing...")).toBeVisible();
  await ben.clock.resume();
  await ben.keyboard.press("Enter");
  await expect(messages(ana).getByText("Show me code and sources")).toBeVisible();

  await world.stop();
  // The loss has to be seen before the world starts again. Otherwise the check that the notice is
  // hidden could pass before it had ever appeared.
  await expect(ana.getByText("Reconnecting to chat...")).toBeVisible();
  await world.start();
  await expect(ana.getByText("Reconnecting to chat...")).toBeHidden();
  await say(ana, "Think about the date");
  // Exactly one: the message must not come twice after the connection was made anew.
  await expect(messages(ben).getByText("Think about the date")).toHaveCount(1);
  await expect(messages(ben).getByText("Begin with the twelve Nordic teams")).toBeVisible();
  // The button goes when the answer is complete. Only then is the text steady enough to be
  // compared with the one after a reload.
  await expect(chat(ben).getByRole("button", { name: "Interrupt", exact: true })).toBeHidden();

  const paragraphs = messages(ben).getByRole("paragraph");
  // This reads what is there without waiting. The check after the reload then asks for the same
  // paragraphs, in the same number and order.
  const words = await paragraphs.allInnerTexts();
  await ben.reload();
  await expect(paragraphs).toHaveText(words);
});

test("what can't be sent waits for another try, through later messages, a restart and a reload", async ({
  browser,
  world,
}) => {
  const ben = await openCanvas(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  await createChat(ben, "Private");
  // With the world stopped the message can't arrive, which is what brings out the button to retry.
  await world.stop();
  await say(ben, "Said into the void");
  const retry = messages(ben).getByRole("button", { name: "Retry" });
  await expect(retry).toBeVisible();
  await world.start();
  await say(ben, "Hello again");
  // The answer shows that a later message gets through while the first still waits.
  await expect(messages(ben).getByText("What shall we work on?")).toBeVisible();

  await ben.reload();
  await expect(messages(ben).getByText("Hello again")).toBeVisible();
  // The button is found again after the reload, so the failed message was kept.
  await retry.click();
  await expect(retry).toBeHidden();
  await expect(chat(ben).getByRole("button", { name: "Interrupt", exact: true })).toBeHidden();
  await ben.reload();
  // Loaded afresh once more, the message is there once, neither lost nor doubled by the retry.
  await expect(messages(ben).getByText("Said into the void", { exact: true })).toHaveCount(1);
});
