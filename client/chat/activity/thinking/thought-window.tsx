import type { ReactNode } from "react";
import { useStickyScroll } from "@/client/core/ui/use-sticky-scroll";
import { cn } from "@/client/kit/cn";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";

interface ThoughtWindowProps {
  /** The texts that make the thought longer when they change. Their number stays the same. */
  readonly growsWith: readonly unknown[];
  readonly fadeDistance: "md" | "xl";
  /** Gives the window its height. */
  readonly className: string;
  readonly children: ReactNode;
}

/** Shows the end of a thought that goes on. Scrolling up in it stops it there. */
export function ThoughtWindow({ growsWith, fadeDistance, className, children }: ThoughtWindowProps) {
  const { scrollContainerRef, handleStickyScroll } = useStickyScroll<HTMLElement>({
    scrollDependencies: growsWith,
    initScrollAtBottom: true,
  });
  return (
    <FadeScroll
      scrollRef={scrollContainerRef}
      onScroll={handleStickyScroll}
      fadeDistance={fadeDistance}
      disableEndFade
      className={cn("overflow-y-auto [scrollbar-width:none]", className)}
    >
      {children}
    </FadeScroll>
  );
}
