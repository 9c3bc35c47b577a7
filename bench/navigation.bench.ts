import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";

const ROUNDS = 5;
const PAGES = ["Meetings", "Skills", "Automations"];

/** From a click in the sidebar or the rail until the new page is painted, once its code has been loaded. */
export default function measureNavigation(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage();
    await signIn(page, world, "Ana Ruiz");
    const inSidebar = await millisecondsForClick(page);
    await fetch(`${world.address}/trial-desk/state`, {
      method: "PATCH",
      headers: { "content-type": "application/json" },
      body: JSON.stringify({ flags: { navigation_rail: true } }),
    });
    await page.reload();
    await page.getByRole("navigation", { name: "Main navigation" }).waitFor();
    const inRail = await millisecondsForClick(page);
    return [
      { what: "from a click in the sidebar to the new page", value: inSidebar, unit: "ms", limit: 100 },
      { what: "from a click in the rail to the new page", value: inRail, unit: "ms", limit: 100 },
    ];
  });
}

async function millisecondsForClick(page: Page): Promise<number> {
  for (const name of PAGES) await millisecondsTo(page, name);
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    for (const name of PAGES) times.push(await millisecondsTo(page, name));
  }
  return median(times);
}

/** The page's own clock counts, so that the way to the browser and back doesn't. */
function millisecondsTo(page: Page, name: string): Promise<number> {
  return page.getByRole("link", { name, exact: true }).evaluate(
    (link, title) =>
      new Promise<number>((resolve) => {
        const started = performance.now();
        new MutationObserver((_changes, observer) => {
          if (document.querySelector("main h1")?.textContent !== title) return;
          observer.disconnect();
          // What waits for the frame's end runs once that frame is painted.
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - started)));
        }).observe(document.body, { subtree: true, childList: true, characterData: true });
        (link as HTMLElement).click();
      }),
    name,
  );
}
