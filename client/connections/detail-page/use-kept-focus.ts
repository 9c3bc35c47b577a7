import { type FocusEvent, useEffect, useRef } from "react";

/**
 * Connecting and disconnecting replace the very control that was pressed. Whoever works by keyboard goes on at the
 * first control of the area then, instead of at the top of the window.
 */
export function useKeptFocus() {
  const area = useRef<HTMLDivElement>(null);
  const focused = useRef<Element | null>(null);
  useEffect(() => {
    if (!focused.current || focused.current.isConnected || document.activeElement !== document.body) return;
    focused.current = null;
    area.current?.querySelector<HTMLElement>("a[href], button:enabled")?.focus();
  });
  return {
    ref: area,
    // Also of a menu that was opened from here.
    onFocus: ({ target }: FocusEvent) => {
      focused.current = target;
    },
    onBlur: ({ target }: FocusEvent) => {
      if (target.isConnected) focused.current = null;
    },
  };
}
