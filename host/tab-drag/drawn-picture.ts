import type { NativeWindow, Point } from "@/host/platform/window";
import type { GrabOffset } from "@/shared/bridge/payloads/tabs";
import type { ShownPicture } from "./tab-drag-picture";

const ELEMENT = "korvel-dragged-tab";

/**
 * Shows the tab above the page that it comes from, where windows can't float. The page has laid a copy of the tab's card
 * over everything to have its picture taken; another copy follows the page's own pointer.
 */
export function drawInPage(window: NativeWindow, pointer: Point, grabOffset: GrabOffset): ShownPicture {
  const { page } = window;
  const { x, y } = window.bounds();
  const zoom = page.zoomFactor();
  const start = { clientX: (pointer.x - x) / zoom, clientY: (pointer.y - y) / zoom };
  // A page that can't answer is about to go, and the picture with it.
  const run = (script: string) => void page.run(script).catch(() => {});
  run(`(({ start, grabOffsetX, grabOffsetY }) => {
    const card = document.querySelector("[data-tab-drag-clone]")?.cloneNode(true);
    if (!card) return;
    card.style.left = card.style.top = "0";
    const picture = document.createElement("${ELEMENT}");
    picture.inert = true;
    picture.append(card);
    const follow = ({ clientX, clientY }) => {
      card.style.translate = (clientX - grabOffsetX) + "px " + (clientY - grabOffsetY) + "px";
      if (!picture.isConnected) removeEventListener("pointermove", follow, true);
    };
    document.body.append(picture);
    follow(start);
    addEventListener("pointermove", follow, true);
  })(${JSON.stringify({ start, ...grabOffset })})`);
  const element = `document.querySelector("${ELEMENT}")`;
  return {
    setVisible: (isVisible) => run(`${element}?.toggleAttribute("hidden", ${!isVisible})`),
    remove: () => run(`${element}?.remove()`),
  };
}
