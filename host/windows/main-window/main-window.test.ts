/*
 * Tests MainWindow against an in-memory platform whose clock moves only when a test advances it,
 * so delays and limits take no real time. Settings go to a real file in a temporary folder, which
 * lets one test start the client several times and see what survives. Most tests drive the window
 * through its public methods and read the outcome from the fake window, the settings or the
 * messages its page received.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform, type MemoryPlatformOptions } from "@/host/platform/memory/memory-platform";
import { openSettingsStore } from "@/host/settings/settings-store";
import { decodeMessage, encodeMessage } from "@/shared/bridge/wire";
import { MINUTE_MS } from "@/shared/durations";
import { AppWindowRegistry } from "../app-window-registry";
import { MainWindow } from "./main-window";
import { defaultWindowBounds } from "./window-bounds";

const BOUNDS = { x: 100, y: 80, width: 900, height: 700 };

let folder: string;
beforeEach(() => {
  // New for each test but shared by all createMainWindow calls within it; that is how settings
  // pass from one start to the next.
  folder = mkdtempSync(join(tmpdir(), "korvel-window-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

/** Each call is a new start of the client with the settings of the one before. */
function createMainWindow(options: MemoryPlatformOptions = {}) {
  const platform = createMemoryPlatform(options);
  const log = recordingLog();
  const { secrets } = platform;
  const settings = openSettingsStore({ file: join(folder, "settings.json"), secrets, log });
  const appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log);
  const mainWindow = new MainWindow({ platform, settings, log, bridge, appWindows });
  // Looked up on each call, because a window that closed for good is replaced by another object.
  const theWindow = () => platform.windows.all()[0] ?? expect.fail("There is no window");
  const received = () => theWindow().page.received.map((text) => decodeMessage(text));
  return { platform, settings, log, mainWindow, theWindow, received };
}

describe("bounds", () => {
  const display = (workArea: { x: number; y: number; width: number; height: number }) => ({
    id: 1,
    bounds: workArea,
    workArea,
    scaleFactor: 1,
  });

  // The size is the work area less 20 on each side, at most 1280 by 800, and centred. For 1366 by
  // 728 that gives 1280 by 688 at x = (1366 - 1280) / 2 = 43 and y = 20. In the 30 by 30 area the
  // margins leave less than nothing, so the size stops at 0 and the position is the middle, 15.
  it.each([
    [
      { x: 0, y: 0, width: 1366, height: 728 },
      { x: 43, y: 20, width: 1280, height: 688 },
    ],
    [
      { x: -1920, y: 0, width: 1920, height: 1080 },
      { x: -1600, y: 140, width: 1280, height: 800 },
    ],
    [
      { x: 0, y: 0, width: 30, height: 30 },
      { x: 15, y: 15, width: 0, height: 0 },
    ],
  ])("of a first window in %o leave a margin", (workArea, bounds) => {
    expect(defaultWindowBounds(display(workArea))).toEqual(bounds);
  });

  it("come back at the next start, unless their display is gone", () => {
    createMainWindow().settings.setSetting("windowBounds", BOUNDS);
    const next = createMainWindow();
    next.mainWindow.init();
    expect(next.theWindow().bounds()).toEqual(BOUNDS);
    // An x of 5000 lies beyond the display, so the last start must fall back to the default
    // bounds.
    next.settings.setSetting("windowBounds", { ...BOUNDS, x: 5000 });
    const last = createMainWindow();
    last.mainWindow.init();
    expect(last.theWindow().bounds()).toEqual(last.mainWindow.getDefaultWindowBounds());
  });

  it("are saved once a move has come to rest, or at once when the window hides", async () => {
    const { platform, settings, mainWindow, theWindow } = createMainWindow();
    void mainWindow.show();
    // Five moves, 100 ms apart, keep putting the save off. Nothing is stored even 100 ms after the
    // last one, until hide() writes the final position, x = 4.
    for (let x = 0; x < 5; x += 1) {
      theWindow().setBounds({ ...BOUNDS, x });
      await platform.clock.advance(100);
    }
    expect(settings.getSetting("windowBounds")).toBeUndefined();
    mainWindow.hide();
    expect(settings.getSetting("windowBounds")).toEqual({ ...BOUNDS, x: 4 });
  });

  it("of a maximized window aren't kept, but that it was maximized is", async () => {
    const { platform, settings, mainWindow, theWindow } = createMainWindow();
    void mainWindow.show();
    theWindow().maximize();
    // Stands for the system reporting the enlarged bounds. The second that follows gives a delayed
    // save time to run, which shows that these bounds are left out.
    theWindow().observe({ bounds: { x: 0, y: 0, width: 1920, height: 1040 } });
    await platform.clock.advance(1000);
    expect(settings.getSetting("windowBounds")).toBeUndefined();
    const next = createMainWindow();
    void next.mainWindow.show();
    expect(next.theWindow().isMaximized()).toBe(true);
  });
});

it("only hides when the user closes it, and closes for good when the client quits", async () => {
  const { platform, mainWindow, theWindow, received } = createMainWindow();
  void mainWindow.show();
  const window = theWindow();
  window.close();
  expect([window.isClosed(), window.isVisible()]).toEqual([false, false]);
  expect(received()).toContainEqual({ kind: "message", channel: "main-window:closed" });
  // Registered after MainWindow's own quit listeners, so the quit is cancelled only once they have
  // run. The window has still closed by then, as the next expectation shows.
  const stop = platform.application.on("will-quit", (event) => event.cancel());
  platform.application.quit();
  expect(mainWindow.isDestroyed()).toBe(true);
  // Runs the zero-delay callback in which MainWindow notices the cancelled quit and goes back to
  // hiding on close.
  await platform.clock.advance(0);
  stop();

  void mainWindow.show();
  theWindow().close();
  expect(mainWindow.isDestroyed()).toBe(false);
});

it("lets everybody wait for the same boot of its own page", async () => {
  const { platform, mainWindow, theWindow } = createMainWindow();
  const booted: string[] = [];
  void mainWindow.ensureExists().then(() => booted.push("first"));
  void mainWindow.show().then(() => booted.push("second"));
  // A second window whose page sends the same boot message. It must not resolve the promises,
  // because only the main window's own page counts.
  const other = platform.windows.open({ bounds: BOUNDS, pageArguments: [] });
  const didBoot = encodeMessage({ kind: "message", channel: "app-did-boot" });
  other.page.load(platform.windows.pageAddress("index.html"));
  other.page.say(didBoot);
  await platform.clock.advance(0);
  expect(booted).toEqual([]);
  theWindow().page.say(didBoot);
  await platform.clock.advance(0);
  expect(booted).toEqual(["first", "second"]);
});

it("gives up a picture that the page never gives, and takes the next one", async () => {
  const { platform, mainWindow, theWindow } = createMainWindow();
  void mainWindow.show();
  const picture = new Uint8Array([1, 2]);
  theWindow().page.picture = () => new Promise(() => {});
  // The expectation is attached before the clock moves, so the rejection already has a handler
  // when the 3000 ms limit strikes.
  const failure = expect(mainWindow.captureScreenshot()).rejects.toMatchObject({ name: "TimeoutError" });
  await platform.clock.advance(3000);
  await failure;
  theWindow().page.picture = () => picture;
  expect(await mainWindow.captureScreenshot()).toBe(picture);
});

it("counts how long nobody has looked at it, except while a recording runs", async () => {
  const { platform, mainWindow } = createMainWindow();
  void mainWindow.show();
  expect(mainWindow.blurClock.blurredTime()).toBeUndefined();
  mainWindow.hide();
  await platform.clock.advance(MINUTE_MS);
  expect(mainWindow.blurClock.blurredTime()).toBe(60_000);
  mainWindow.blurClock.lockBlurredTime();
  expect(mainWindow.blurClock.blurredTime()).toBeUndefined();
  // The window is still hidden, so unlocking starts a new count from zero: one second later it
  // reads 1000, not 61,000.
  mainWindow.blurClock.unlockBlurredTime(mainWindow.isFocused());
  await platform.clock.advance(1000);
  expect(mainWindow.blurClock.blurredTime()).toBe(1000);
});

it("shows its badge in Mission Control while it is on the screen", () => {
  const { platform, mainWindow, theWindow, received } = createMainWindow();
  mainWindow.init();
  const [program] = platform.programs.started;
  const say = (from: string, to: string) => {
    const eventMessage = `transition from ${from} to ${to}`;
    const line = `${JSON.stringify({ category: "missioncontrol", eventMessage })}\n`;
    // Cuts the line after 20 characters, since a program's output may arrive in pieces that have
    // to be joined again.
    program?.emit("output", line.slice(0, 20));
    program?.emit("output", line.slice(20));
  };
  // The window was created but not shown, so the transition sends nothing to its page.
  say(".off", ".missionControl");
  expect(received()).toEqual([]);
  void mainWindow.show();
  say(".off", ".missionControl");
  // Repeating a transition adds no second message; minimizing then accounts for the one with
  // isVisible false.
  say(".off", ".missionControl");
  theWindow().minimize();
  const channel = "main-window:mission-control-locator-state";
  expect(received()).toEqual([
    { kind: "message", channel, payload: { isVisible: true } },
    { kind: "message", channel, payload: { isVisible: false } },
  ]);
});
