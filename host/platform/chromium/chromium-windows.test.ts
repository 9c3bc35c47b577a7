/*
 * Runs ChromiumWindows on fake time against two stub browsers. The first reports the window state
 * that the test sets and ignores what it is told, so the test can play both the user and the
 * system. The second writes into one list when a window has opened and when it is told to come to
 * the front, so the tests can check the order of both. Each test moves time on by a second, enough
 * for a window to open and for the regular look at the windows to run.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Emitter } from "../events";
import { createMemoryPlatform } from "../memory/memory-platform";
import { ChromiumWindows } from "./chromium-windows";

/**
 * The class does not export the interface of its options, so the type is taken from its
 * constructor.
 */
type Options = ConstructorParameters<typeof ChromiumWindows>[0];

/** How long a browser takes to open a window. */
const OPENING_MS = 200;

// Must come before a ChromiumWindows is built, because its constructor starts the interval that
// looks at the windows.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A browser whose windows stand as the test says, whatever the host asks for. */
function openHiddenWindow() {
  const real = { windowState: "normal" };
  const bounds = { left: 0, top: 0, width: 800, height: 600 };
  const session = Object.assign(new Emitter(), {
    // Gives the same answer to every command. It reads `real` at each call, so a later change of
    // the state shows in the next answer.
    send: async () => ({ bounds: { ...bounds, ...real }, screenInfos: [] }),
    tell: () => {},
  });
  const browser = {
    session: () => session,
    openWindow: async () => ({ session, targetId: "window", windowId: 1, start: async () => undefined }),
  };
  const { displays } = createMemoryPlatform();
  const options = { browser, displays, pageOrigin: "http://localhost", surroundings: {}, onScreens() {} };
  const windows = new ChromiumWindows(options as unknown as Options);
  const window = windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  // A second is exactly one interval of looking, so each call brings one observation of the new
  // state.
  const stands = async (windowState: string) => {
    real.windowState = windowState;
    await vi.advanceTimersByTimeAsync(1000);
    return window.isVisible();
  };
  return { stands };
}

// The first "normal" is a window that has not been minimized yet, so it counts as hidden.
// "minimized" marks it as gone, and only a "normal" after that means that the user brought it
// back.
test("a hidden window shows when the user brings it back, not while the system still takes it away", async () => {
  const { stands } = openHiddenWindow();
  expect(await stands("normal")).toBe(false);
  expect(await stands("minimized")).toBe(false);
  expect(await stands("normal")).toBe(true);
});

/** Windows whose browser tells which one it brings to the front. */
function openWindows() {
  const events: string[] = [];
  const openSession = (name: string) =>
    Object.assign(new Emitter(), {
      send: async () => ({ bounds: { left: 0, top: 0, width: 800, height: 600 }, screenInfos: [] }),
      tell: (method: string) => method === "Page.bringToFront" && events.push(`${name} in front`),
    });
  const names = ["one", "other"];
  // The name is taken before the wait, so two windows that open at once get different ones.
  const openWindow = async () => {
    const name = names.shift() ?? "";
    await new Promise((resolve) => setTimeout(resolve, OPENING_MS));
    events.push(`${name} opens`);
    return {
      session: openSession(name),
      targetId: name,
      windowId: names.length,
      start: async () => undefined,
    };
  };
  const browser = { session: () => openSession("browser"), openWindow };
  const { displays } = createMemoryPlatform();
  const options = { browser, displays, pageOrigin: "http://localhost", surroundings: {}, onScreens() {} };
  const windows = new ChromiumWindows(options as unknown as Options);
  return { open: () => windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] }), events };
}

test("the window that the host turns to stays in front of those that come back with it", async () => {
  const { open, events } = openWindows();
  const [one, other] = [open(), open()];
  await vi.advanceTimersByTimeAsync(1000);

  one.showWithoutFocus();
  other.show();
  await vi.advanceTimersByTimeAsync(1000);
  // The slice drops the two openings. The first entry comes from `show` itself. The second comes
  // when `one` gives the focus back and finds that the host has turned to `other` since.
  expect(events.slice(2)).toEqual(["other in front", "other in front"]);
});

test("who writes in a window goes on there when another one opens", async () => {
  const { open, events } = openWindows();
  open().show();
  await vi.advanceTimersByTimeAsync(1000);

  open().showWithoutFocus();
  await vi.advanceTimersByTimeAsync(1000);
  // `one` also comes to the front when it opens itself, so its last time has to be compared with
  // the opening of `other`.
  await vi.waitFor(() =>
    expect(events.lastIndexOf("one in front")).toBeGreaterThan(events.indexOf("other opens")),
  );
  expect(events).not.toContain("other in front");
});
