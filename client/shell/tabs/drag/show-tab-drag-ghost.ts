import { appBridge } from "@/client/core/bridge/app-bridge";
import type { GrabOffset } from "@/shared/bridge/payloads/tabs";
import { clamp } from "@/shared/plain-values";

interface TabDragGhostOptions {
  /** The tab's card. */
  readonly el: HTMLElement;
  readonly grabOffset: GrabOffset;
  readonly isStillTornOff: () => boolean;
  /** A copy stands in the card's place from now on. */
  readonly onCardCaptured: () => void;
}

/**
 * Has the host take a picture of the tab that then follows the pointer, also outside the window. What it takes it of is a
 * copy above everything else, whole even where the strip shows only a part of the card.
 */
export async function showTabDragGhost({
  el,
  grabOffset,
  isStillTornOff,
  onCardCaptured,
}: TabDragGhostOptions): Promise<void> {
  await nextPaint();
  if (!isStillTornOff()) return;
  const { x, y, width, height } = el.getBoundingClientRect();
  const rect = {
    x: Math.trunc(clamp(x, 0, window.innerWidth - width)),
    y: Math.trunc(clamp(y, 0, window.innerHeight - height)),
    width: Math.trunc(width),
    height: Math.trunc(height),
    radius: Number.parseFloat(getComputedStyle(el.querySelector("button") ?? el).borderRadius) || 0,
  };
  const clone = cloneCard(el, rect);
  document.body.append(clone);
  try {
    onCardCaptured();
    await nextPaint();
    if (isStillTornOff()) await appBridge.invoke("tab-drag:ghost-show", { rect, ...grabOffset });
  } catch (error) {
    appBridge.logger.warn("No picture follows a dragged tab", { error });
  } finally {
    clone.remove();
  }
}

function cloneCard(
  el: HTMLElement,
  rect: { x: number; y: number; width: number; height: number },
): HTMLElement {
  const clone = el.cloneNode(true) as HTMLElement;
  clone.removeAttribute("data-tab-id");
  clone.setAttribute("data-tab-drag-clone", "");
  clone.setAttribute("aria-hidden", "true");
  clone.inert = true;
  Object.assign(clone.style, {
    position: "fixed",
    left: `${rect.x}px`,
    top: `${rect.y}px`,
    width: `${rect.width}px`,
    height: `${rect.height}px`,
    margin: "0",
    transform: "none",
    pointerEvents: "none",
    zIndex: "2147483647",
  });
  for (const element of [clone, ...clone.querySelectorAll<HTMLElement>("*")]) {
    // Two elements of one id would confuse whoever looks for the tab.
    element.removeAttribute("id");
    element.style.transition = "none";
    element.style.animation = "none";
  }
  return clone;
}

function nextPaint(): Promise<unknown> {
  return new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
}
