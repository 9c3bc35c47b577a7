import { chromium, type Page } from "@playwright/test";
import { signInDesktop } from "@/service/sessions/sessions";
import { findChromium } from "@/tools/find-chromium.mjs";
import { addCanvas, addChat } from "./added-canvases";
import { builtScript } from "./built-script";
import { type Figure, median, roundsOf } from "./figure";
import { openOffice } from "./office";
import { workOf } from "./page-work";

const TABS = 30;
const ROUNDS = 2;
/** What a page does once it is there is done by then. */
const PAUSE_MS = 700;

const DRAGS = 5;
const DRAG_STEPS = 100;
const DRAG_STEP_PX = 8;
/** As often as a screen is drawn. */
const DRAG_STEP_MS = 16;

/**
 * From the press on a tab of the desktop window until its page is painted, once it has been shown before. And what the
 * window works while one is dragged along the strip.
 */
export default async function measureWindowTabs(): Promise<Figure[]> {
  const { world, work } = await openOffice((service) => ({
    token: signInDesktop(service, "user_ana"),
    ids: Array.from({ length: TABS }, (_, index) => {
      const canvas = addCanvas(service, textOf(index));
      addChat(service.store, canvas, { created_at: canvas.created_at, is_shared: true, length: 20 });
      return canvas.id;
    }),
  }));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await page.addInitScript(`accessToken = ${JSON.stringify(work.token)}`);
    await page.addInitScript(await builtScript("bench/desktop-page.ts"));
    const tabs = work.ids.map((id) => ({ id, path: `/m/${id}` }));
    await page.addInitScript(
      (state) => {
        localStorage.setItem("tabs-state", JSON.stringify({ ...state, userId: "user_ana" }));
      },
      { tabs, activeTabId: tabs[0]?.id, closedTabs: [] },
    );
    await page.goto(world.address);
    const times: number[] = [];
    await page.locator("[data-tab-id]").first().waitFor();
    for (let round = 0; round <= ROUNDS; round++) {
      // The first tab is in view already when the first round begins.
      for (const [index, { id }] of [...tabs.entries()].slice(round === 0 ? 1 : 0)) {
        const time = await millisecondsTo(page, id, textOf(index));
        if (round > 0) times.push(time);
        await page.waitForTimeout(PAUSE_MS);
      }
    }
    const drags = await roundsOf(DRAGS, () => workOfDragMove(page));
    return [
      { what: "from a press on one of 30 tabs to its page", value: median(times), unit: "ms", limit: 50 },
      {
        what: "a pointer move that drags one of 30 tabs",
        value: median(drags),
        unit: "ms",
        limit: 4,
      },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

/** Past its neighbours and back, so that they change places on the way. */
async function workOfDragMove(page: Page): Promise<number> {
  const tab = await page.locator("[data-tab-id]").nth(2).boundingBox();
  if (!tab) throw new Error("The strip has no tabs");
  const [x, y] = [tab.x + 10, tab.y + tab.height / 2];
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.waitForTimeout(PAUSE_MS);
  const work = await workOf(page, async () => {
    for (let step = 1; step <= DRAG_STEPS; step++) {
      await page.mouse.move(x + DRAG_STEP_PX * Math.min(step, DRAG_STEPS - step), y);
      await page.waitForTimeout(DRAG_STEP_MS);
    }
  });
  await page.mouse.up();
  await page.waitForTimeout(PAUSE_MS);
  return work / DRAG_STEPS;
}

function textOf(index: number): string {
  return `Plan ${index} opens the beta on Monday`;
}

/** The page's own clock counts, so that the way to the browser and back doesn't. */
function millisecondsTo(page: Page, id: string, text: string): Promise<number> {
  return page.locator(`[data-tab-id="${id}"] [role="tab"]`).evaluate(
    (tab, wanted) =>
      new Promise<number>((resolve) => {
        let text: Element | undefined;
        const started = performance.now();
        new MutationObserver((_changes, observer) => {
          // Searching thirty pages with every change would count as the window's own work.
          text ??= [...document.querySelectorAll("[role=textbox][aria-label=Document]")].find((document) =>
            document.textContent.includes(wanted),
          );
          if (!text?.checkVisibility()) return;
          observer.disconnect();
          // What waits for the frame's end runs once that frame is painted.
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - started)));
        }).observe(document.body, { subtree: true, childList: true, attributeFilter: ["style"] });
        (tab as HTMLElement).click();
      }),
    text,
  );
}
