/*
 * Draws a radio group as a row of segments and slides the highlight from the old choice to the new
 * one. Base UI keeps the value; the sliding is added on top with a ref that the segments of one
 * control share through a context. When a segment's highlight appears, it looks up which segment
 * was marked before, animates from there and then records its own. The highlight at rest is placed
 * by CSS alone, so skipping the animation changes nothing about the result.
 */
import { Radio } from "@base-ui/react/radio";
import { RadioGroup as BaseRadioGroup } from "@base-ui/react/radio-group";
import { createContext, type ReactNode, type RefObject, use, useRef } from "react";
import { cn } from "@/client/kit/cn";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { Label } from "./label";

/**
 * In milliseconds, as `animate` takes its duration.
 */
const SLIDE_MS = 200;

/** The segment of this control that has the highlight. */
const MarkedSegmentContext = createContext<RefObject<HTMLElement | null>>({ current: null });

/** One choice out of a few, as a row of segments with a highlight that slides to the chosen one. */
export function SegmentedControl<Value>({ className, ...props }: PartProps<BaseRadioGroup.Props<Value>>) {
  // A ref and not state, since moving the mark must not cause a render. One per control keeps the
  // highlights of two controls apart.
  const markedSegment = useRef<HTMLElement>(null);
  return (
    <MarkedSegmentContext value={markedSegment}>
      <BaseRadioGroup
        data-slot="radio-group"
        {...props}
        className={cn("isolate flex w-fit items-center rounded-lg bg-accent p-0.5", className)}
      />
    </MarkedSegmentContext>
  );
}

const SEGMENT_SIZES = {
  sm: "h-5",
  md: "h-7",
  iconSm: "size-6",
  icon: "size-8",
};

/**
 * Read with the same key as `SEGMENT_SIZES`, so a new size needs an entry in both tables.
 */
const LABEL_SIZES = {
  sm: "px-2 text-xxs",
  md: "px-2.5 text-sm",
  iconSm: "text-xxs",
  icon: "text-xs",
};

export interface SegmentedControlItemProps extends PartProps<Radio.Root.Props>, AnalyticsProps {
  label?: ReactNode;
  size?: keyof typeof SEGMENT_SIZES;
  indicatorClassName?: string | undefined;
  labelClassName?: string | undefined;
}

/** One segment. Stands in a `SegmentedControl`. */
export function SegmentedControlItem({
  id,
  label,
  size = "md",
  className,
  indicatorClassName,
  labelClassName,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: SegmentedControlItemProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  // Outside a `SegmentedControl` this would be the context's default object, which all such items
  // share, so highlights could slide between unrelated groups.
  const markedSegment = use(MarkedSegmentContext);

  // Ref callback of the highlight. The first highlight finds no earlier mark and simply appears in
  // place.
  const slideIn = (highlight: HTMLElement | null) => {
    const segment = highlight?.parentElement;
    if (!highlight || !segment) return;
    // Has to run before the mark is overwritten, because the old segment is where the slide
    // starts.
    if (markedSegment.current) slide(highlight, markedSegment.current, segment);
    markedSegment.current = segment;
    return () => {
      // By the time an old highlight goes away, another segment may have taken the mark already.
      // Clearing it regardless would lose the start of the next slide.
      if (markedSegment.current === segment) markedSegment.current = null;
    };
  };

  // The highlight is laid over the whole segment and the label lifted above it with `z-10`;
  // `isolate` on the control keeps that layer from rising over the rest of the page.
  return (
    <Radio.Root
      data-slot="radio-group-item"
      {...props}
      id={id}
      data-size={size}
      onClick={handleClick}
      className={cn(
        "group/segment relative grow rounded-md outline-none",
        "focus-visible:ring-3 focus-visible:ring-main-500/50",
        "aria-invalid:ring-1 aria-invalid:ring-destructive aria-invalid:focus-visible:ring-3",
        "data-disabled:cursor-not-allowed data-disabled:opacity-50",
        SEGMENT_SIZES[size],
        className,
      )}
    >
      <Radio.Indicator
        ref={slideIn}
        data-slot="radio-group-indicator"
        className={cn(
          "absolute inset-0 rounded-md bg-background shadow-raised data-unchecked:hidden dark:bg-accent-strong",
          indicatorClassName,
        )}
      />
      <Label
        htmlFor={id}
        className={cn(
          "relative z-10 size-full cursor-[inherit] justify-center whitespace-nowrap text-muted-foreground transition-colors",
          "group-data-checked/segment:text-foreground group-[&:hover:not([data-disabled])]/segment:text-foreground",
          LABEL_SIZES[size],
          labelClassName,
        )}
      >
        {label}
      </Label>
    </Radio.Root>
  );
}

/** Moves the highlight within its control, so that it stays calm when the control itself moves on the page. */
function slide(highlight: HTMLElement, from: HTMLElement, to: HTMLElement): void {
  // The same segment means there is no way to go, and people who ask for reduced motion see the
  // highlight jump.
  if (from === to || matchMedia("(prefers-reduced-motion: reduce)").matches) return;
  // The highlight already sits in the new segment, so it starts shifted back to the old one. From
  // a segment at 2px, 80px wide, to one at 82px, 60px wide, `left` runs from -80px to 0 and the
  // width from 80px to 60px. Only the difference of the two offsets counts, so the control's own
  // place on the page drops out.
  highlight.animate(
    [
      { left: `${from.offsetLeft - to.offsetLeft}px`, width: `${from.offsetWidth}px` },
      { left: "0px", width: `${to.offsetWidth}px` },
    ],
    { duration: SLIDE_MS, easing: "ease-out" },
  );
}
