import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { bareKeyFigure, millisecondsOfKey } from "./page-work";

const ROUNDS = 7;

/** Steps that save what is entered, each with one of its fields. */
const STEPS = [
  { path: "/onboarding/org/create", field: "Organization name", onwards: "Continue" },
  { path: "/onboarding/profile", field: "First name", onwards: "Continue to connections" },
] as const;

/** How a founder gets on while the service takes none of what they enter. */
export default function measureOnboarding(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage();
    // The runner of this file names its functions by a helper that the page doesn't have.
    await page.addInitScript("globalThis.__name = (value) => value");
    await page.route("**/api/**", (route) => {
      // A save that is never answered.
      if (route.request().method() === "GET") return route.continue();
    });
    await signIn(page, world, "Wren Calloway", "/onboarding/profile");
    await page.getByLabel("About you").click();
    const keys: number[] = [];
    for (let round = 0; round < ROUNDS; round++) keys.push(await millisecondsOfKey(page));

    const steps: number[] = [];
    for (const { path, field, onwards } of STEPS) {
      await page.goto(world.address + path);
      const values: number[] = [];
      // The first round waits for the pages that load ahead.
      for (let round = 0; round <= ROUNDS; round++) {
        const save = page.waitForRequest((request) => request.method() === "PATCH");
        await page.getByLabel(field).fill(`Round ${round}`);
        await save;
        const value = await millisecondsToNextStep(page, onwards);
        if (round > 0) values.push(value);
        await page.goBack();
      }
      steps.push(median(values));
    }
    return [
      {
        what: "from Continue until the next step is painted",
        value: Math.max(...steps),
        unit: "ms",
        limit: 100,
      },
      { what: "a key press in a text of the profile", value: median(keys.slice(1)), unit: "ms", limit: 4 },
      await bareKeyFigure(browser),
    ];
  });
}

function millisecondsToNextStep(page: Page, onwards: string): Promise<number> {
  return page.getByRole("button", { name: onwards, exact: true }).evaluate(
    (button: HTMLElement) =>
      new Promise<number>((resolve) => {
        const title = () => document.querySelector("h1")?.textContent;
        const before = title();
        const pressed = performance.now();
        const look = () => {
          const isThere = title() && title() !== before;
          // The frame that shows it is over when the next task runs.
          requestAnimationFrame(
            isThere ? () => setTimeout(() => resolve(performance.now() - pressed)) : look,
          );
        };
        button.click();
        look();
      }),
  );
}
