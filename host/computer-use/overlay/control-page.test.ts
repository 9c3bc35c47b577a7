/*
 * Runs the control page in a real headless Chromium, with one browser and a temporary folder for
 * the whole file. The test draws states through `updateScript`, reads the button's label back and
 * clicks it, while a listener records and cancels each navigation the page asks for.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { startChromiumPlatform } from "@/host/platform/chromium/chromium-platform";
import { findChromium } from "@/tools/find-chromium.mjs";
import { CONTROL_PAGE, type ControlPageState, STOP_ADDRESS, updateScript } from "./control-page";

/**
 * Has to be a picture the browser can decode, because drawing waits for its load event and rejects
 * on an error.
 */
const DOT =
  "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

const folder = mkdtempSync(join(tmpdir(), "korvel-control-"));
const exit = vi.fn();
let platform: Awaited<ReturnType<typeof startChromiumPlatform>>;

beforeAll(async () => {
  platform = await startChromiumPlatform({
    program: findChromium() ?? "chromium",
    headless: true,
    isPackaged: false,
    userData: join(folder, "data"),
    applicationFolder: folder,
    serviceUrl: "http://127.0.0.1:9",
    pages: { folder },
    bridgeScript: "",
    installVersion() {},
    exit,
  });
  await platform.application.takeInstanceLock();
}, 60_000);
afterAll(async () => {
  platform.application.quit();
  // The folder goes only after the browser has reported its exit, since its user data lies in
  // there.
  await vi.waitFor(() => expect(exit).toHaveBeenCalled(), 30_000);
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
}, 60_000);

test("the page says how the stop goes, and its button stops only while that makes sense", async () => {
  const window = platform.windows.open({ bounds: { width: 320, height: 200 }, pageArguments: [] });
  const { page } = window;
  const asked: string[] = [];
  page.on("will-navigate", (event) => {
    asked.push(event.address);
    event.cancel();
  });
  // Listens before the load begins, so that the event can't be missed.
  const loaded = new Promise((resolve) => page.on("did-load", resolve));
  page.load(CONTROL_PAGE);
  await loaded;
  const draw = (state: Partial<ControlPageState>) =>
    page.run(updateScript({ phase: "running", previewUrl: DOT, stopInFlight: false, ...state }));
  const label = () => page.run("document.querySelector('a').getAttribute('aria-label')");
  const click = () => page.run("document.querySelector('a').click()");

  expect(await draw({ previewUrl: null })).toBe(false);
  expect(await draw({})).toBe(true);
  expect(await label()).toBe("Stop Computer Use");
  await draw({ phase: "stopping" });
  expect(await label()).toBe("Stopping Computer Use");
  await click();
  // A stop in flight outranks the failed phase: the label says stopping and the click does
  // nothing.
  await draw({ phase: "stop_failed", stopInFlight: true });
  expect(await label()).toBe("Stopping Computer Use");
  await click();
  await draw({ phase: "stop_failed" });
  expect(await label()).toBe("Stop failed. Try again");
  // Both clicks so far fell on a disabled button, so no address was asked for.
  expect(asked).toEqual([]);
  await click();
  // The navigation is reported some time after the click, hence the wait.
  await vi.waitFor(() => expect(asked).toEqual([STOP_ADDRESS]), 30_000);
  // The page stays for the next try.
  expect([window.isClosed(), await label()]).toEqual([false, "Stop failed. Try again"]);
}, 60_000);
