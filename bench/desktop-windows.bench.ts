import { spawn } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { type Browser, chromium, type Page } from "@playwright/test";
import { openSettingsStore } from "@/host/settings/settings-store";
import { signInDesktop } from "@/service/sessions/sessions";
import { keyFileSecrets } from "@/shared/secrets/key-file-secrets";
import { type Figure, median } from "./figure";
import { observableBrowser, portIn } from "./observable-browser";
import { openOffice } from "./office";
import { addCanvas } from "./year";

const ROUNDS = 5;
const TEXT = "The beta opens on Monday";
const DRAG_STEPS = 60;
const DRAG_MS = 700;

/** What a tab needs that leaves its window for another, and how closely a window follows the pointer. */
export default async function measureDesktopWindows(): Promise<Figure[]> {
  const { world, work } = await openOffice((service) => ({
    token: signInDesktop(service, "user_ana"),
    path: `/m/${addCanvas(service, TEXT).id}`,
  }));
  const folder = mkdtempSync(join(tmpdir(), "korvel-bench-"));
  const userData = join(folder, "client");
  signIn(userData, work.token);
  const client = spawn(process.execPath, ["--import", "tsx", "host/main.ts"], {
    stdio: "ignore",
    env: {
      ...process.env,
      KORVEL_CHROMIUM: observableBrowser(folder),
      KORVEL_ENV: "production",
      KORVEL_HEADLESS: "1",
      KORVEL_SERVICE_URL: world.address,
      KORVEL_USER_DATA: userData,
    },
  });
  const ended = new Promise((resolve) => client.once("exit", resolve));
  try {
    const port = await portIn(join(userData, "windows/DevToolsActivePort"));
    const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
    const main = await nextWindow(browser, []);
    const known = [main];
    const times: number[] = [];
    for (let round = 0; round <= ROUNDS; round++) {
      const ready = await nextWindow(browser, known);
      known.push(ready);
      const time = await tearOff(main, ready, work.path);
      if (round > 0) times.push(time);
    }
    const shown = await stepsShown(known.at(-1) ?? main);
    return [
      {
        what: "from the release of a torn-off tab to its window",
        value: median(times),
        unit: "ms",
        limit: 400,
      },
      { what: "left out of 60 steps of a window", value: DRAG_STEPS - shown, unit: "steps", limit: 10 },
    ];
  } finally {
    client.kill("SIGTERM");
    await ended;
    await world.remove();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
}

function signIn(userData: string, token: string): void {
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const secrets = keyFileSecrets(join(userData, "secrets-key"));
  const settings = openSettingsStore({ file: join(userData, "settings.json"), secrets, log });
  settings.setEncryptedStoreValue("accountTokens", { user_ana: token });
  settings.setEncryptedStoreValue("accessToken", token);
}

/** A window of the client that has its tabs by now. */
async function nextWindow(browser: Browser, known: readonly Page[]): Promise<Page> {
  for (;;) {
    for (const page of browser.contexts().flatMap((context) => context.pages())) {
      if (known.includes(page) || !page.url().includes("/index.html")) continue;
      await page.locator("[data-tab-id]").first().waitFor();
      // What a page does at its start is done by then.
      await page.waitForLoadState("networkidle");
      return page;
    }
    await setTimeout(100);
  }
}

async function tearOff(main: Page, ready: Page, path: string): Promise<number> {
  await main.evaluate(() => document.querySelector<HTMLElement>("[data-new-tab-button]")?.click());
  await main.evaluate((hash) => {
    location.hash = hash;
    addEventListener("pointerup", () => Object.assign(window, { releasedAt: Date.now() }), true);
  }, path);
  await main.getByText(TEXT).last().waitFor();
  const painted = ready.evaluate(
    (text) =>
      new Promise<number>((resolve) => {
        const timer = setInterval(() => {
          const page = document.querySelector("[role=textbox][aria-label=Document]");
          if (!page?.textContent.includes(text)) return;
          clearInterval(timer);
          // What waits for the frame's end runs once that frame is painted.
          requestAnimationFrame(() => globalThis.setTimeout(() => resolve(Date.now())));
        }, 4);
      }),
    TEXT,
  );
  const { x, y } = await tabOf(main);
  await main.mouse.move(x, y);
  await main.mouse.down();
  await main.mouse.move(x + 50, y + 300, { steps: 20 });
  await setTimeout(500);
  await main.mouse.up();
  return (
    (await painted) - (await main.evaluate(() => (window as unknown as { releasedAt: number }).releasedAt))
  );
}

/** How many places of a dragged window its own page sees. */
async function stepsShown(page: Page): Promise<number> {
  const { x, y } = await tabOf(page);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + 10, y);
  await page.evaluate(() => {
    const places = new Set<number>();
    Object.assign(window, { places });
    setInterval(() => places.add(window.screenX), 2);
  });
  for (let step = 0; step < DRAG_STEPS; step++) {
    const pause = setTimeout(DRAG_MS / DRAG_STEPS);
    // The window goes with the pointer, which therefore is always a little ahead of where it was taken.
    await page.mouse.move(x + 12 + (step % 2), y);
    await pause;
  }
  await page.mouse.up();
  return page.evaluate(() => (window as unknown as { places: Set<number> }).places.size);
}

async function tabOf(page: Page): Promise<{ x: number; y: number }> {
  const box = await page.locator("[data-tab-id]").last().boundingBox();
  if (!box) throw new Error("The window has no tabs");
  return { x: box.x + 40, y: box.y + box.height / 2 };
}
