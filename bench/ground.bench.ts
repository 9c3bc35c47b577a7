/*
 * Takes three basic figures of the project: the time of its static checks, the compressed size of
 * the code that the main window loads first, and the first paint of a signed-in page. The size is
 * read from the built pages in `dist/pages`, so a build has to exist beforehand. The three are
 * taken strictly in turn, since the checks block the process until they are done.
 */
import { spawnSync } from "node:child_process";
import { readFileSync } from "node:fs";
import { gzipSync } from "node:zlib";
import { chromium } from "@playwright/test";
import { signIn, World } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { type Figure, median } from "./figure";

const PAINTS = 7;

export default async function measureGround(): Promise<Figure[]> {
  return [
    { what: "type check and lint", value: secondsOfChecks(), unit: "s", limit: 10 },
    { what: "entry code of the main window, compressed", value: entryKilobytes(), unit: "KB", limit: 200 },
    { what: "first paint of a signed-in page", value: await firstPaintMs(), unit: "ms", limit: 500 },
  ];
}

/**
 * The checks run one after another, so the result is the sum of all three, each with the start of
 * its own process. `--incremental false` keeps the type check from reusing an earlier result.
 */
function secondsOfChecks(): number {
  const started = performance.now();
  for (const args of [
    ["node_modules/typescript-native/bin/tsc", "--noEmit", "--incremental", "false"],
    ["node_modules/@biomejs/biome/bin/biome", "check", "."],
    ["tools/check-imports.mjs"],
  ]) {
    spawnSync(process.execPath, args);
  }
  return (performance.now() - started) / 1000;
}

interface ManifestEntry {
  file: string;
  imports?: string[];
}

/** The entry file and all that it imports before the first page is chosen. */
function entryKilobytes(): number {
  const manifest: Record<string, ManifestEntry> = JSON.parse(
    readFileSync("dist/pages/.vite/manifest.json", "utf8"),
  );
  const files = new Set<string>();
  // Follows `imports` from entry to entry. `files` is the result and also the guard: a file that
  // several entries share counts once, and a circle of imports comes to an end.
  const visit = (key: string) => {
    const entry = manifest[key];
    if (!entry || files.has(entry.file)) return;
    files.add(entry.file);
    entry.imports?.forEach(visit);
  };
  visit("index.html");
  // Each file is compressed by itself and the lengths are added up, with 1,000 bytes to a KB:
  // 150,000 and 30,000 bytes make 180 KB, within the limit of 200.
  const bytes = [...files].map((file) => gzipSync(readFileSync(`dist/pages/${file}`)).length);
  return bytes.reduce((sum, length) => sum + length, 0) / 1000;
}

async function firstPaintMs(): Promise<number> {
  const world = await World.create();
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage();
  await signIn(page, world, "Ana Ruiz");
  const paints: number[] = [];
  for (let count = 0; count < PAINTS; count++) {
    await page.goto(`${world.address}/home`);
    paints.push(
      await page.evaluate(
        () =>
          new Promise<number>((resolve) => {
            // The paint may have happened before this runs; `buffered` hands over entries recorded
            // earlier. A batch without the wanted entry is passed over, and the observer waits on.
            new PerformanceObserver((list) => {
              const paint = list.getEntriesByName("first-contentful-paint")[0];
              if (paint) resolve(paint.startTime);
            }).observe({ type: "paint", buffered: true });
          }),
      ),
    );
  }
  // Reached only after all seven loads. `startTime` counts from the start of each navigation, so
  // the values can be compared, and the median is the fourth smallest.
  await browser.close();
  await world.remove();
  return median(paints);
}
