/*
 * Starts real browser processes through WindowsBrowser, without a visible screen and with a fresh
 * folder for each test. The tests cover a restart after the browser has ended, the refusal to
 * start after close(), and the errors for programs that can't serve as the browser.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { findChromium } from "@/tools/find-chromium.mjs";
import { WindowsBrowser } from "./windows-browser";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "korvel-browser-"));
});
// A browser that is still ending may hold or write files for a moment, hence the retries.
afterEach(() => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }));

function createBrowser(program = findChromium() ?? "chromium") {
  const screens: number[] = [];
  const browser = new WindowsBrowser({
    program,
    folder,
    headless: true,
    emptyPage: "about:blank",
    // Adds one entry per start, so the length of screens tells how often a browser started.
    onStart: (_, { length }) => void screens.push(length),
  });
  return { browser, screens };
}

test("a browser that ended with its last window starts again for the next one", async () => {
  const { browser, screens } = createBrowser();
  const first = await browser.openWindow();
  browser.session()?.tell("Browser.close");
  // At once, while the browser is still on its way out.
  const second = await browser.openWindow();
  expect(second.targetId).not.toBe(first.targetId);
  // Two starts, each of which reported one screen.
  expect(screens).toEqual([1, 1]);
  await browser.close();
  await expect(browser.openWindow()).rejects.toThrow();
}, 30_000);

test.each([
  { program: "/nowhere/chromium", reason: "isn't a program" },
  { program: process.execPath, reason: "needs a screen" },
])("$program as the browser fails the start with a word why", async ({ program, reason }) => {
  await expect(createBrowser(program).browser.start()).rejects.toThrow(reason);
});
