import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { YEAR_CHAT, YEAR_OF_QUESTIONS } from "@/service/seeds/conversations";
import { builtScript } from "./built-script";
import { measureChatPanel } from "./chat-panel";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";

const OPENINGS = 5;
const WATCHED_MS = 10_000;
/** Of the 1,000 messages: a question, the work on it and the answer each have one, the results of tools none. */
const ROWS = 750;

/** A chat of 1,000 messages: how soon it is there as a whole, and what a frame costs while an answer grows in it. */
export default function measureChat(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    // The page comes from no server, so browsers ask before they let its socket reach this machine.
    const context = await browser.newContext({ permissions: ["local-network-access"] });
    const page = await context.newPage();
    await signIn(page, world, "Ben Okafor");
    const script = await builtScript("bench/chat-window.ts");
    const address = `${world.address}/long-chat?chat=${YEAR_CHAT}`;
    await page.route(address, (route) =>
      route.fulfill({ contentType: "text/html", body: "<!doctype html><meta charset=utf-8><body></body>" }),
    );

    const openings: number[] = [];
    for (let count = 0; count < OPENINGS; count++) {
      await page.goto(address);
      openings.push(await millisecondsToOpen(page, script));
    }

    const posted = await page.request.post(`${world.address}/api/chats/${YEAR_CHAT}/messages`, {
      data: { message: { content: [{ type: "text", text: "A long text, please" }] } },
    });
    if (!posted.ok()) throw new Error(`The message was refused: ${await posted.text()}`);
    await page.waitForFunction(() => document.title.includes("working"));
    const frames = await framesOf(page);
    return [
      { what: "1,000 messages there, their rows ready", value: median(openings), unit: "ms", limit: 1000 },
      {
        what: "the longest frame while an answer grows below them",
        value: Math.max(...frames),
        unit: "ms",
        limit: 50,
      },
      { what: "a usual frame meanwhile", value: median(frames), unit: "ms" },
      ...(await measureChatPanel(browser, world, { canvas: YEAR_OF_QUESTIONS, chat: YEAR_CHAT, rows: ROWS })),
    ];
  });
}

async function millisecondsToOpen(page: Page, content: string): Promise<number> {
  const begun = await page.evaluate(() => performance.now());
  await page.addScriptTag({ content, type: "module" });
  const opened = await page.waitForFunction(
    () => /^1\d\d\d messages/.test(document.title) && performance.now(),
  );
  return Number(await opened.jsonValue()) - begun;
}

/** How long each frame takes from its beginning until the page is free again. */
function framesOf(page: Page): Promise<number[]> {
  return page.evaluate(async (watchedMs) => {
    const frames: number[] = [];
    const { port1, port2 } = new MessageChannel();
    const end = performance.now() + watchedMs;
    while (performance.now() < end) {
      const begun = await new Promise<number>(requestAnimationFrame);
      await new Promise((resolve) => {
        port1.onmessage = resolve;
        port2.postMessage(null);
      });
      frames.push(performance.now() - begun);
    }
    return frames;
  }, WATCHED_MS);
}
