import type { DOMAttributes, KeyboardEvent, SyntheticEvent } from "react";

type CaptureHandlers = Pick<
  DOMAttributes<HTMLElement>,
  "onPointerDownCapture" | "onClickCapture" | "onKeyDownCapture"
>;

/**
 * The capture handlers of a trigger. A disabled one keeps its events to itself, even when the element it renders
 * knows nothing of being disabled: neither its own handlers nor those of a clickable row around it run.
 */
export function triggerCaptureHandlers(disabled: boolean, handlers: CaptureHandlers): CaptureHandlers {
  if (!disabled) return handlers;
  return { onPointerDownCapture: swallow, onClickCapture: swallow, onKeyDownCapture: swallowKey };
}

function swallow(event: SyntheticEvent): void {
  event.preventDefault();
  event.stopPropagation();
}

/** Tab still leaves the trigger: nobody gets caught on a disabled one. */
function swallowKey(event: KeyboardEvent): void {
  if (event.key !== "Tab") swallow(event);
}
