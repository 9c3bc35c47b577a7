import type { ComponentProps, CSSProperties } from "react";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { COVERED_CLASSES } from "./cover-link";

/**
 * A box for what can be opened, answered or measured. Draws a `div` unless it is given another element; as a link or
 * a button, or with a `CoverLink` inside, it answers the pointer.
 */
export function Card({ render, className, ...props }: RenderableProps<"div">) {
  return renderElement({
    render,
    state: { slot: "card" },
    props: {
      ...props,
      className: cn(
        "flex min-w-0 flex-col rounded-lg border border-border bg-card p-3 text-left text-sm transition-colors",
        "[&:is(a,button):hover]:border-border-strong has-data-[slot=cover-link]:hover:border-border-strong",
        COVERED_CLASSES,
        className,
      ),
    },
  });
}

/** Stands at the foot of the card, however high its neighbours make it. */
export function CardFooter({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="card-footer"
      {...props}
      className={cn("mt-auto flex items-center gap-2 pt-3", className)}
    />
  );
}

interface CardGridProps extends ComponentProps<"div"> {
  /** Columns become fewer before their cards become narrower than this. */
  minCardWidth?: number;
}

/** Cards in as many columns as there is room for; those of one row are equally high. */
export function CardGrid({ minCardWidth = 280, className, style, ...props }: CardGridProps) {
  return (
    <div
      data-slot="card-grid"
      {...props}
      style={{ "--min-card": `${minCardWidth}px`, ...style } as CSSProperties}
      className={cn(
        "grid w-full grid-cols-[repeat(auto-fill,minmax(min(100%,var(--min-card)),1fr))] gap-3",
        className,
      )}
    />
  );
}

/** A card of rows between hairlines, which run from edge to edge. */
export function CardList({ className, ...props }: RenderableProps<"div">) {
  return (
    <Card
      {...props}
      className={cn("divide-y divide-border overflow-hidden p-0 *:rounded-none *:px-3", className)}
    />
  );
}
