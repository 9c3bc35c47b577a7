/*
 * Runs the client on a memory platform and checks how tab windows are opened, stored, restored,
 * reopened and kept ready. The start function builds a host over a settings folder that lasts for
 * one test, so a second call plays the next launch. Tests speak for the pages through bridge
 * messages, read what the host sent back, and advance the clock by hand past the delays for
 * saving, showing and warming up. The route and settings readers are also checked directly,
 * without a host.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, it } from "vitest";
import { createMemoryPlatform, type MemoryPlatformOptions } from "@/host/platform/memory/memory-platform";
import type { NativeWindow } from "@/host/platform/window";
import { createHost } from "@/host/startup/create-host";
import { absentParts } from "@/host/startup/host-parts";
import { startApp } from "@/host/startup/start-app";
import type { TabsState } from "@/shared/bridge/payloads/tabs";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { clientRoute, readPopoutEntries } from "./popout-entry";

const BOUNDS = { x: 100, y: 80, width: 900, height: 700 };
const ANA = {
  id: "user_ana",
  email: "ana@example.com",
  fullName: "Ana",
  organizationId: "o",
  organizationName: "N",
};
/**
 * Differs from Ana only in the id, which is what the entries of tab windows are matched by.
 */
const BEN = { ...ANA, id: "user_ben" };

let userData: string;
beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), "korvel-popouts-"));
});
afterEach(() => rmSync(userData, { recursive: true }));

/** Each call is a new start of the client with the settings of the one before; Ana is signed in. */
async function start(options: MemoryPlatformOptions = {}) {
  const platform = createMemoryPlatform({ userData, ...options });
  // Their windows would be two more.
  const { notificationWindow, transcriptionWindow } = absentParts;
  const host = createHost(platform, { notificationWindow, transcriptionWindow });
  const { settings } = host;
  settings.setSetting(
    "accounts",
    [ANA, BEN].map((user) => ({ ...user, organizationIconUrl: null })),
  );
  settings.setEncryptedStoreValue("accountTokens", { user_ana: "token-a", user_ben: "token-b" });
  // This token decides who is active: the test with two accounts turns to Ben by writing token-b
  // here.
  settings.setEncryptedStoreValue("accessToken", "token-a");
  platform.application.becomeReady();
  await startApp(host);
  const all = () => platform.windows.all();
  // Counts hidden windows too, so one that stands ready is among them.
  const popouts = () => all().filter((window) => window !== host.mainWindow.getWindow());
  // The host hands out plain native windows; the page's test methods are reached through the
  // platform's window of the same id. Nothing happens if that window is gone.
  const say = (window: NativeWindow, channel: string, payload?: unknown) =>
    all()
      .find(({ id }) => id === window.id)
      ?.page.say(encodeMessage({ kind: "message", channel, payload }));
  const received = (window: NativeWindow | undefined) =>
    all()
      .find(({ id }) => id === window?.id)
      ?.page.received.map((text) => decodeMessage<HostToPage>(text)) ?? [];
  const main = host.mainWindow.getWindow() ?? expect.fail("There is no main window");
  const open = (path: string, id: string) => {
    const window = host.popoutWindows.createPopoutWindow(path, id, { bounds: BOUNDS });
    window.page.load(window.page.address());
    // Plays the page's first paint for the newest window, which is then shown without waiting for
    // the limit of 1000 ms.
    platform.windows.all().at(-1)?.page.emit("ready-to-show", undefined);
    return window;
  };
  return { platform, host, main, popouts, say, received, open };
}

/**
 * The last path becomes the active tab, and the active tab's path is what gets stored for a
 * window: "/m/memo_1" and "/m/memo_3" give "/m/memo_3".
 */
function tabs(...paths: string[]): TabsState {
  const list = paths.map((path) => ({ id: `tab_${path}`, path }));
  return { tabs: list, activeTabId: list.at(-1)?.id ?? "", closedTabs: [] };
}

// A missing leading slash is added. Text that parses as a whole address is turned away before
// that; "//evil.example/a" doesn't parse without a base, so it is checkAddress that must refuse
// it.
it.each([
  ["/m/memo_1?chatId=chat_1", "/m/memo_1?chatId=chat_1"],
  ["folders/folder_1", "/folders/folder_1"],
  ["//evil.example/a", "/home"],
  ["https://evil.example/a", "/home"],
  ["javascript:alert(1)", "/home"],
  ["", "/home"],
  [7, "/home"],
])("a window that should open at %j opens at %s", (path, route) => {
  expect(clientRoute(path)).toBe(route);
});

it("passes over what isn't a window in the settings file", () => {
  const good = { id: "popout-1", path: "/home", bounds: BOUNDS };
  // After the good entry, each one fails a check: null is no object, 7 has no id, "a b" contains a
  // space, and an x of null is no finite number.
  const stored = [good, null, 7, { ...good, id: "a b" }, { ...good, bounds: { ...BOUNDS, x: null } }];
  expect(readPopoutEntries(stored)).toEqual([good]);
  expect(readPopoutEntries("popout-1")).toEqual([]);
});

describe("tab windows", () => {
  it("that are open at a quit come back where they were, on the page that they showed", async () => {
    // Unpackaged, the quit really ends the client. The next test leaves the option out and gets a
    // quit that goes on in the background.
    const first = await start({ isPackaged: false });
    const window = first.open("/m/memo_1", "popout-1");
    first.open("/m/memo_2", "popout-2");
    first.say(window, "tab-window:state-changed", tabs("/m/memo_1", "/m/memo_3"));
    window.setBounds({ x: 200 });
    first.platform.application.quit();
    // Far less than the 500 ms of the delayed save, so the new tab and the moved bounds must have
    // been stored by the flush at before-quit.
    await first.platform.clock.advance(10);
    expect(first.platform.ended).toHaveLength(1);

    const next = await start();
    const came = next.popouts().map(({ page, bounds }) => [new URL(page.address()).hash, bounds()]);
    expect(came).toEqual([
      ["#/m/memo_3", { ...BOUNDS, x: 200 }],
      ["#/m/memo_2", BOUNDS],
    ]);
    // Restored windows don't take the focus unless they stand in for the main window.
    expect(next.main.isFocused()).toBe(true);
  });

  it("come back with the main window after a quit that goes on in the background", async () => {
    const { platform, host, popouts, open } = await start();
    open("/m/memo_1", "popout-1");
    platform.application.quit();
    expect(platform.windows.all()).toEqual([]);
    await platform.clock.advance(10);
    platform.application.emit("activate", undefined);
    expect(host.mainWindow.isVisible()).toBe(true);
    expect(popouts()).toHaveLength(1);
  });

  it("stand in for a main window that was closed before the quit", async () => {
    const first = await start({ isPackaged: false });
    first.open("/m/memo_1", "popout-1");
    first.main.close();
    first.platform.application.quit();
    await first.platform.clock.advance(10);
    const next = await start();
    // Long enough for the limit after which a window is shown even if its page hasn't said that it
    // is ready.
    await next.platform.clock.advance(1000);
    expect(next.main.isVisible()).toBe(false);
    expect(next.popouts().map((window) => window.isFocused())).toEqual([true]);
  });

  it("that the user closes stay closed, and their tabs can be reopened", async () => {
    const { host, main, popouts, say, received, open } = await start();
    // Without a reported tab state the main window would leave no entry when it closes, and the
    // later part of this test would prove nothing.
    say(main, "tab-window:state-changed", tabs("/home"));
    const window = open("/m/memo_1", "popout-1");
    const state = tabs("/m/memo_1", "/m/memo_2");
    say(window, "tab-window:state-changed", state);
    window.close();
    expect(host.settings.getSetting("popoutWindows")).toEqual([]);
    expect(received(main)).toContainEqual(
      expect.objectContaining({ channel: "tab-window:forget-tabs", payload: { windowId: "popout-1" } }),
    );

    // A main window that was closed and is back has its tabs, and keeps them.
    main.close();
    // Being shown takes the main window's entry off the closed list. Left there as the newest, it
    // would be reopened in place of popout-1.
    void host.mainWindow.show();
    say(main, "tab-window:reopen-window");
    const reopened = popouts()[0] ?? expect.fail("Nothing was reopened");
    expect(popouts()).toEqual([reopened]);
    expect(reopened.bounds()).toEqual(BOUNDS);
    // The tabs were sent with sendToWindowWhenReady, so they are looked for only after the page
    // has spoken.
    say(reopened, "tab-window:state-changed", tabs("/home"));
    expect(received(reopened).at(-1)).toMatchObject({ channel: "tab-window:adopt-tabs", payload: state });
    expect(host.popoutWindows.reopenLastClosedWindow()).toBeUndefined();
  });

  it("of one account make room for another's and come back with it", async () => {
    const { host, main, popouts, open } = await start();
    open("/m/memo_1", "popout-1");
    const become = (token: string) => {
      host.settings.setEncryptedStoreValue("accessToken", token);
      host.popoutWindows.showWindowsOfActiveAccount();
    };
    become("token-b");
    // Ana's window was destroyed and not closed by the user, so its entry stays and brings it back
    // below.
    expect([popouts().length, main.isFocused()]).toEqual([0, true]);
    become("token-a");
    expect(popouts()).toHaveLength(1);

    // The client stays on the screen, also when the main window was closed.
    main.close();
    expect(main.isVisible()).toBe(false);
    // The restored window may still be waiting for its page. One has to be visible, or the switch
    // would find the client off the screen and leave the main window hidden.
    popouts()[0]?.show();
    become("token-b");
    expect([popouts().length, main.isVisible()]).toEqual([0, true]);
  });
});

it("new windows never hide another one exactly", async () => {
  const { platform, host, main, popouts } = await start();
  for (let count = 0; count < 5; count += 1) {
    main.focus();
    host.popoutWindows.openNewWindow();
    // Gives the new window time to be shown, since only visible windows count as taking up a
    // place.
    await platform.clock.advance(1000);
  }
  const places = [main, ...popouts()].map((window) => `${window.bounds().x}, ${window.bounds().y}`);
  expect(new Set(places).size).toBe(6);
});

it("there is one window while nobody is signed in", async () => {
  const { platform, host, main, popouts, say } = await start();
  host.accounts.stored.clear();
  main.close();
  host.popoutWindows.openNewWindow();
  say(main, "tab-window:state-changed", tabs("/"));
  // The main window's report starts the warm-up timer. When it ends, nobody is signed in, so no
  // window is made ready.
  await platform.clock.advance(3000);
  expect([popouts().length, main.isFocused()]).toEqual([0, true]);
});

it("a window that stands ready takes the next tab, and another gets ready", async () => {
  const { platform, host, main, popouts, say, received } = await start();
  // A report from a visible window starts the warm-up, which creates the hidden window 3000 ms
  // later.
  say(main, "tab-window:state-changed", tabs("/home"));
  await platform.clock.advance(3000);
  const [ready] = popouts();
  if (!ready) return expect.fail("No window stands ready");
  expect(ready.isVisible()).toBe(false);
  // A window that stands ready has no entry until it is shown, so a quit now wouldn't bring it
  // back.
  expect(host.settings.getSetting("popoutWindows")).toEqual([]);
  say(ready, "tab-window:state-changed", tabs("/home"));

  const tab = { id: "tab_1", path: "/m/memo_1" };
  expect(host.popoutWindows.openWindowForTab(tab, "window_1", { x: 50, y: 60 })).toEqual({ reused: true });
  expect(ready.isFocused()).toBe(true);
  expect(received(ready).at(-1)).toMatchObject({
    channel: "tab-window:adopt-tabs",
    payload: { tabs: [tab] },
  });
  expect(host.settings.getSetting("popoutWindows")).toHaveLength(1);
  // The ready window is used up and no other has been made yet, so this tab gets a window of its
  // own.
  expect(host.popoutWindows.openWindowForTab(tab, "window_2", { x: 50, y: 60 })).toEqual({ reused: false });
  // Now that it is visible, its report starts the next warm-up. The 3000 ms also outlast the limit
  // for showing window_2, which leaves only the new ready window hidden.
  say(ready, "tab-window:state-changed", tabs("/m/memo_1"));
  await platform.clock.advance(3000);
  expect(popouts().filter((window) => !window.isVisible())).toHaveLength(1);
});

it("no window gets ready while somebody is being welcomed, whose page would go on with that", async () => {
  const { platform, main, popouts, say } = await start();
  main.page.load(platform.windows.pageAddress("index.html", "/onboarding/ready"));
  say(main, "tab-window:state-changed", tabs("/onboarding/ready"));
  await platform.clock.advance(3000);
  expect(popouts()).toEqual([]);
  main.page.load(platform.windows.pageAddress("index.html", "/home"));
  // A warm-up that was turned down doesn't repeat by itself; it takes another report to start the
  // timer.
  say(main, "tab-window:state-changed", tabs("/home"));
  await platform.clock.advance(3000);
  expect(popouts()).toHaveLength(1);
});

it("windows that were hidden with the application come back with it, the one in use in front", async () => {
  const { platform, host, main, open } = await start();
  const window = open("/m/memo_1", "popout-1");
  // Called before the hide, while the windows are still visible and the one in use has the focus.
  host.appWindows.markWindowsForAppHide();
  platform.application.hide();
  platform.application.emit("activate", undefined);
  expect([main.isVisible(), window.isVisible(), window.isFocused()]).toEqual([true, true, true]);
});
