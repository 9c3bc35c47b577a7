import { focusManager } from "@tanstack/react-query";

/**
 * Has queries read again when somebody comes back to the window. The package only notices windows that were out of sight,
 * not those beside another one.
 */
export function followWindowFocus(): void {
  if (typeof window === "undefined") return;
  focusManager.setEventListener((handleFocus) => {
    const events = new AbortController();
    const { signal } = events;
    let isInFrame = false;
    const comeBack = () => handleFocus();
    document.addEventListener("visibilitychange", comeBack, { signal });
    window.addEventListener(
      "blur",
      () => {
        isInFrame = document.activeElement instanceof HTMLIFrameElement;
      },
      { signal },
    );
    window.addEventListener(
      "focus",
      () => {
        // A press beside a preview's frame, after one in it, is no return.
        if (!isInFrame) comeBack();
      },
      { signal },
    );
    return () => events.abort();
  });
}
