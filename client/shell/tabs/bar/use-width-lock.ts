import { useEffect, useRef, useState } from "react";

/** As long as the tabs take to grow back. */
const TAB_WIDTH_RELEASE_MS = 200;

export interface WidthLock {
  /** The width that every tab keeps, if any. */
  readonly width: number | undefined;
  readonly isReleasing: boolean;
  readonly request: (width: number) => void;
  readonly release: () => void;
}

/**
 * Keeps the tabs as wide as they are while the pointer closes one after the other: the next cross comes to stand under
 * it. A new tab ends that.
 */
export function useWidthLock(tabCount: number): WidthLock {
  const [width, setWidth] = useState<number>();
  const [isReleasing, setIsReleasing] = useState(false);
  const [countBefore, setCountBefore] = useState(tabCount);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  if (tabCount !== countBefore) {
    setCountBefore(tabCount);
    if (tabCount > countBefore) setWidth(undefined);
  }

  const release = () => {
    if (width === undefined) return;
    setWidth(undefined);
    setIsReleasing(true);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setIsReleasing(false), TAB_WIDTH_RELEASE_MS);
  };
  return { width, isReleasing, request: setWidth, release };
}
