/*
 * Shows a dragged tab's picture in a transparent window that lets clicks through and is moved
 * after the pointer by a timer. The picture is loaded as a page of its own, and following starts
 * when that page is ready. The window shows only while it is both ready and wanted, so hiding it
 * early also holds once the page is ready.
 */
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { Picture, ShownPicture } from "./tab-drag-picture";

const FOLLOW_INTERVAL_MS = 12;

/** Shows the picture in a window of its own, above all others on every display. */
export function floatOverWindows(
  { windows, displays, clock }: Pick<Platform, "windows" | "displays" | "clock">,
  picture: Picture,
): ShownPicture {
  const { width, height, grabOffsetX, grabOffsetY } = picture;
  const place = () => {
    // With the pointer at x 500 and a grab offset of 50, the window's left edge goes to 450.
    const { x, y } = displays.pointer();
    return { x: Math.round(x - grabOffsetX), y: Math.round(y - grabOffsetY) };
  };
  const window = windows.open({
    bounds: { width, height, ...place() },
    pageArguments: [],
    kind: "panel",
    frame: "none",
    transparent: true,
    shadow: false,
    resizable: false,
    movable: false,
    look: { focusable: false, level: "above-everything", onEveryWorkspace: true, ignoresClicks: true },
  });
  let isVisible = true;
  let isReady = false;
  let stopFollowing: Unsubscribe = () => {};
  const update = () => {
    if (isReady && isVisible) window.showWithoutFocus();
    else window.hide();
  };
  window.page.on("ready-to-show", () => {
    isReady = true;
    update();
    // Ends an earlier timer first, as remove() can stop only the latest one.
    stopFollowing();
    stopFollowing = clock.every(FOLLOW_INTERVAL_MS, () => window.setBounds(place()));
  });
  window.page.load(pageOf(picture));
  return {
    setVisible(next) {
      isVisible = next;
      update();
    },
    remove() {
      // The timer must end before the window does, or it would go on moving a destroyed window.
      stopFollowing();
      window.destroy();
    },
  };
}

function pageOf(picture: Picture): string {
  const style = `display:block;width:100vw;height:100vh;border-radius:${picture.radius}px`;
  const source = `data:image/png;base64,${Buffer.from(picture.png).toString("base64")}`;
  const image = `<img alt="" style="${style}" src="${source}">`;
  const page = `<!doctype html><body style="margin:0;background:transparent">${image}`;
  return `data:text/html;base64,${Buffer.from(page).toString("base64")}`;
}
