import { type ReactNode, useRef } from "react";
import { useScrollEdges } from "@/client/kit/basics/use-scroll-edges";
import { cn } from "@/client/kit/cn";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { CarouselScrollButton } from "./carousel-scroll-button";

/** A press scrolls by this share of the row's width, so that the last file seen stays in view. */
const SCROLLED_SHARE = 0.8;

interface AttachmentCarouselProps {
  readonly align: "start" | "end";
  readonly label: string;
  /** `li` elements. */
  readonly children: ReactNode;
}

/** A row of things that scrolls sideways. */
export function AttachmentCarousel({ align, label, children }: AttachmentCarouselProps) {
  const row = useRef<HTMLElement>(null);
  const { isAtStart, isAtEnd } = useScrollEdges(row, { axis: "x" });
  const scroll = (direction: -1 | 1) => {
    const isCalm = window.matchMedia("(prefers-reduced-motion: reduce)").matches;
    const left = direction * SCROLLED_SHARE * (row.current?.clientWidth ?? 0);
    row.current?.scrollBy({ left, behavior: isCalm ? "instant" : "smooth" });
  };
  return (
    <div className="group/carousel relative w-full min-w-0">
      <FadeScroll
        as="ul"
        axis="x"
        fadeDistance="md"
        scrollRef={row}
        aria-label={label}
        className={cn(
          // Leaves room for the outline of what has the focus.
          "-m-1 flex gap-1.5 p-1 [scrollbar-width:none] *:flex *:shrink-0",
          align === "end" && "*:first:ml-auto",
        )}
      >
        {children}
      </FadeScroll>
      <CarouselScrollButton direction="left" visible={!isAtStart} onClick={() => scroll(-1)} />
      <CarouselScrollButton direction="right" visible={!isAtEnd} onClick={() => scroll(1)} />
    </div>
  );
}
