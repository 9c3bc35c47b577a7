/*
 * Plays tab drags from the pages' messages to what other windows hear, with the bridge, the window
 * registry and TabDrags on an in-memory platform; the popout and main windows are stubs that note
 * their calls. openWindow gives each window helpers to tell, ask and list the channels that it has
 * heard. The first group drags a tab from one window to another, the second moves a whole window
 * by its only tab.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform, type MemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { Rectangle } from "@/host/platform/window";
import { AppWindowRegistry } from "@/host/windows/app-window-registry";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { registerTabDragChannels } from "./tab-drag-channels";
import { TabDrags } from "./tab-drags";

const TAB = { id: "tab_1", path: "/m/memo_1" };
/**
 * Covers x from 1000 to 1800, clear of the windows that the tests open on the left, which end at
 * 900 and 700.
 */
const BESIDE = { x: 1000, y: 0, width: 800, height: 600 };
/** A point in the tabs of the window that stands there, and one on its page. */
const ON_TABS = { screenX: 1200, screenY: 20 };
/**
 * Inside the same window, but below its tab bar, which ends at y 40 without zoom.
 */
const ON_PAGE = { screenX: 1200, screenY: 300 };

let platform: MemoryPlatform;
let appWindows: AppWindowRegistry;
/**
 * What became of dragged windows once their tab had gone, in order: "closed" with the window's id,
 * or "hidden" for the main one.
 */
let merged: string[];

beforeEach(() => {
  platform = createMemoryPlatform();
  const log = recordingLog();
  appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log);
  merged = [];
  const popoutWindows = {
    closeMergedWindow: (window: { id: number }) => merged.push(`closed ${window.id}`),
    openWindowForTab: () => ({ reused: false }),
  };
  const mainWindow = { hide: () => merged.push("hidden") };
  const drags = new TabDrags({ platform, log, bridge, appWindows, popoutWindows, mainWindow });
  registerTabDragChannels(bridge, drags);
});

function openWindow(bounds: Rectangle) {
  const window = platform.windows.open({ bounds, pageArguments: [] });
  const { page } = window;
  const record = appWindows.registerAppWindow(window);
  page.load(platform.windows.pageAddress("index.html"));
  // A window without a tabState is never taken for a target, even when the point lies in its top
  // 40 pixels.
  record.tabState = { tabs: [TAB], activeTabId: TAB.id, closedTabs: [] };
  window.show();
  let lastId = 0;
  const heard = () => page.received.map((text) => decodeMessage<HostToPage>(text));
  return {
    window,
    record,
    tell: (channel: string, payload?: unknown) =>
      page.say(encodeMessage({ kind: "message", channel, payload })),
    // Sends a request under a new id, gives the host's asynchronous work a turn, and looks for the
    // answer with that id. The result is undefined if none has come.
    async ask(channel: string, payload: unknown) {
      lastId += 1;
      const id = String(lastId);
      page.say(encodeMessage({ kind: "request", id, channel, payload }));
      await platform.clock.advance(0);
      return heard().find((message) => message.kind === "answer" && message.id === id);
    },
    // Leaves answers out, so a window's own requests don't disturb the expected lists.
    messages: () => heard().flatMap((message) => (message.kind === "message" ? [message.channel] : [])),
  };
}

describe("a tab that is dragged", () => {
  const open = () => {
    const target = openWindow(BESIDE);
    return { source: openWindow({ x: 0, y: 0, width: 900, height: 600 }), target };
  };

  it("shows among the tabs of the window below the pointer, and leaves them with it", async () => {
    const { source, target } = open();
    const preview = (at: object) => source.ask("tab-drag:preview", { tab: TAB, ...at });
    expect(await preview(ON_TABS)).toMatchObject({ payload: { hasTarget: true } });
    // Still over the same window, so the tab there is moved and not inserted a second time.
    await preview({ ...ON_TABS, screenX: 1300 });
    expect(await preview(ON_PAGE)).toMatchObject({ payload: { hasTarget: false } });
    // One message for each of the three previews: in at x 1200, along to 1300, and out when y goes
    // to 300.
    expect(target.messages()).toEqual(["tab-drag:insert", "tab-drag:handoff-move", "tab-drag:preview-clear"]);
    expect(await source.ask("tab-drag:drop", { tab: TAB, ...ON_PAGE })).toMatchObject({
      payload: { outcome: "none" },
    });
  });

  it("stays where it is dropped, and the user goes there with it", async () => {
    const { source, target } = open();
    await source.ask("tab-drag:preview", { tab: TAB, ...ON_TABS });
    const answer = await source.ask("tab-drag:drop", { tab: TAB, ...ON_TABS });
    expect(answer).toMatchObject({ payload: { outcome: "transferred" } });
    // The target already shows the tab from the preview, so the drop only ends the handoff.
    expect(target.messages()).toEqual(["tab-drag:insert", "tab-drag:handoff-end"]);
    expect(target.window.isFocused()).toBe(true);
  });

  it("doesn't fall through a window to the tabs below it", async () => {
    const { source } = open();
    // Opened last, it lies in front. It begins at y -100, so its tabs end at -60 and the point at
    // y 20 falls on its page, which covers the tabs below.
    openWindow({ ...BESIDE, y: -100 });
    expect(await source.ask("tab-drag:preview", { tab: TAB, ...ON_TABS })).toMatchObject({
      payload: { hasTarget: false },
    });
  });

  it("isn't left behind when its window closes", async () => {
    const { source, target } = open();
    await source.ask("tab-drag:preview", { tab: TAB, ...ON_TABS });
    // No page reports the end of the drag here; the closing of the source alone must clear the
    // preview.
    source.window.destroy();
    expect(target.messages().at(-1)).toBe("tab-drag:preview-clear");
  });

  it("has a picture that follows the pointer, in the size in which the page shows it", async () => {
    const { source } = open();
    source.window.page.setZoomFactor(1.25);
    const rect = { x: 10, y: 6, width: 200, height: 32, radius: 8 };
    const shown = { rect, grabOffsetX: 40, grabOffsetY: 16 };
    await source.ask("tab-drag:ghost-show", shown);
    // The repeated request finds a picture already shown and must not open a second one.
    await source.ask("tab-drag:ghost-show", shown);
    // The first two windows are the target and the source.
    const pictures = platform.windows.all().slice(2);
    expect(pictures).toHaveLength(1);
    // The picture starts to follow only with this event, and 12 ms is one step of its timer.
    pictures[0]?.page.emit("ready-to-show", undefined);
    platform.displays.pointerPosition = { x: 500, y: 400 };
    await platform.clock.advance(12);
    // At zoom 1.25, 200 by 32 becomes 250 by 40 and the grab offset of 40 and 16 becomes 50 and
    // 20, so the pointer at 500, 400 puts the corner at 450, 380.
    expect(pictures[0]?.bounds()).toEqual({ x: 450, y: 380, width: 250, height: 40 });
    source.tell("tab-drag:ghost-dismiss");
    expect(platform.windows.all()).toHaveLength(2);
  });
});

describe("a window that is dragged by its only tab", () => {
  // No message tells the host that the pointer has moved; it has to notice within these 30 ms.
  const point = async (x: number, y: number) => {
    platform.displays.pointerPosition = { x, y };
    await platform.clock.advance(30);
  };
  const drag = async () => {
    const target = openWindow(BESIDE);
    const dragged = openWindow({ x: 100, y: 100, width: 600, height: 500 });
    // Must come before the drag begins, because it sets where the window is held: 100 right of and
    // 20 below its corner. A pointer at 300, 400 then means a window at 200, 380.
    await point(200, 120);
    dragged.tell("tab-drag:begin-window");
    return { target, dragged };
  };

  it("follows the pointer and is asked for its tab once for each visit to other tabs", async () => {
    const { dragged } = await drag();
    await point(300, 400);
    expect(dragged.window.bounds()).toMatchObject({ x: 200, y: 380 });
    await point(1200, 20);
    // A further step within the same tabs asks for nothing; only leaving them and coming back
    // does.
    await point(1210, 20);
    expect(dragged.messages()).toEqual(["tab-drag:request-merge"]);
    await point(300, 400);
    await point(1200, 20);
    expect(dragged.messages()).toHaveLength(2);
  });

  it("leaves its tab where it is dropped", async () => {
    const { target, dragged } = await drag();
    await point(1200, 20);
    await dragged.ask("tab-drag:merge-window", { tab: TAB });
    expect(target.messages()).toEqual(["tab-drag:insert"]);
    dragged.tell("tab-drag:end-window", { commit: true });
    expect(target.messages().at(-1)).toBe("tab-drag:handoff-end");
    expect(merged).toEqual([`closed ${dragged.window.id}`]);
  });

  it("also leaves it when it was dropped before it could answer", async () => {
    const { target, dragged } = await drag();
    await point(1200, 20);
    dragged.tell("tab-drag:end-window", { commit: true });
    await dragged.ask("tab-drag:merge-window", { tab: TAB });
    // The drop came before any preview was inserted, so the tab arrives in one message instead of
    // an insert and a handoff-end.
    expect(target.messages()).toEqual(["tab-window:adopt-tab"]);
    expect(merged).toHaveLength(1);
  });

  it("goes back to where it came from if it is the main one, which only hides", async () => {
    const { dragged } = await drag();
    // Makes the dragged window the main one, which changes its fate after the drop from closed to
    // hidden.
    appWindows.setPrimaryOwner({ getWindow: () => dragged.window, show: async () => {}, focus() {} });
    await point(1200, 20);
    await dragged.ask("tab-drag:merge-window", { tab: TAB });
    dragged.tell("tab-drag:end-window", { commit: true });
    expect(merged).toEqual(["hidden"]);
    expect(dragged.window.bounds()).toMatchObject({ x: 100, y: 100 });
  });

  it("keeps it when the drag is broken off", async () => {
    const { target, dragged } = await drag();
    await point(1200, 20);
    await dragged.ask("tab-drag:merge-window", { tab: TAB });
    // Without commit, the preview goes and the window is neither closed nor hidden, so it keeps
    // its tab.
    dragged.tell("tab-drag:end-window", { commit: false });
    expect(target.messages().at(-1)).toBe("tab-drag:preview-clear");
    expect(merged).toEqual([]);
  });
});
