import { useEffect, useState } from "react";

/** So many are there with the first paint: what a window shows below a text. */
const AT_ONCE = 3;
/** A window that is never idle gets the next one all the same. */
const LONGEST_WAIT_MS = 500;

/** How many of a long list may be drawn by now. The others follow one by one, whenever the window has nothing to do. */
export function useOneByOne(count: number): number {
  const [drawn, setDrawn] = useState(AT_ONCE);
  useEffect(() => {
    if (drawn >= count) return undefined;
    const request = requestIdleCallback(() => setDrawn((already) => already + 1), {
      timeout: LONGEST_WAIT_MS,
    });
    return () => cancelIdleCallback(request);
  }, [drawn, count]);
  return drawn;
}
