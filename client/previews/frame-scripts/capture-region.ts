import { toPng } from "html-to-image";
import type { FrameRect } from "@/shared/previews/frame-messages";
import { elementAt, rectOf } from "./look-at-page";

/** Sharp enough to read small print, small enough to send. */
const MAX_PIXEL_RATIO = 2;
const WHITE = "#ffffff";

/** A picture of a region as a `data:` address. */
export async function captureRegion(rect: FrameRect): Promise<{ screenshotDataUrl: string }> {
  if (!(rect.width >= 1 && rect.height >= 1)) throw new Error("There is nothing to take a picture of");
  const element = around(rect);
  const place = rectOf(element);
  // Drawn anew, the element stands in no page that enlarges it.
  const zoom = element.currentCSSZoom;
  const screenshotDataUrl = await toPng(element as HTMLElement, {
    width: Math.ceil(rect.width / zoom),
    height: Math.ceil(rect.height / zoom),
    pixelRatio: Math.min(MAX_PIXEL_RATIO, zoom * devicePixelRatio),
    backgroundColor: groundOf(element),
    // Reading them would need the network, which these pages don't have.
    skipFonts: true,
    style: {
      zoom: "1",
      position: "relative",
      inset: "0",
      margin: "0",
      maxWidth: "none",
      width: `${place.width / zoom}px`,
      height: `${place.height / zoom}px`,
      transformOrigin: "0 0",
      transform: `translate(${(place.x - rect.x) / zoom}px, ${(place.y - rect.y) / zoom}px)`,
    },
  });
  return { screenshotDataUrl };
}

/** The smallest element that holds the whole region: all that is in it has to be drawn anew. */
function around(rect: FrameRect): Element {
  let element = elementAt({ x: rect.x + rect.width / 2, y: rect.y + rect.height / 2 });
  while (element && !holds(rectOf(element), rect)) element = element.parentElement ?? undefined;
  return element && element !== document.documentElement ? element : document.body;
}

function holds(outer: FrameRect, inner: FrameRect): boolean {
  return (
    outer.x <= inner.x &&
    outer.y <= inner.y &&
    outer.x + outer.width >= inner.x + inner.width &&
    outer.y + outer.height >= inner.y + inner.height
  );
}

/** The colour on which an element is drawn. */
function groundOf(element: Element): string {
  for (let at: Element | null = element; at; at = at.parentElement) {
    const { backgroundColor } = getComputedStyle(at);
    if (!/^(?:transparent|rgba\(.*, 0\))$/.test(backgroundColor)) return backgroundColor;
  }
  return WHITE;
}
