import type { LinkComponent } from "@tanstack/react-router";
import type { ComponentProps, ComponentPropsWithRef, CSSProperties } from "react";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { AppLink } from "./app-link";

/**
 * A box for what can be opened, answered or measured. Draws a `div` unless it is given another element; as a link or
 * a button, or with a `CardLink` inside, it answers the pointer.
 */
export function Card({ render, className, ...props }: RenderableProps<"div">) {
  return renderElement({
    render,
    state: { slot: "card" },
    props: {
      ...props,
      className: cn(
        "relative flex min-w-0 flex-col rounded-lg border border-border bg-card p-3 text-left text-sm transition-colors",
        "[&:is(a,button):hover]:border-border-strong has-data-[slot=card-link]:hover:border-border-strong",
        // Controls of a card that is a link itself lie over that link.
        "has-data-[slot=card-link]:[&_:is(a,button,input):not([data-slot=card-link])]:relative",
        "has-data-[slot=card-link]:[&_:is(a,button,input):not([data-slot=card-link])]:z-1",
        className,
      ),
    },
  });
}

function OverlayLink({ className, ...props }: ComponentPropsWithRef<"a">) {
  return (
    <AppLink
      unstyled
      to="."
      data-slot="card-link"
      {...(props as object)}
      className={cn("absolute inset-0 rounded-[inherit]", className)}
    />
  );
}

/** Makes the whole card lead to a page, and leaves the card's other controls their clicks. Needs an `aria-label`. */
export const CardLink = OverlayLink as LinkComponent<typeof AppLink>;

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
export function CardList({ className, ...props }: ComponentProps<"div">) {
  return (
    <Card
      {...props}
      className={cn("divide-y divide-border overflow-hidden p-0 *:rounded-none *:px-3", className)}
    />
  );
}
