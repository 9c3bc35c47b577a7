/** So near to the end of the list counts as there for somebody who scrolls down. */
const NEAR_PX = 32;
/** Zoomed pages scroll to fractions of a pixel. */
const TOLERANCE_PX = 1;

export interface ListEnd {
  /** Goes to the end and stays there while the list grows. */
  readonly follow: (behavior?: ScrollBehavior) => void;
  readonly stop: () => void;
}

/**
 * Keeps a list at its end while it grows, until somebody scrolls up in it or opens something of it: what is being read
 * stays where it is.
 * @param onChange Is told whether the end is in view.
 */
export function followEnd(scroller: HTMLElement, onChange: (isAtEnd: boolean) => void): ListEnd {
  let isFollowing = true;
  let lastTop = scroller.scrollTop;
  let lastHeight = scroller.scrollHeight;

  const toEnd = (behavior: ScrollBehavior) => {
    scroller.scrollTo({ top: scroller.scrollHeight, behavior });
    // Somebody may scroll up before the page hears of this.
    lastTop = scroller.scrollTop;
  };
  const distance = () => scroller.scrollHeight - scroller.clientHeight - scroller.scrollTop;
  const tell = () => onChange(isFollowing || distance() <= NEAR_PX);

  const handleScroll = () => {
    const isUpwards = scroller.scrollTop < lastTop;
    // A list that became shorter scrolls upwards too, and ends up at its end.
    if (distance() <= (isUpwards ? TOLERANCE_PX : NEAR_PX)) isFollowing = true;
    else if (isUpwards) isFollowing = false;
    lastTop = scroller.scrollTop;
    tell();
  };
  const handleClick = ({ target }: Event) => {
    const isOpening = target instanceof Element && target.closest("[aria-expanded]:not([aria-haspopup])");
    if (isOpening) isFollowing = false;
  };
  const handleResize = () => {
    const isShorter = scroller.scrollHeight < lastHeight;
    lastHeight = scroller.scrollHeight;
    // What was opened has been closed again.
    if (isShorter && distance() <= TOLERANCE_PX) isFollowing = true;
    if (isFollowing) toEnd("instant");
    tell();
  };

  toEnd("instant");
  const observer = new ResizeObserver(handleResize);
  for (const element of [scroller, ...scroller.children]) observer.observe(element);
  scroller.addEventListener("scroll", handleScroll, { passive: true });
  scroller.addEventListener("click", handleClick, { capture: true });
  return {
    follow(behavior = "instant") {
      isFollowing = true;
      toEnd(behavior);
      tell();
    },
    stop() {
      observer.disconnect();
      scroller.removeEventListener("scroll", handleScroll);
      scroller.removeEventListener("click", handleClick, { capture: true });
    },
  };
}
