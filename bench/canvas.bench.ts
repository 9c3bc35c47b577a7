import { type Browser, chromium, type Page } from "@playwright/test";
import { signIn, World } from "@/e2e/world";
import { INTERVIEW_NOTES } from "@/service/seeds/documents";
import { findChromium } from "@/tools/find-chromium.mjs";
import { builtScript } from "./built-script";
import { type Figure, median } from "./figure";

const OPENINGS = 5;
const ROUNDS = 5;
const KEYS_A_ROUND = 40;
/** A fast typist's pace. */
const KEY_GAP_MS = 80;
const BARE_ADDRESS = "http://bare.test/";
const BARE_STYLE = "white-space: break-spaces; overflow-wrap: break-word; max-width: 40rem; margin: auto";

/** The canvas of 2,000 blocks: how soon it can be written in, and what a key costs while somebody else types too. */
export default async function measureCanvas(): Promise<Figure[]> {
  const world = await World.create();
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const ana = await signedIn(browser, world, "Ana Ruiz");
    const ben = await signedIn(browser, world, "Ben Okafor");
    const bare = await openBareEditor(browser);

    const openings: number[] = [];
    for (let count = 0; count < OPENINGS; count++) openings.push(await millisecondsToOpen(ana, world));
    await millisecondsToOpen(ben, world);

    await placeCaret(ana, "They write everything down twice");
    await placeCaret(ben, "To find last year's decision");
    await placeCaret(bare, "They write everything down twice");
    const shared: number[] = [];
    const alone: number[] = [];
    for (let round = 0; round <= ROUNDS; round++) {
      const [key] = await Promise.all([millisecondsOfKey(ana), millisecondsOfKey(ben)]);
      const bareKey = await millisecondsOfKey(bare);
      // The first round warms up.
      if (round === 0) continue;
      shared.push(key);
      alone.push(bareKey);
    }

    return [
      { what: "2,000 blocks open and editable", value: median(openings), unit: "ms", limit: 1000 },
      { what: "a key in them while somebody else types", value: median(shared), unit: "ms" },
      { what: "the same key in a bare editor", value: median(alone), unit: "ms" },
      { what: "the one over the other", value: median(shared) / median(alone), unit: "×", limit: 1.2 },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

async function signedIn(browser: Browser, world: World, name: string): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await signIn(page, world, name);
  return page;
}

/** From the call for the page until its last block stands in an editor that takes keys. */
async function millisecondsToOpen(page: Page, world: World): Promise<number> {
  await page.goto(`${world.address}/m/${INTERVIEW_NOTES}`, { waitUntil: "commit" });
  const opened = await page.waitForFunction(() => {
    const editor = document.querySelector("[contenteditable=true]");
    return editor && editor.childElementCount > 1000 && performance.now();
  });
  return Number(await opened.jsonValue());
}

async function openBareEditor(browser: Browser): Promise<Page> {
  const content = await builtScript("bench/bare-editor.ts");
  const page = await browser.newPage();
  await page.route(BARE_ADDRESS, (route) =>
    route.fulfill({
      contentType: "text/html",
      body: `<!doctype html><meta charset="utf-8"><style>.ProseMirror { ${BARE_STYLE} }</style><body></body>`,
    }),
  );
  await page.goto(BARE_ADDRESS);
  await page.addScriptTag({ content, type: "module" });
  return page;
}

async function placeCaret(page: Page, text: string): Promise<void> {
  await page.getByText(text).first().click();
  await page.keyboard.press("End");
}

/** What the page's main thread works for one key, with all that follows from it. */
async function millisecondsOfKey(page: Page): Promise<number> {
  const inspector = await page.context().newCDPSession(page);
  // Its own time, not that of whatever else runs on the machine.
  await inspector.send("Performance.enable", { timeDomain: "threadTicks" });
  const workedSeconds = async () => {
    const { metrics } = await inspector.send("Performance.getMetrics");
    return metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN;
  };
  const before = await workedSeconds();
  await page.keyboard.type("x".repeat(KEYS_A_ROUND), { delay: KEY_GAP_MS });
  const worked = (await workedSeconds()) - before;
  await inspector.detach();
  return (worked * 1000) / KEYS_A_ROUND;
}
