import { type Browser, chromium } from "@playwright/test";
import { World } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";

/** Measures in a browser and a running program of its own, which end with it. */
export async function inBrowser<Result>(
  measure: (browser: Browser, world: World) => Promise<Result>,
): Promise<Result> {
  const world = await World.create();
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    return await measure(browser, world);
  } finally {
    await browser.close();
    await world.remove();
  }
}
