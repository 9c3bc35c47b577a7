import { PresenceContext, usePresence } from "motion/react";
import { type RefObject, use, useEffectEvent, useLayoutEffect, useRef, useState } from "react";

const FOLD_MS = 300;
const EASING = "cubic-bezier(0.2, 0.8, 0.2, 1)";

/**
 * Within an `AnimatePresence` the element unfolds when it joins what is in view, and folds away before it goes.
 * Elsewhere nothing happens.
 */
export function useFolding<Folded extends HTMLElement>(): RefObject<Folded | null> {
  const element = useRef<Folded>(null);
  const presence = use(PresenceContext);
  const [joins] = useState(presence !== null && presence.initial !== false);
  const [isPresent, leave] = usePresence();
  const remove = useEffectEvent(() => leave?.());

  useLayoutEffect(() => {
    const folded = element.current;
    if (!folded || (isPresent && !joins)) return undefined;
    // The room between it and the next goes with it.
    const gap = Number.parseFloat(getComputedStyle(folded.parentElement ?? folded).rowGap) || 0;
    const gone = { height: "0px", marginBottom: `${-gap}px`, opacity: 0, overflow: "clip" };
    const shown = { height: `${folded.offsetHeight}px`, marginBottom: "0px", opacity: 1, overflow: "clip" };
    if (!isPresent) leaveFocusToNeighbour(folded);
    folded.inert = !isPresent;
    const animation = folded.animate(isPresent ? [gone, shown] : [shown, gone], {
      duration: matchMedia("(prefers-reduced-motion: reduce)").matches ? 0 : FOLD_MS,
      easing: EASING,
      fill: isPresent ? "none" : "forwards",
    });
    if (!isPresent) animation.onfinish = () => remove();
    return () => {
      animation.cancel();
      folded.inert = false;
    };
  }, [isPresent, joins]);

  return element;
}

/** Whoever took something away by keyboard goes on from there. */
function leaveFocusToNeighbour(leaving: HTMLElement): void {
  if (!leaving.contains(document.activeElement)) return;
  const neighbour = leaving.nextElementSibling ?? leaving.previousElementSibling;
  neighbour?.querySelector<HTMLElement>("a[href], button:enabled")?.focus();
}
