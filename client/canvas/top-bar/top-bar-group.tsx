import { type ReactNode, useLayoutEffect, useRef } from "react";
import { cn } from "@/client/kit/cn";

const MOVE_MS = 160;

interface TopBarGroupProps {
  readonly children: ReactNode;
  readonly className?: string;
  /** Lets the group glide to its new place when something beside it comes or goes. */
  readonly animateLayout?: boolean;
}

/** A row of what belongs together in the bar. */
export function TopBarGroup({ children, className, animateLayout = false }: TopBarGroupProps) {
  const row = useRef<HTMLDivElement>(null);
  const left = useRef<number>(undefined);
  useLayoutEffect(() => {
    const element = row.current;
    if (!element || !animateLayout) return;
    const before = left.current;
    left.current = element.offsetLeft;
    const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
    if (before === undefined || before === left.current || isCalm) return;
    element.animate([{ transform: `translateX(${before - left.current}px)` }, { transform: "none" }], {
      duration: MOVE_MS,
      easing: "ease-out",
    });
  });
  return (
    <div ref={row} className={cn("flex shrink-0 items-center gap-1", className)}>
      {children}
    </div>
  );
}
