import { type RefObject, useEffect, useRef } from "react";

/** Tells an answer that comes late whether its dialog is still there. */
export function useIsOpen(open: boolean): RefObject<boolean> {
  const isOpen = useRef(open);
  useEffect(() => {
    isOpen.current = open;
    return () => {
      isOpen.current = false;
    };
  }, [open]);
  return isOpen;
}
