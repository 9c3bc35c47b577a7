interface DragHandlers {
  readonly onMove: (event: PointerEvent) => void;
  /** `wasReleased` is false when the window lost the focus instead. */
  readonly onEnd: (wasReleased: boolean) => void;
}

/** Follows a pressed pointer over the whole window and beyond. No text is selected on the way. */
export function followDrag({ onMove, onEnd }: DragHandlers): () => void {
  const move = (event: PointerEvent) => {
    event.preventDefault();
    onMove(event);
  };
  const release = (event: PointerEvent) => {
    event.preventDefault();
    onEnd(true);
  };
  const leaveWindow = () => onEnd(false);
  const { userSelect } = document.body.style;
  document.body.style.userSelect = "none";
  window.addEventListener("pointermove", move);
  window.addEventListener("pointerup", release);
  window.addEventListener("pointercancel", leaveWindow);
  window.addEventListener("blur", leaveWindow);
  return () => {
    document.body.style.userSelect = userSelect;
    window.removeEventListener("pointermove", move);
    window.removeEventListener("pointerup", release);
    window.removeEventListener("pointercancel", leaveWindow);
    window.removeEventListener("blur", leaveWindow);
  };
}
