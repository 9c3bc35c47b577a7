/*
 * Opens twelve canvases with chats as tabs of one browser context and leaves them all open, so
 * that each new tab has to get by beside the earlier ones. The openings are timed one after the
 * other; then all tabs ask the service at the same moment, and the slowest answer counts.
 */
import { chromium, type Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { addCanvas, addChat } from "./added-canvases";
import type { Figure } from "./figure";
import { openOffice } from "./office";

const TABS = 12;
const TEXT = "We open the beta on Monday";

/** Tabs of one browser share its connections to the service: a page that keeps some to itself stops the others. */
export default async function measureTabs(): Promise<Figure[]> {
  const { world, work: canvasIds } = await openOffice((service) =>
    Array.from({ length: TABS }, () => {
      const canvas = addCanvas(service, TEXT);
      addChat(service.store, canvas, { created_at: canvas.created_at, is_shared: true, length: 20 });
      return canvas.id;
    }),
  );
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const context = await browser.newContext();
    // Signing in once is enough, because the tabs of a context share its cookies.
    await signIn(await context.newPage(), world, "Ana Ruiz");
    const tabs: Page[] = [];
    const openings: number[] = [];
    for (const id of canvasIds) {
      const tab = await context.newPage();
      const started = performance.now();
      await tab.goto(`${world.address}/m/${id}`);
      await tab.getByRole("textbox", { name: "Document" }).getByText(TEXT).waitFor();
      // Any visible character will do: the tab counts as open once its document and a first
      // message show.
      await tab.getByRole("region", { name: "Messages" }).getByText(/\S/).first().waitFor();
      openings.push(performance.now() - started);
      tabs.push(tab);
    }
    const answers = await Promise.all(tabs.map(millisecondsToAnswer));
    const [first = Number.NaN] = openings;
    // A first opening of 400 ms and a last one of 600 give 1.5.
    return [
      {
        what: "the last of twelve tabs, over the first",
        value: (openings.at(-1) ?? 0) / first,
        unit: "×",
        limit: 2,
      },
      { what: "slowest answer to one of them", value: Math.max(...answers), unit: "ms", limit: 1000 },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

function millisecondsToAnswer(tab: Page): Promise<number> {
  // The request is sent from within the tab, so that it has to use the connections the tabs share.
  return tab.evaluate(async () => {
    const started = performance.now();
    await (await fetch("/api/users/me")).text();
    return performance.now() - started;
  });
}
