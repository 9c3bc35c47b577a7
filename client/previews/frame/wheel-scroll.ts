import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import type { FrameChannel } from "./frame-channel";

/** What browsers take for a line. */
const LINE_PX = 16;

export interface WheelScroll {
  /** `layer` lies over the frame, and is as large. */
  readonly turn: (event: WheelEvent, layer: Element) => void;
  readonly cancel: () => void;
}

/** Scrolls a framed page by the wheel of what lies over it, a step in each animation frame. */
export function createWheelScroll(channel: FrameChannel): WheelScroll {
  let delta = { deltaX: 0, deltaY: 0 };
  const scrollSoon = oncePerFrame(() => {
    const turned = delta;
    delta = { deltaX: 0, deltaY: 0 };
    // A page that can't be scrolled from outside stays where it is.
    channel.ask("scroll-by", { delta: turned }).catch(() => {});
  });
  return {
    turn(event, layer) {
      const { x, y } = pixelsOf(event, layer);
      delta = { deltaX: delta.deltaX + event.deltaX * x, deltaY: delta.deltaY + event.deltaY * y };
      scrollSoon();
    },
    cancel: scrollSoon.cancel,
  };
}

/** How many pixels a unit of the wheel's turn stands for. */
function pixelsOf({ deltaMode }: WheelEvent, layer: Element): { readonly x: number; readonly y: number } {
  if (deltaMode === WheelEvent.DOM_DELTA_LINE) return { x: LINE_PX, y: LINE_PX };
  if (deltaMode === WheelEvent.DOM_DELTA_PAGE) {
    return { x: Math.max(1, layer.clientWidth), y: Math.max(1, layer.clientHeight) };
  }
  return { x: 1, y: 1 };
}
