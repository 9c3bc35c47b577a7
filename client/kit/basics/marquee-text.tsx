import { useEffect, useState } from "react";
import { useIsTruncated } from "@/client/kit/basics/use-is-truncated";
import { cn } from "@/client/kit/cn";
import "@/client/kit/panels/fade-scroll.css";

const GAP_PX = 32;
const SPEED_PX_PER_SECOND = 40;
/** Rest after each round. */
const PAUSE_MS = 1500;
/** A pointer that only passes over the row moves nothing. */
const DELAY_MS = 600;
/** In which the beginning of a text fades once it moves, and becomes clear again before it rests. */
const FADE_MS = 200;

interface MarqueeTextProps {
  readonly text: string;
  readonly className?: string;
  /** The element around it whose hover and focus start the scrolling; without it, the parent. */
  readonly hoverTargetSelector?: string;
}

/** One line of text that shows its cut-off end by scrolling while its row is pointed at. */
export function MarqueeText({ text, className, hoverTargetSelector }: MarqueeTextProps) {
  const { ref, isTruncated } = useIsTruncated(text);
  const [element, setElement] = useState<HTMLElement | null>(null);
  const isScrolling = useScrollingWhileHovered(element, hoverTargetSelector);

  return (
    <span
      ref={setElement}
      // What is drawn inside changes under the pointer: a click that began on it would get lost.
      className={cn(
        "relative min-w-0 flex-1 overflow-hidden *:pointer-events-none",
        isScrolling && "fade-mask fade-x-8 fade-right-intensity-100",
        className,
      )}
      title={isTruncated && !isScrolling ? text : undefined}
    >
      {isScrolling ? (
        <ScrollingText text={text} />
      ) : (
        <span ref={ref} className="block truncate">
          {text}
        </span>
      )}
    </span>
  );
}

/** Two copies, of which the second stands where the first began when a round is over. */
function ScrollingText({ text }: { readonly text: string }) {
  const [line, setLine] = useState<HTMLElement | null>(null);

  useEffect(() => {
    const copy = line?.firstElementChild;
    if (!line || !copy) return undefined;
    const distance = copy.getBoundingClientRect().width + GAP_PX;
    const scrollMs = (distance / SPEED_PX_PER_SECOND) * 1000;
    const shift = `translateX(${-distance}px)`;
    const duration = scrollMs + PAUSE_MS;
    const timing = { duration, delay: DELAY_MS, iterations: Number.POSITIVE_INFINITY };
    const animations = [
      line.animate(
        [
          { transform: "none", offset: 0 },
          { transform: shift, offset: scrollMs / duration },
          { transform: shift, offset: 1 },
        ],
        timing,
      ),
      line.parentElement?.animate(
        [
          { "--fade-start": 0, offset: 0 },
          { "--fade-start": 1, offset: FADE_MS / duration },
          { "--fade-start": 1, offset: (scrollMs - FADE_MS) / duration },
          { "--fade-start": 0, offset: scrollMs / duration },
          { "--fade-start": 0, offset: 1 },
        ],
        timing,
      ),
    ];
    return () => {
      for (const animation of animations) animation?.cancel();
    };
  }, [line]);

  return (
    <span ref={setLine} className="flex w-max whitespace-nowrap" style={{ gap: GAP_PX }}>
      <span>{text}</span>
      <span aria-hidden>{text}</span>
    </span>
  );
}

function useScrollingWhileHovered(element: HTMLElement | null, selector: string | undefined): boolean {
  const [isScrolling, setIsScrolling] = useState(false);

  useEffect(() => {
    const target = selector ? element?.closest(selector) : element?.parentElement;
    if (!element || !target) return undefined;
    const start = () => {
      const line = element.firstElementChild;
      const fits = !line || line.scrollWidth <= line.clientWidth;
      if (!fits && !window.matchMedia("(prefers-reduced-motion: reduce)").matches) setIsScrolling(true);
    };
    const stop = () => setIsScrolling(false);
    target.addEventListener("pointerenter", start);
    target.addEventListener("pointerleave", stop);
    target.addEventListener("focusin", start);
    target.addEventListener("focusout", stop);
    return () => {
      target.removeEventListener("pointerenter", start);
      target.removeEventListener("pointerleave", stop);
      target.removeEventListener("focusin", start);
      target.removeEventListener("focusout", stop);
    };
  }, [element, selector]);

  return isScrolling;
}
