/*
 * Installs the guards on a window of the memory platform and plays the part of the page: it emits
 * page events, sends wire messages and advances the clock. The outcome is read from what the
 * platform recorded, such as loaded addresses, pressed keys and menus, and from the log. The
 * guards watch the same window, so a test about one may have to keep another quiet, for instance
 * by sending the first question.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import type { MemoryPage } from "@/host/platform/memory/memory-page";
import { createMemoryPlatform, type MemoryPlatform } from "@/host/platform/memory/memory-platform";
import { decodeMessage, encodeMessage } from "@/shared/bridge/wire";
import { MINUTE_MS } from "@/shared/durations";
import { AppWindowRegistry } from "../app-window-registry";
import { installAppWindowGuards } from "./install-app-window-guards";

let platform: MemoryPlatform;
let log: ReturnType<typeof recordingLog>;

// Both start empty for each test, since the assertions count what has been recorded.
beforeEach(() => {
  platform = createMemoryPlatform();
  log = recordingLog();
});

/** With it each of the client's pages begins. */
const FIRST_QUESTION = encodeMessage({ kind: "request", id: "1", channel: "get-access-token" });

/**
 * The guards are installed before the first load so that they hear its events too. That load is
 * the first entry in `page.loaded`.
 */
function openGuardedWindow() {
  const bridge = new HostBridge(platform.windows, new AppWindowRegistry(log), log);
  const window = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  installAppWindowGuards(window, platform, bridge, log);
  window.page.load(platform.windows.pageAddress("index.html"));
  return window;
}

describe("navigation", () => {
  // `stays` means that the navigation is refused, and `outside` lists what was opened outside
  // instead. An address can be refused and go nowhere, like `file:`. The last row begins with the
  // client's own host name but belongs to another host.
  it.each([
    { to: "http://korvel.localhost/index.html#/home", stays: false, outside: [] },
    { to: "https://example.com/a?token=1", stays: true, outside: ["https://example.com/a?token=1"] },
    { to: "mailto:ana@example.com", stays: true, outside: ["mailto:ana@example.com"] },
    { to: "file:///etc/passwd", stays: true, outside: [] },
    { to: "javascript:alert(1)", stays: true, outside: [] },
    { to: "ms-settings:privacy-microphone", stays: true, outside: ["ms-settings:privacy-microphone"] },
    { to: "ms-settings:privacy", stays: true, outside: [] },
    {
      to: "http://korvel.localhost.example.com/",
      stays: true,
      outside: ["http://korvel.localhost.example.com/"],
    },
  ])("to $to leaves the page in place: $stays", ({ to, stays, outside }) => {
    const { page } = openGuardedWindow();
    expect(page.navigate(to)).toBe(!stays);
    expect(platform.openedOutside).toEqual(outside);
    // A query may carry a secret, so it must not reach the log.
    expect(JSON.stringify(log.lines)).not.toContain("token=1");
  });

  it("opens new windows outside, and the client's own pages in this one", () => {
    const { page } = openGuardedWindow();
    page.emit("open-window", { address: "https://example.com/" });
    // An address of the client becomes a message with its route for the page that is already
    // there.
    page.emit("open-window", { address: platform.windows.pageAddress("index.html", "/m/memo_1") });
    expect(platform.openedOutside).toEqual(["https://example.com/"]);
    expect(page.received.map((text) => decodeMessage(text))).toMatchObject([
      { channel: "app-deeplink", payload: { route: "/m/memo_1" } },
    ]);
  });
});

it("loads a crashed page again, but one that keeps crashing only once somebody looks", async () => {
  const { page } = openGuardedWindow();
  const crash = () => page.emit("gone", { reason: "crashed", exitCode: 1 });
  // The clock stands still, so all ten crashes fall into one period: three are answered with a
  // reload, the other seven are not.
  for (let count = 0; count < 10; count++) crash();
  expect(page.loaded).toHaveLength(1 + 3);
  // Showing the window reloads once and empties the list of reloads, so a later crash is answered
  // again.
  platform.windows.all()[0]?.show();
  expect(page.loaded).toHaveLength(1 + 4);
  await platform.clock.advance(MINUTE_MS);
  crash();
  expect(page.loaded).toHaveLength(1 + 5);
});

describe("what stands in the page's place", () => {
  const zoomed = encodeMessage({ kind: "message", channel: "page-zoom-changed" });

  it.each([
    {
      name: "an error page of the service or of what stands before it",
      fail: (page: MemoryPage) => {
        // This page does finish loading, but the zoom message alone doesn't show that the client
        // runs in it.
        page.say(zoomed);
        page.emit("did-load", undefined);
      },
    },
    {
      name: "nothing",
      fail: (page: MemoryPage) => page.emit("load-failed", { code: -102, description: "ERR_FAILED" }),
    },
  ])("gives way to the client's page once that can be had: $name", async ({ fail }) => {
    const { page } = openGuardedWindow();
    const [address] = page.loaded;
    fail(page);
    await platform.clock.advance(2000);
    expect(page.loaded).toEqual([address, address]);
    // The second wait is longer: nothing is loaded after 2 seconds, but it is within 4.
    fail(page);
    await platform.clock.advance(2000);
    expect(page.loaded).toHaveLength(2);
    await platform.clock.advance(2000);
    expect(page.loaded).toHaveLength(3);

    // The first question marks the client's page as running, which ends the retries, even over ten
    // minutes.
    page.say(FIRST_QUESTION);
    page.emit("did-load", undefined);
    await platform.clock.advance(600_000);
    expect(page.loaded).toHaveLength(3);
  });

  it("isn't asked for again by a window that has closed", async () => {
    const window = openGuardedWindow();
    window.page.emit("did-load", undefined);
    // A retry is pending here, and the minute that follows would bring it out if it outlived the
    // window.
    window.destroy();
    await platform.clock.advance(MINUTE_MS);
    expect(window.page.loaded).toHaveLength(1);
  });
});

describe("the Tab key", () => {
  it.each([
    { where: "in the editor", isInEditor: true, pressed: [] },
    { where: "elsewhere", isInEditor: false, pressed: [{ key: "Tab", shift: true }] },
  ])("reaches the page once $where", async ({ isInEditor, pressed }) => {
    const { page } = openGuardedWindow();
    page.runScript = () => isInEditor;
    // The key is held back at first because the page's answer arrives later. Outside the editor it
    // is then pressed again, with its Shift.
    expect(page.type({ key: "Tab", shift: true })).toBe(false);
    await platform.clock.advance(0);
    expect(page.pressedKeys).toEqual(pressed);
  });

  it("with Control passes untouched", () => {
    expect(openGuardedWindow().page.type({ key: "Tab", control: true })).toBe(true);
  });
});

describe("the menu of a text", () => {
  const request = { x: 0, y: 0, isEditable: false, selectedText: "", misspelledWord: "", suggestions: [] };
  // An item without a label becomes a dash. No menu at all gives the same empty list as a menu
  // without items.
  const labels = () =>
    platform.windows.popUpMenus.at(-1)?.map((item) => ("label" in item ? item.label : "-")) ?? [];

  it.each([
    { given: {}, items: [] },
    { given: { selectedText: "word" }, items: ["Cut", "Copy", "Paste"] },
    { given: { isEditable: true }, items: ["Cut", "Copy", "Paste", "Select All"] },
    { given: { misspelledWord: "wrod" }, items: ["No suggestions", "-", "Add to Dictionary", "-"] },
    {
      given: { misspelledWord: "wrod", suggestions: ["word"], isEditable: true },
      items: ["word", "-", "Add to Dictionary", "-", "Cut", "Copy", "Paste", "Select All"],
    },
  ])("for $given has $items", ({ given, items }) => {
    openGuardedWindow().page.emit("context-menu", { ...request, ...given });
    expect(labels()).toEqual(items);
  });
});

describe("a page that loads but shows no route", () => {
  const errors = () => log.lines.filter(({ message }) => String(message).startsWith("App window rendered"));

  it.each([
    { online: true, level: "error" },
    { online: false, level: "warn" },
  ])("is reported once as $level", async ({ online, level }) => {
    platform.network.online = online;
    const { page } = openGuardedWindow();
    // Without it the window would load the page again, as after an error page, instead of waiting
    // for a route.
    page.say(FIRST_QUESTION);
    page.emit("did-load", undefined);
    await platform.clock.advance(MINUTE_MS);
    expect(errors().map((line) => line.level)).toEqual([level]);
  });

  it("isn't reported when the route came, before or after", async () => {
    const { page } = openGuardedWindow();
    page.say(FIRST_QUESTION);
    const didRender = encodeMessage({ kind: "message", channel: "app-did-render-route" });
    page.emit("did-load", undefined);
    page.say(didRender);
    await platform.clock.advance(MINUTE_MS);
    // The reload begins a new page, so the first question and the route are due again, this time
    // with the route before `did-load`.
    page.reload();
    page.say(FIRST_QUESTION);
    page.say(didRender);
    page.emit("did-load", undefined);
    await platform.clock.advance(MINUTE_MS);
    expect(errors()).toEqual([]);
  });
});
