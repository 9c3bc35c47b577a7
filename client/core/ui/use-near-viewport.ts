import { type RefObject, useEffect, useRef, useState } from "react";

/** What begins to load this far outside is there when somebody scrolls to it. */
const MARGIN_PX = 300;

interface NearViewport<Element extends HTMLElement> {
  readonly containerRef: RefObject<Element | null>;
  readonly isNearViewport: boolean;
}

interface Options {
  readonly marginPx?: number;
  /** False while the container can't be near, which spares the browser to look for it with every frame. */
  readonly isWatched?: boolean;
}

/** Whether a container has come near what is seen of the page. Once it has, that stays so. */
export function useNearViewport<Element extends HTMLElement = HTMLDivElement>({
  marginPx = MARGIN_PX,
  isWatched = true,
}: Options = {}): NearViewport<Element> {
  const containerRef = useRef<Element>(null);
  const [isNearViewport, setIsNearViewport] = useState(false);
  useEffect(() => {
    const container = containerRef.current;
    if (isNearViewport || !isWatched || !container) return undefined;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setIsNearViewport(true);
      },
      // The window's margin doesn't count for what a scrolling list hides.
      { rootMargin: `${marginPx}px`, scrollMargin: `${marginPx}px` },
    );
    observer.observe(container);
    return () => observer.disconnect();
  }, [isNearViewport, isWatched, marginPx]);
  return { containerRef, isNearViewport };
}
