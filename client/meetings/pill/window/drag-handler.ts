/*
 * Turns a mouse press into a window drag, told to the host as start, moves and end, or into a
 * click. The returned handler runs on mousedown and puts its move and release listeners on the
 * window, so the pointer may leave the pressed element. They last until the release or the next
 * press, whichever handler takes it, since `endPrevious` is shared.
 */
import type { MouseEvent as ReactMouseEvent } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";

/** A hand that only clicks moves the pointer less. */
const DRAG_THRESHOLD_PX = 3;

let endPrevious = () => {};

/** Moves the window by what is pressed. With `onClick`, a press that doesn't move is a click. */
export function recordingPillDragHandler(onClick?: () => void) {
  return (press: ReactMouseEvent): void => {
    if (press.button !== PRIMARY_BUTTON) return;
    press.preventDefault();
    press.stopPropagation();
    endPrevious();

    const { screenX, screenY } = press;
    let isDragging = false;
    const begin = () => {
      isDragging = true;
      appBridge.send("transcription-window:start-drag", { mouseX: screenX, mouseY: screenY });
    };
    if (!onClick) begin();

    const end = new AbortController();
    endPrevious = () => end.abort();
    const move = (event: MouseEvent) => {
      const distance = Math.hypot(event.screenX - screenX, event.screenY - screenY);
      // The start carries the point of the press, and the same event goes on to send the first
      // move.
      if (!isDragging && distance >= DRAG_THRESHOLD_PX) begin();
      if (!isDragging) return;
      appBridge.send("transcription-window:drag-move", { mouseX: event.screenX, mouseY: event.screenY });
    };
    const release = () => {
      end.abort();
      if (isDragging) appBridge.send("transcription-window:drag-end");
      else onClick?.();
    };
    window.addEventListener("mousemove", move, { signal: end.signal });
    window.addEventListener("mouseup", release, { signal: end.signal });
  };
}
