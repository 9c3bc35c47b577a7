/*
 * Compares the time to the first paint in a bare Chromium with that of the whole desktop client,
 * both showing the same service's page. Each has a profile of its own in one temporary folder,
 * kept from round to round, and the two starts take turns. For every start the process is spawned,
 * its DevTools port is read from the profile, and its pages are polled until one reports its
 * paint. The process has to end before the next start uses the same profile.
 */
import { type ChildProcess, spawn } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { chromium } from "@playwright/test";
import { World } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { observableBrowser, portIn } from "./observable-browser";

const ROUNDS = 7;
const POLL_MS = 20;

/** How much later than in a bare browser the desktop client's first page stands there, host and all. */
export default async function measureDesktop(): Promise<Figure[]> {
  const world = await World.create();
  const folder = mkdtempSync(join(tmpdir(), "korvel-bench-"));
  const program = observableBrowser(folder);
  const bare = join(folder, "bare");
  const client = join(folder, "client");
  // Chromium refuses to run as root with its sandbox on, so the switch is added only for user id
  // 0. Where `getuid` doesn't exist, as on Windows, it is left out.
  const startBare = () =>
    spawn(program, [
      `--user-data-dir=${bare}`,
      "--headless=new",
      "--no-first-run",
      ...(process.getuid?.() === 0 ? ["--no-sandbox"] : []),
      world.address,
    ]);
  const startClient = () =>
    spawn(process.execPath, ["--import", "tsx", "host/main.ts"], {
      env: {
        ...process.env,
        KORVEL_CHROMIUM: program,
        KORVEL_ENV: "production",
        KORVEL_HEADLESS: "1",
        KORVEL_SERVICE_URL: world.address,
        KORVEL_USER_DATA: client,
      },
    });
  try {
    const times = { bare: [] as number[], client: [] as number[] };
    // The first round makes the profiles. In turns, so that a busy moment of the machine slows both.
    for (let round = 0; round <= ROUNDS; round++) {
      const [bareMs, clientMs] = [
        await millisecondsToPage(startBare, bare),
        await millisecondsToPage(startClient, join(client, "windows")),
      ];
      if (round === 0) continue;
      times.bare.push(bareMs);
      times.client.push(clientMs);
    }
    // The ratio is taken from the two medians: 400 ms and 560 ms give 1.4, which keeps the limit
    // of 1.5.
    const [bareMs, clientMs] = [median(times.bare), median(times.client)];
    return [
      { what: "a bare browser's first page", value: bareMs, unit: "ms" },
      { what: "the desktop client's first page", value: clientMs, unit: "ms" },
      { what: "the client beside the browser", value: clientMs / bareMs, unit: "×", limit: 1.5 },
    ];
  } finally {
    await world.remove();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
}

/** From the start of the process to the page's first paint, by the page's own clock. */
async function millisecondsToPage(start: () => ChildProcess, profile: string): Promise<number> {
  const doorFile = join(profile, "DevToolsActivePort");
  // The file of the round before would still name the old port, and the connection would go to a
  // process that has ended.
  rmSync(doorFile, { force: true });
  // Wall-clock time, because the page's answer is in milliseconds since 1970 too and the two are
  // subtracted.
  const startedAt = Date.now();
  const started = start();
  const ended = new Promise((resolve) => started.once("exit", resolve));
  const failure = ended.then(() => Promise.reject(new Error("It ended before it showed a page.")));
  // A process that ends early never offers a port, so its end makes the race fail with a clear
  // error.
  const port = await Promise.race([portIn(doorFile), failure]);
  failure.catch(() => {});
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
  let paintedAt: number | undefined;
  // Polling every 20 ms only delays the discovery. The value itself is the moment that the browser
  // recorded for the paint, so it isn't rounded up to the next poll.
  while (paintedAt === undefined) {
    await setTimeout(POLL_MS);
    for (const page of browser.contexts().flatMap((context) => context.pages())) {
      // A page that navigates or closes meanwhile makes `evaluate` fail; this counts as not
      // painted yet, and the next turn asks again. Once there is a value, `??=` asks no further
      // page.
      paintedAt ??= await page.evaluate(firstPaint).catch(() => undefined);
    }
  }
  await browser.close();
  started.kill("SIGTERM");
  // The next round deletes the port file and starts in this profile again, so the process must be
  // gone by then.
  await ended;
  return paintedAt - startedAt;
}

/** When the client's page showed something, in milliseconds since 1970. */
function firstPaint(): number | undefined {
  // Playwright runs this inside the page, so it can use nothing from this module. Without the
  // paint entry or the words "Sign in" it answers undefined and is asked again. The time is that
  // of the first paint, even if the words came later.
  const paint = performance.getEntriesByName("first-contentful-paint")[0];
  return paint && document.body.textContent.includes("Sign in")
    ? performance.timeOrigin + paint.startTime
    : undefined;
}
