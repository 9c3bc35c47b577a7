// Runs first in a stored HTML page that is shown in a preview frame, and answers what annotations need to know of it.
import type { FramePoint } from "@/shared/previews/frame-messages";
import { answerWindow, tell } from "./answer-window";
import { captureRegion } from "./capture-region";
import { describeElement, elementAt, rectOf, viewportSize } from "./look-at-page";
import { stayOnPage } from "./stay-on-page";
import { followWholePage, spotOnWholePage, wholePageState } from "./whole-page";
import { withoutCalls } from "./without-calls";

let pointer: FramePoint = { x: 0, y: 0 };

// It is no part of the page that people wrote.
document.currentScript?.remove();
withoutCalls();
stayOnPage();
followWholePage(() => tell({ type: "document-state", result: wholePageState() }));
answerWindow({
  "describe-hover-point": ({ point }) => {
    pointer = point;
    const element = elementAt(point);
    return { point, ...(element && { rect: rectOf(element) }) };
  },
  "describe-point": ({ point }) => {
    const element = elementAt(point);
    return {
      viewportSize: viewportSize(),
      point,
      element: describeElement(element),
      ...spotOnWholePage(element ? rectOf(element) : point),
    };
  },
  "viewport-size": ({ rect }) => ({ viewportSize: viewportSize(), ...spotOnWholePage(rect) }),
  "document-metrics": wholePageState,
  "capture-region": ({ rect }) => captureRegion(rect),
  "scroll-by": ({ delta }) => scrolledAt(pointer).scrollBy(delta.deltaX, delta.deltaY),
});

/** What the wheel would scroll with the pointer there. */
function scrolledAt(point: FramePoint): Element | Window {
  for (let at: Element | null = elementAt(point) ?? null; at; at = at.parentElement) {
    const scrolls = /auto|scroll/.test(getComputedStyle(at).overflowY);
    if (scrolls && at.scrollHeight > at.clientHeight && at !== document.body) return at;
  }
  return window;
}
