import { useEffect } from "react";

interface WindowFocusHandlers {
  readonly onFocus?: (() => void) | undefined;
  readonly onBlur?: (() => void) | undefined;
}

/** Tells when the window gains and loses the focus, for what may have changed outside meanwhile. */
export function useWindowFocus({ onFocus, onBlur }: WindowFocusHandlers = {}): void {
  useWindowEvent("focus", onFocus);
  useWindowEvent("blur", onBlur);
}

function useWindowEvent(type: "focus" | "blur", handler: (() => void) | undefined): void {
  useEffect(() => {
    if (!handler) return undefined;
    const listen = () => handler();
    window.addEventListener(type, listen);
    return () => window.removeEventListener(type, listen);
  }, [type, handler]);
}
