import { type RefObject, useEffect, useRef } from "react";

/** After so long without a movement the rows under the pointer answer again. */
const REST_MS = 80;

interface ScrollShieldProps {
  /** The list's scroll container, in which the shield stands first. */
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

/**
 * Lies over a long list while it scrolls. Otherwise the browser would mark each row that passes under the pointer, which
 * takes it longer than the scrolling itself.
 */
export function ScrollShield({ scrollRootRef }: ScrollShieldProps) {
  const shield = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const root = scrollRootRef.current;
    const cover = shield.current;
    if (!root || !cover) return;
    let timer = 0;
    const handleScroll = () => {
      clearTimeout(timer);
      timer = window.setTimeout(() => {
        cover.hidden = true;
      }, REST_MS);
      if (!cover.hidden) return;
      // No higher than what is seen, or the list would become longer.
      cover.style.height = `${root.clientHeight}px`;
      cover.hidden = false;
    };
    root.addEventListener("scroll", handleScroll, { passive: true });
    return () => {
      clearTimeout(timer);
      root.removeEventListener("scroll", handleScroll);
    };
  }, [scrollRootRef]);
  return (
    <div aria-hidden className="sticky top-0 z-20 h-0">
      <div ref={shield} hidden className="absolute inset-x-0 top-0" />
    </div>
  );
}
