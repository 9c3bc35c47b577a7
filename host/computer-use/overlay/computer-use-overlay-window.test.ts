/*
 * Drives the overlay window on an in-memory platform, where loading, page scripts and navigation
 * happen only when a test triggers them. `open` builds a fresh platform, log and overlay for a
 * test. The overlay then opens a window, `finishLoading` plays the page's part, and the states
 * sent to that page collect in `drawn`. A window must exist before `finishLoading` runs, and a
 * reopened one needs its own call, since the script handler belongs to a single page.
 */
import { expect, test, vi } from "vitest";
import type { ComputerUseImage } from "@/api/types";
import { recordingLog } from "@/host/logging/testing";
import { settled } from "@/host/platform/memory/memory-clock";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";
import { ComputerUseOverlayWindow } from "./computer-use-overlay-window";
import { type ControlPageState, STOP_ADDRESS } from "./control-page";

const RUNNING: ComputerUseActivity = { action: "click", phase: "running", startedAt: 1 };
const PICTURE: ComputerUseImage = { mime_type: "image/png", data_base64: "AAAA" };

function open(system: "macos" | "windows" = "macos") {
  const platform = createMemoryPlatform({ system });
  const log = recordingLog();
  const overlay = new ComputerUseOverlayWindow({ platform, log });
  /** What the page was told to draw, newest last. */
  const drawn: ControlPageState[] = [];
  // Looks the window up at each call, because the overlay destroys and reopens it within one test.
  const window = () => {
    const [found] = platform.windows.all();
    if (!found) throw new Error("There is no window");
    return found;
  };
  const finishLoading = async () => {
    const { page } = window();
    // Must be in place before `did-load`, since the overlay draws as soon as loading ends.
    page.runScript = (script) => {
      // Cuts the JSON out of `name({...})`: it starts after the first parenthesis and ends before
      // the last character. Anything added behind the call, even a semicolon, would break the
      // parse.
      const state: ControlPageState = JSON.parse(script.slice(script.indexOf("(") + 1, -1));
      drawn.push(state);
      // Answers as the real page does: only a true result lets the overlay show its window.
      return state.previewUrl !== null;
    };
    page.emit("did-load", undefined);
    await settled();
  };
  return { platform, log, overlay, drawn, window, finishLoading };
}

test("the control shows with the first picture, and each time begins without one", async () => {
  const { platform, overlay, window, finishLoading } = open();
  const stop = vi.fn(async () => {});
  overlay.update(RUNNING, stop);
  // Joins the creation that `update` has already begun, hence the single window below.
  const isReady = overlay.ensureReady();
  await finishLoading();
  expect([await isReady, platform.windows.all().length]).toEqual([true, 1]);
  expect([window().isVisible(), window().look().hiddenFromCapture]).toEqual([false, true]);
  const { workArea } = platform.displays.primary();
  const { x, y, width } = window().bounds();
  // Gaps to the right and top edges of the work area, the right one being what is left after x and
  // width.
  expect([workArea.x + workArea.width - x - width, y - workArea.y]).toEqual([16, 16]);

  overlay.setPreview(PICTURE);
  await settled();
  expect([window().isVisible(), window().isFocused()]).toEqual([true, false]);

  overlay.update(null, stop);
  // Comes after the end, so it must be dropped. If it were kept, the next window would show at
  // once with this old picture.
  overlay.setPreview(PICTURE);
  expect(platform.windows.all()).toEqual([]);
  overlay.update(RUNNING, stop);
  await finishLoading();
  expect(window().isVisible()).toBe(false);
});

test("a press on the stop button stops once, and again after a failure", async () => {
  const { log, overlay, drawn, window, finishLoading } = open();
  const stops: ((error?: Error) => void)[] = [];
  const stop = vi.fn(
    () => new Promise((resolve, reject) => stops.push((error) => (error ? reject(error) : resolve(true)))),
  );
  overlay.update(RUNNING, stop);
  await finishLoading();
  // False means that the navigation was cancelled. The second press comes while the first stop is
  // still pending, so it doesn't call `stop` again.
  expect(window().page.navigate(STOP_ADDRESS)).toBe(false);
  expect(window().page.navigate(STOP_ADDRESS)).toBe(false);
  expect(stop).toHaveBeenCalledOnce();
  expect(drawn.at(-1)?.stopInFlight).toBe(true);

  stops[0]?.(new Error("The driver hangs"));
  await settled();
  expect(drawn.at(-1)?.stopInFlight).toBe(false);
  expect(log.lines).toMatchObject([{ message: "Could not stop Computer Use from the control" }]);
  window().page.navigate(STOP_ADDRESS);
  expect(stop).toHaveBeenCalledTimes(2);
});

test("a window that can't be had is said so, and the next action tries again", async () => {
  const { log, platform, overlay, window, finishLoading } = open();
  const first = overlay.ensureReady();
  // A failed load makes `ensureReady` resolve to false and log a warning; it doesn't reject.
  window().page.emit("load-failed", { code: -2, description: "ERR_FAILED" });
  expect(await first).toBe(false);
  expect(log.lines).toMatchObject([{ level: "warn", message: "Failed to show the Computer Use control" }]);

  const hidden = overlay.ensureReady();
  // Hiding during the load destroys the window and forgets its creation, so the pending call gives
  // false and the next one opens a new window.
  overlay.hide();
  expect(await hidden).toBe(false);
  const next = overlay.ensureReady();
  await finishLoading();
  expect([await next, platform.windows.all().length]).toEqual([true, 1]);
});

test("elsewhere than on a Mac there is no control", async () => {
  const { platform, overlay } = open("windows");
  overlay.update(RUNNING, async () => {});
  expect([await overlay.ensureReady(), platform.windows.all()]).toEqual([false, []]);
});
