/*
 * Stacks a sidebar from top to bottom. Header and footer keep their height, while the content
 * between them takes what is left and scrolls. Groups stand inside the content, each with a label
 * and a body. Every part spreads the caller's props after its part names, so a caller can replace
 * those attributes, whereas `className` is added to the part's own classes.
 */
import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { partNames } from "./part-names";
import { type ActionRoom, actionRoomClasses } from "./sidebar-row-styles";

export function SidebarHeader({ className, ...props }: ComponentProps<"div">) {
  return (
    <div {...partNames("header")} {...props} className={cn("flex shrink-0 flex-col gap-2 p-2", className)} />
  );
}

export function SidebarFooter({ className, ...props }: ComponentProps<"div">) {
  return (
    <div {...partNames("footer")} {...props} className={cn("flex shrink-0 flex-col gap-2 p-2", className)} />
  );
}

/** What lies between header and footer; it scrolls. */
export function SidebarContent({ className, ...props }: ComponentProps<"div">) {
  // The outer `div` is a size container, so `100cqw` is its full width while `100%` is what a
  // scrollbar leaves of it. The difference is the scrollbar's width: 6px gives a margin of -6px,
  // 15px stops at -8px, and one that takes no room gives 0. `min-h-0` lets the box get shorter
  // than its rows; without it they would push the footer down instead of scrolling.
  return (
    <div className="@container flex min-h-0 flex-1 flex-col">
      <FadeScroll className="overflow-x-hidden">
        <div
          {...partNames("content")}
          {...props}
          // A scrollbar takes the place of the margin, not of the rows.
          className={cn("me-[calc(-1*min(8px,100cqw-100%))] flex flex-col gap-2", className)}
        />
      </FadeScroll>
    </div>
  );
}

export function SidebarGroup({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      {...partNames("group")}
      {...props}
      className={cn("relative flex w-full min-w-0 flex-col p-2", className)}
    />
  );
}

export function SidebarGroupContent({ className, ...props }: ComponentProps<"div">) {
  return <div {...partNames("group-content")} {...props} className={cn("w-full text-sm", className)} />;
}

export interface SidebarGroupLabelProps extends RenderableProps<"div"> {
  /**
   * Keeps the heading's text clear of buttons laid over its ends.
   */
  action?: ActionRoom;
}

/** The heading of a group. Draws a `div` unless it is given another element. */
export function SidebarGroupLabel({ action = "none", render, className, ...props }: SidebarGroupLabelProps) {
  return renderElement({
    render,
    props: {
      ...partNames("group-label"),
      ...props,
      className: cn(
        "flex h-8 shrink-0 select-none items-center px-1.5 font-medium text-muted-foreground text-xs",
        "[&>svg]:size-4 [&>svg]:shrink-0",
        actionRoomClasses(action),
        className,
      ),
    },
  });
}
