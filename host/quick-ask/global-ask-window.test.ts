/*
 * Drives the quick-ask window through a whole host on an in-memory platform: tests press
 * shortcuts, move the focus and send messages as the page would, then read back the window's state
 * and what the pages received. start() builds platform and host, starts the app and sets the
 * feature flag, in that order, and hands back the pieces to work with. Work that runs through
 * promises is let finish with settled() before its outcome is checked. The data folder is new for
 * each test, so a changed shortcut doesn't carry over.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { settled } from "@/host/platform/memory/memory-clock";
import { createMemoryPlatform, type MemoryPlatformOptions } from "@/host/platform/memory/memory-platform";
import { createHost } from "@/host/startup/create-host";
import { absentParts } from "@/host/startup/host-parts";
import { startApp } from "@/host/startup/start-app";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";

let userData: string;
beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), "korvel-quick-ask-"));
});
afterEach(() => rmSync(userData, { recursive: true }));

async function start(system: MemoryPlatformOptions["system"] = "macos", isFeatureEnabled = true) {
  const platform = createMemoryPlatform({ userData, system });
  // Their windows would be two more.
  const { notificationWindow, transcriptionWindow } = absentParts;
  // With those two absent, the main window and the quick-ask window are all that the platform
  // lists, which the destructuring by position below relies on.
  const host = createHost(platform, { notificationWindow, transcriptionWindow });
  platform.application.becomeReady();
  await startApp(host);
  const { globalAskWindow } = host;
  globalAskWindow.setFeatureEnabled(isFeatureEnabled);
  // In order of opening: the main window comes from startApp, the other from setFeatureEnabled.
  // Where the feature is off or unsupported the list has one entry and quickAsk is undefined,
  // hence the optional chaining throughout.
  const [main, quickAsk] = platform.windows.all();
  // Reads the page's whole history at the time of the call, the quick-ask page's unless another
  // window is given. Wire texts of other kinds are dropped, so callers can compare channels and
  // payloads directly.
  const told = (window = quickAsk) =>
    (window?.page.received ?? [])
      .map((text) => decodeMessage<HostToPage>(text))
      .flatMap((message) => (message.kind === "message" ? [message] : []));
  return {
    ...{ platform, globalAskWindow, shortcut: globalAskWindow.shortcut, main, quickAsk, told },
    // Goes in through the page's side of the wire, so the host's own channel handling is tested
    // along with the window.
    say: (channel: string, payload?: unknown) =>
      quickAsk?.page.say(encodeMessage({ kind: "message", channel, payload })),
  };
}

test.each([
  { workArea: { x: 0, y: 0, width: 1920, height: 1040 }, x: 540, y: 145 },
  { workArea: { x: 0, y: 0, width: 1000, height: 500 }, x: 80, y: 40 },
  { workArea: { x: 1920, y: -200, width: 1920, height: 1040 }, x: 2460, y: -55 },
])("the shortcut opens the window on the display with the pointer: $workArea", async ({ workArea, x, y }) => {
  const { platform, quickAsk, told } = await start();
  // The first display is a decoy. A window placed on it would get a negative x near -3000, which
  // matches none of the expected positions.
  platform.displays.set({ workArea: { x: -3000, y: 0, width: 1500, height: 900 } }, { workArea });
  platform.displays.pointerPosition = { x: workArea.x + 5, y: workArea.y + 5 };
  expect(quickAsk?.isVisible()).toBe(false);
  platform.shortcuts.press("Alt+Shift+S");
  expect(quickAsk?.isFocused()).toBe(true);
  // For the first row x is (1920 - 840) / 2 = 540 and y is (1040 - 460) / 4 = 145. The second
  // row's height would give y = 10, so the least margin of 40 applies. The third adds its
  // display's origin: 1920 + 540 and -200 + 145.
  expect(quickAsk?.bounds()).toEqual({ x, y, width: 840, height: 460 });
  platform.shortcuts.press("Alt+Shift+S");
  expect(quickAsk?.isVisible()).toBe(false);
  expect(told().map(({ channel }) => channel)).toEqual([
    "global-ask-window:shown",
    "global-ask-window:hidden",
  ]);
});

test("a click elsewhere hides the window, unless a menu is open in it", async () => {
  const { globalAskWindow, quickAsk, main, say, told } = await start();
  // Two interactions start and one ends, which leaves a count of 1, so the first blur must not
  // hide the window. The next end brings it to 0, and the blur after that does.
  globalAskWindow.show();
  say("global-ask-window:set-interaction-active", { isActive: true });
  say("global-ask-window:set-interaction-active", { isActive: true });
  say("global-ask-window:set-interaction-active", { isActive: false });
  main?.focus();
  expect(quickAsk?.isVisible()).toBe(true);
  say("global-ask-window:set-interaction-active", { isActive: false });
  // The window has to get the focus back first, as there is no blur without it.
  quickAsk?.focus();
  main?.focus();
  expect(quickAsk?.isVisible()).toBe(false);
  // Hiding causes a blur of its own. Exactly one event shows that the blur handler didn't hide the
  // window a second time.
  expect(told().filter(({ channel }) => channel === "global-ask-window:hidden")).toHaveLength(1);

  // What was open when the window went is gone the next time.
  globalAskWindow.show();
  say("global-ask-window:set-interaction-active", { isActive: true });
  globalAskWindow.hide();
  globalAskWindow.show();
  main?.focus();
  expect(quickAsk?.isVisible()).toBe(false);
});

test("the shortcut brings back a window that the user has put into the task bar", async () => {
  const { platform, globalAskWindow, quickAsk } = await start();
  globalAskWindow.show();
  // Sets the state as the system would report it after the user minimized the window, without a
  // call from the host.
  quickAsk?.observe({ state: "minimized", focused: false });
  // A minimized window counts as gone, so this toggle shows and restores it. The press further
  // down finds it open and hides it.
  globalAskWindow.toggle();
  expect([quickAsk?.isMinimized(), quickAsk?.isFocused()]).toEqual([false, true]);
  platform.shortcuts.press("Alt+Shift+S");
  expect(quickAsk?.isVisible()).toBe(false);
});

test("what is larger than a question opens in the main window, and only the client's own pages do", async () => {
  const { platform, globalAskWindow, main, quickAsk, say, told } = await start();
  main?.page.say(encodeMessage({ kind: "message", channel: "app-did-boot" }));
  const opened = async (channel: string, payload: unknown) => {
    // Hidden before every round, so that the focus checked below can't be left over from the round
    // before.
    main?.hide();
    globalAskWindow.show();
    say(channel, payload);
    await settled();
    expect([main?.isFocused(), quickAsk?.isVisible()]).toEqual([true, false]);
    return told(main).at(-1);
  };
  expect(
    await opened("global-ask-window:open-canvas", { canvasId: "memo_1", chatId: "chat_1" }),
  ).toMatchObject({
    channel: "navigate-to-canvas",
    payload: { canvasId: "memo_1", chatId: "chat_1", focusChatInput: false },
  });
  // The first address is the client's own and keeps its query. The second starts with a slash but
  // names another host, and the third is a script; both lead to the home route.
  for (const [href, route] of [
    ["/m/memo_1?chatId=chat_1", "/m/memo_1?chatId=chat_1"],
    ["//evil.example/home", "/"],
    ["javascript:alert(1)", "/"],
  ]) {
    const message = await opened("global-ask-window:navigate", { href });
    expect(message).toMatchObject({ channel: "app-deeplink", payload: { route } });
  }
  quickAsk?.page.emit("open-window", { address: "https://example.com/notes" });
  quickAsk?.page.emit("open-window", { address: "file:///etc/passwd" });
  // Compares the whole list, so the file address must not have been opened outside either.
  expect(platform.openedOutside).toEqual(["https://example.com/notes"]);
});

test("a shortcut that can't be had says why, and the next one works", async () => {
  const { platform, shortcut, told, quickAsk } = await start();
  // Alt+J is held within this platform and Alt+K by some other app. The two cases have different
  // texts, as only the first can be solved in Korvel's own settings.
  platform.shortcuts.register("Alt+J", () => {});
  platform.shortcuts.taken.add("Alt+K");
  const set = (accelerator: string) => shortcut.updateShortcutSettings({ accelerator });
  expect(set("Alt+J").registrationError).toBe("Alt+J is already used by another Korvel shortcut.");
  expect(set("Alt+K").registrationError).toBe(
    "Could not register Alt+K. Another app may already be using it.",
  );
  // A modifier without a key is no accelerator. Any text will do here, as long as there is one.
  expect(set("Alt+")).toMatchObject({ registered: false, registrationError: expect.stringMatching(/./) });
  const status = { accelerator: "Alt+Shift+K", registered: true, registrationError: null };
  // Spaces and case are evened out: the status, and what is registered, read Alt+Shift+K.
  expect(set(" alt + shift+k")).toMatchObject(status);
  expect(told().at(-1)).toMatchObject({ channel: "global-ask-shortcut-status-changed", payload: status });
  // Neither the usual shortcut nor a failed attempt has left a registration behind.
  expect(platform.shortcuts.all()).toEqual(["Alt+J", "Alt+Shift+K"]);

  expect(shortcut.updateShortcutSettings({ enabled: false })).toMatchObject({ registered: false });
  expect(platform.shortcuts.press("Alt+Shift+K")).toBe(false);
  expect(quickAsk?.isVisible()).toBe(false);
});

test.each([
  { system: "macos", isFeatureEnabled: false, registrationError: null },
  {
    system: "linux",
    isFeatureEnabled: true,
    registrationError: "Global Ask Korvel is only available on macOS and Windows.",
  },
] as const)("there is no window on $system while the feature is $isFeatureEnabled", async (given) => {
  const { platform, globalAskWindow, shortcut } = await start(given.system, given.isFeatureEnabled);
  // All three ways in have to respect the same condition: showing, toggling and registering.
  globalAskWindow.show();
  globalAskWindow.toggle();
  shortcut.syncShortcutRegistration();
  expect(platform.windows.all()).toHaveLength(1);
  // A feature that is switched off is no error, so its text is null. A system that can't have the
  // window gets an explanation.
  expect(shortcut.getShortcutStatus()).toMatchObject({
    featureEnabled: given.isFeatureEnabled,
    registered: false,
    registrationError: given.registrationError,
  });
});

test("on Windows the window shows once its page has painted, if it is still there", async () => {
  const { globalAskWindow, quickAsk } = await start("windows");
  let paint = () => {};
  // Puts the moment of painting in the test's hands: the script's promise stays open until paint()
  // is called.
  if (quickAsk) quickAsk.page.runScript = () => new Promise<void>((resolve) => (paint = resolve));
  globalAskWindow.show();
  // Has no effect yet. The reveal still waits for the page to be ready, so the script hasn't run
  // and paint is the empty function.
  paint();
  await settled();
  // Visible to the system, but still transparent to the user.
  expect([quickAsk?.isVisible(), quickAsk?.look().opacity]).toEqual([true, 0]);
  quickAsk?.page.emit("ready-to-show", undefined);
  await settled();
  paint();
  await settled();
  expect(quickAsk?.look().opacity).toBe(1);

  // The page is ready by now, so this reveal gets as far as the script. The window is hidden
  // before the paint comes, and a late paint must not make it opaque.
  globalAskWindow.show();
  globalAskWindow.hide();
  await settled();
  paint();
  await settled();
  expect(quickAsk?.look().opacity).toBe(0);
});

test("a quit that goes on in the background keeps the shortcut, which makes the window anew", async () => {
  const { platform } = await start();
  platform.application.quit();
  await platform.clock.advance(0);
  // The process hasn't ended, so there is still a host to answer the shortcut.
  expect(platform.ended).toEqual([]);
  platform.shortcuts.press("Alt+Shift+S");
  // Looks for whichever window has the focus, since the handle from start() belongs to the earlier
  // window.
  expect(platform.windows.focused()?.page.address()).toBe("http://korvel.localhost/global-ask.html");
});
