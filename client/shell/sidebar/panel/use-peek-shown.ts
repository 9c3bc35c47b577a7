import { type RefObject, useEffect, useState } from "react";

/** Whether a panel still looks like a peek: from its opening until it has faded out or settled after it. */
export function usePeekShown(isPeekOpen: boolean, panel: RefObject<HTMLElement | null>): boolean {
  const [isShown, setIsShown] = useState(isPeekOpen);
  if (isPeekOpen && !isShown) setIsShown(true);

  useEffect(() => {
    if (isPeekOpen || !isShown) return undefined;
    let isCurrent = true;
    const animations = panel.current?.getAnimations() ?? [];
    void Promise.allSettled(animations.map(({ finished }) => finished)).then(() => {
      if (isCurrent) setIsShown(false);
    });
    return () => {
      isCurrent = false;
    };
  }, [isPeekOpen, isShown, panel]);

  return isShown;
}
