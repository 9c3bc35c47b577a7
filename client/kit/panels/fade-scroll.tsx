import { type ComponentProps, type ElementType, type Ref, useRef } from "react";
import { useScrollEdges } from "@/client/kit/basics/use-scroll-edges";
import { cn } from "@/client/kit/cn";
import { mergeRefs } from "@/client/kit/merge-refs";
import "./fade-scroll.css";

const FADE_STEPS = { xs: 4, sm: 8, md: 16, lg: 32, xl: 48 };

interface FadeScrollOwnProps<Tag extends ElementType> {
  /** The element to draw. */
  as?: Tag;
  axis?: "x" | "y";
  fadeDistance?: keyof typeof FADE_STEPS;
  disableEndFade?: boolean;
  /** Filled with the scrolling element, for callers that scroll it. */
  scrollRef?: Ref<HTMLElement> | undefined;
}

export type FadeScrollProps<Tag extends ElementType = "div"> = FadeScrollOwnProps<Tag> &
  Omit<ComponentProps<Tag>, keyof FadeScrollOwnProps<Tag> | "ref">;

/** A scroll container whose edges fade out where there is more to see. Draws a `div` unless told otherwise. */
export function FadeScroll<Tag extends ElementType = "div">({
  as,
  axis = "y",
  fadeDistance = "md",
  disableEndFade = false,
  scrollRef,
  className,
  ...props
}: FadeScrollProps<Tag>) {
  const container = useRef<HTMLElement>(null);
  const { isAtStart, isAtEnd } = useScrollEdges(container, { axis });
  const Element: ElementType = as ?? "div";
  const [start, end] = axis === "y" ? ["top", "bottom"] : ["left", "right"];
  return (
    <Element
      {...props}
      ref={mergeRefs(container, scrollRef)}
      className={cn(
        "fade-mask",
        axis === "y" ? "overflow-y-auto" : "overflow-x-auto",
        `fade-${axis}-${FADE_STEPS[fadeDistance]}`,
        `fade-${start}-intensity-${isAtStart ? 0 : 100}`,
        `fade-${end}-intensity-${isAtEnd || disableEndFade ? 0 : 100}`,
        className,
      )}
    />
  );
}
