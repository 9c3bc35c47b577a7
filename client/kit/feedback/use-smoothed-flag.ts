import { useEffect, useRef, useState } from "react";

/**
 * A flag for showing that something is busy: it comes on once the work has taken `delayMs`, and stays for `minimumMs`,
 * so that short work doesn't make the page flicker.
 */
export function useSmoothedFlag(flag: boolean, delayMs = 0, minimumMs = 0): boolean {
  const [isShown, setIsShown] = useState(flag && delayMs === 0);
  const shownSince = useRef(0);

  useEffect(() => {
    if (isShown) shownSince.current = Date.now();
  }, [isShown]);
  useEffect(() => {
    if (flag === isShown) return undefined;
    const waitMs = flag ? delayMs : shownSince.current + minimumMs - Date.now();
    const timer = setTimeout(() => setIsShown(flag), Math.max(0, waitMs));
    return () => clearTimeout(timer);
  }, [flag, isShown, delayMs, minimumMs]);

  return isShown;
}
