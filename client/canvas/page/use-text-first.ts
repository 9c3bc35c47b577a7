import { useEffect, useState } from "react";

/** A text that can't be had, because the window is offline, doesn't keep everything else waiting. */
const LONGEST_WAIT_MS = 1000;

/** Whether the rest of the page may come: the text is there, or has had its time. */
export function useTextFirst(isTextThere: boolean): boolean {
  const [hasWaited, setHasWaited] = useState(false);
  useEffect(() => {
    if (isTextThere) return undefined;
    const timer = setTimeout(() => setHasWaited(true), LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isTextThere]);
  return isTextThere || hasWaited;
}
