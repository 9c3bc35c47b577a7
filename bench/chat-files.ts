import type { Browser, Page } from "@playwright/test";
import { openAs, type World } from "@/e2e/world";
import { HARBOUR_TOURS } from "../service/seeds/sample-files/sample-files";

/** Opens the canvas whose chat holds a file of every kind, in a browser that has never shown one. */
export function openTours(browser: Browser, world: World): Promise<Page> {
  return openAs(browser, world, "Ana Ruiz", `/m/${HARBOUR_TOURS}?chatId=chat_harbourtours`);
}

/** Milliseconds from the click on a file in the chat until what is looked for is on the page. */
export async function openFile(page: Page, name: string, shown: string): Promise<number> {
  const file = page.getByText(name).first();
  await file.scrollIntoViewIfNeeded();
  return file.evaluate(async (card, selector) => {
    const start = performance.now();
    (card as HTMLElement).click();
    while (!document.querySelector(selector)) await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  }, shown);
}
