/*
 * Measures how a page with 5,000 members behaves: how soon they are on screen after the answer,
 * and what a frame of scrolling costs. A route in the browser answers for the service with made-up
 * members, so the service's own work for that list isn't in any figure. Each round chooses the
 * period again and times the new list, and the scrolling then runs through the list that the last
 * round left.
 */
import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { nextFrame, workOf } from "./page-work";

const MEMBERS = 5000;
const ROUNDS = 5;
const STEPS = 100;
const WHEEL_PX = 200;
const FRAME_MS = 16;
/** The chart of the new period is drawn by then. */
const ANSWER_AFTER_MS = 500;

/** "Usage by member" of a large organisation, whose list comes as a whole. */
export default function measureUsage(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    await signIn(page, world, "Ana Ruiz");
    // Must stand before the page is opened, so that the first request for members is answered here
    // too.
    await page.route("**/usage/by-user?**", async (route) => {
      await new Promise((resolve) => setTimeout(resolve, ANSWER_AFTER_MS));
      await route.fulfill({ json: { data: { users: manyMembers() } } });
    });
    await page.goto(`${world.address}/settings/org/usage`);
    await page.locator(".recharts-bar-rectangle path").first().waitFor();

    const shown: number[] = [];
    for (let round = 0; round < ROUNDS; round++) shown.push(await millisecondsUntilShown(page));
    // A wheel turns what lies under the pointer, so the pointer has to be moved there first.
    await page.mouse.move(800, 600);
    const scrolled: number[] = [];
    for (let step = 0; step < STEPS; step++) scrolled.push(await workOf(page, () => scrollOn(page)));
    // Sorts in place, then takes the value at -100 / 20 = -5, which is index 95: five of the
    // hundred frames took that long or longer.
    const slowest = scrolled.sort((a, b) => a - b).at(-STEPS / 20) ?? Number.NaN;
    return [
      { what: "from the answer to 5,000 members on screen", value: median(shown), unit: "ms", limit: 200 },
      { what: "a frame of scrolling them", value: median(scrolled), unit: "ms", limit: FRAME_MS },
      { what: "one frame in twenty takes longer than", value: slowest, unit: "ms" },
    ];
  });
}

function manyMembers() {
  // The remainders scatter the credits without chance, so each run shows the same list: member 1
  // has 919 in total, member 2 has 838.
  return Array.from({ length: MEMBERS }, (_, index) => ({
    user_id: `user_${index}`,
    full_name: `Member ${index}`,
    total_credits: String((index * 7919) % 1000),
    agents_credits: (index * 7919) % 400,
    chats_credits: (index * 7919) % 300,
    coding_credits: (index * 7919) % 200,
    audio_credits: (index * 7919) % 100,
  }));
}

/** Chooses a period and waits until its members are painted. The page's own clock counts from the answer's end. */
async function millisecondsUntilShown(page: Page): Promise<number> {
  await page.getByRole("button", { name: /^Date:/ }).click();
  // Not awaited yet: the observer has to be watching before the click below asks for the new
  // period.
  const painted = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        let wasAway = false;
        new MutationObserver((_changes, observer) => {
          const isShown = document.querySelector("main [aria-expanded] [data-slot=avatar]") !== null;
          // Members of an earlier choice may still be on screen. Only a list that has been gone
          // and is back counts as the new one.
          wasAway ||= !isShown;
          if (!isShown || !wasAway) return;
          observer.disconnect();
          // What waits for the frame's end runs once that frame is painted.
          requestAnimationFrame(() =>
            setTimeout(() => {
              const answers = performance.getEntriesByType("resource") as PerformanceResourceTiming[];
              // Earlier rounds leave entries with the same address, so the last one is taken.
              const answer = answers.findLast(({ name }) => name.includes("/usage/by-user?"));
              resolve(performance.now() - (answer?.responseEnd ?? Number.NaN));
            }),
          );
        }).observe(document.body, { subtree: true, childList: true });
      }),
  );
  await page.getByRole("button", { name: "Last 7 days" }).click();
  return painted;
}

async function scrollOn(page: Page): Promise<void> {
  await page.mouse.wheel(0, WHEEL_PX);
  await nextFrame(page);
}
