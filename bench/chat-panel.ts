import type { Browser, Page } from "@playwright/test";
import { openAs, type World } from "@/e2e/world";
import { type Figure, median } from "./figure";

const OPENINGS = 5;
const WATCHED_MS = 10_000;

interface MeasuredChat {
  readonly canvas: string;
  readonly chat: string;
  readonly rows: number;
}

/** A chat beside its canvas, as people see it: how soon it is there, and what an answer costs that grows in it. */
export async function measureChatPanel(
  browser: Browser,
  world: World,
  measured: MeasuredChat,
): Promise<Figure[]> {
  const page = await openAs(browser, world, "Ana Ruiz");
  const openings: number[] = [];
  // The first visit fills the browser's cache.
  for (let count = 0; count <= OPENINGS; count++)
    openings.push(await millisecondsToDraw(page, world, measured));

  await loadWholeChat(page, measured.rows);
  await page.getByRole("textbox", { name: "Ask Korvel" }).fill("A long text, please");
  await page.keyboard.press("Enter");
  await page.getByText("Korvel is working").waitFor({ state: "attached" });
  const gaps = await gapsBetweenFrames(page);
  await page.close();
  return [
    {
      what: "the newest messages drawn, the composer usable",
      value: median(openings.slice(1)),
      unit: "ms",
      limit: 1000,
    },
    {
      what: "the longest frame while an answer grows in the panel",
      value: Math.max(...gaps),
      unit: "ms",
      limit: 50,
    },
  ];
}

/** From the call for the address until the chat's end is in view and the composer takes keys. */
async function millisecondsToDraw(page: Page, world: World, { canvas, chat }: MeasuredChat): Promise<number> {
  await page.goto(`${world.address}/m/${canvas}?chatId=${chat}`, { waitUntil: "commit" });
  const drawn = await page.waitForFunction(() => {
    const list = document.querySelector("[aria-label=Messages]");
    const last = [...(list?.querySelectorAll(".message-row") ?? [])].at(-1)?.getBoundingClientRect();
    const isInView = list && last && last.height > 0 && last.top < list.getBoundingClientRect().bottom;
    const composer = document.querySelector<HTMLElement>("[aria-label='Ask Korvel']");
    return isInView && composer?.isContentEditable && performance.now();
  });
  return Number(await drawn.jsonValue());
}

/** Scrolls up until the chat's first message is there. */
export async function loadWholeChat(page: Page, rowCount: number): Promise<void> {
  await page.waitForFunction((rows) => {
    const list = document.querySelector("[aria-label=Messages]");
    list?.scrollTo({ top: 0 });
    return (list?.querySelectorAll(".message-row").length ?? 0) >= rows;
  }, rowCount);
}

function gapsBetweenFrames(page: Page): Promise<number[]> {
  return page.evaluate(async (watchedMs) => {
    const gaps: number[] = [];
    const end = performance.now() + watchedMs;
    let last = await new Promise<number>(requestAnimationFrame);
    while (last < end) {
      const next = await new Promise<number>(requestAnimationFrame);
      gaps.push(next - last);
      last = next;
    }
    return gaps;
  }, WATCHED_MS);
}
