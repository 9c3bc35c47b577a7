interface DragHandlers {
  readonly start: (pointer: PointerEvent) => void;
  readonly move?: (pointer: PointerEvent) => void;
  /** Without a pointer the drag was broken off. */
  readonly end: (pointer?: PointerEvent) => void;
}

/** Follows a press that becomes a drag once the pointer has gone some way. Answers what breaks it off. */
export function followDrag(
  el: HTMLElement,
  { pointerId, clientX, clientY }: PointerEvent,
  distance: number,
  { start, move, end }: DragHandlers,
): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  let isStarted = false;

  const stop = (pointer?: PointerEvent) => {
    if (signal.aborted) return;
    listening.abort();
    if (el.hasPointerCapture(pointerId)) el.releasePointerCapture(pointerId);
    if (isStarted) end(pointer);
  };
  const listen = (
    type: "pointermove" | "pointerup" | "pointercancel",
    hear: (event: PointerEvent) => void,
  ) => {
    const hearOwn = (event: PointerEvent) => {
      if (event.pointerId === pointerId) hear(event);
    };
    window.addEventListener(type, hearOwn, { signal });
  };

  listen("pointermove", (event) => {
    if (!isStarted) {
      if (Math.hypot(event.clientX - clientX, event.clientY - clientY) < distance) return;
      isStarted = true;
      // Its moves are heard outside the window too, and nothing that it passes lights up.
      el.setPointerCapture(pointerId);
      start(event);
    }
    move?.(event);
  });
  listen("pointerup", stop);
  listen("pointercancel", () => stop());
  // Or the browser looks with every move for text that it could select.
  window.addEventListener("mousemove", (event) => event.preventDefault(), { signal });
  window.addEventListener("contextmenu", () => stop(), { signal });
  const stopOnEscape = (event: KeyboardEvent) => {
    if (event.key !== "Escape" || !isStarted) return;
    // The page below doesn't take the key for its own.
    event.preventDefault();
    event.stopPropagation();
    stop();
  };
  window.addEventListener("keydown", stopOnEscape, { signal, capture: true });
  return () => stop();
}
