import type { Page } from "@playwright/test";
import { median } from "./figure";

const VISITS = 7;
/** Buttons that fade are done by then. */
const PAUSE_MS = 400;

/**
 * Opens the library and a terminal beside a canvas's text, and goes back and forth between them. Gives what the page's
 * main thread works from the press until the text is drawn again.
 */
export async function workOfVisitedTab(page: Page): Promise<number> {
  const text = page.getByRole("tab", { name: "Two hundred conversations" });
  await page.getByRole("button", { name: "New tab" }).click();
  await page.getByRole("heading", { name: "Library" }).waitFor();
  await page.getByRole("button", { name: "Terminal", exact: true }).click();
  await page.getByRole("textbox", { name: "Terminal input" }).waitFor({ state: "attached" });

  const inspector = await page.context().newCDPSession(page);
  // Its own time, not that of whatever else runs on the machine.
  await inspector.send("Performance.enable", { timeDomain: "threadTicks" });
  const worked = async () => {
    const { metrics } = await inspector.send("Performance.getMetrics");
    return (metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN) * 1000;
  };
  const visits: number[] = [];
  for (let visit = 0; visit < VISITS; visit++) {
    await page.getByRole("tab", { name: "Library" }).click();
    await page.waitForTimeout(PAUSE_MS);
    const before = await worked();
    await text.evaluate(async (tab: HTMLElement) => {
      tab.click();
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    });
    visits.push((await worked()) - before);
    await page.waitForTimeout(PAUSE_MS);
  }
  await inspector.detach();
  return median(visits);
}
