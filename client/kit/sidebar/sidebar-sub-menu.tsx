/*
 * Draws the rows nested below a sidebar row: an indented list, its items and the face of each. The
 * face takes its look from the classes that all rows share and its click handling from
 * `useRowClick`, which reads the sidebar's context and so needs a `SidebarProvider` above it.
 */
import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { ROW_OF_STOPS } from "./move-in-row";
import { partNames } from "./part-names";
import { type ActionRoom, actionRoomClasses, ROW_CLASSES } from "./sidebar-row-styles";
import { type RowClick, useRowClick } from "./use-row-click";

/** Rows below a row. */
export function SidebarMenuSub({ className, ...props }: ComponentProps<"ul">) {
  return (
    <ul
      {...partNames("menu-sub")}
      {...props}
      className={cn("ms-2.5 flex min-w-0 flex-col gap-px ps-1.5", className)}
    />
  );
}

export function SidebarMenuSubItem({ className, ...props }: ComponentProps<"li">) {
  // Carries the same marks as the header row of a `SidebarSection`, whose group handles key
  // presses with `moveInRow`.
  return (
    <li
      {...partNames("menu-sub-item")}
      {...ROW_OF_STOPS}
      {...props}
      className={cn("group/menu-sub-item relative", className)}
    />
  );
}

/**
 * `onClick` comes from `RowClick` instead, typed for any HTML element, since `render` may replace
 * the `a`.
 */
export interface SidebarMenuSubButtonProps extends Omit<RenderableProps<"a">, "onClick">, RowClick {
  size?: "sm" | "md";
  isActive?: boolean;
  action?: ActionRoom;
}

/** The face of a nested row. Draws an `a` unless it is given another element. */
export function SidebarMenuSubButton({
  size = "md",
  isActive = false,
  action = "none",
  closeMobileOnClick,
  onClick,
  render,
  className,
  ...props
}: SidebarMenuSubButtonProps) {
  // Runs the caller's handler first and then closes the sheet on a narrow window, unless
  // `closeMobileOnClick` is false.
  const handleClick = useRowClick({ closeMobileOnClick, onClick });
  return renderElement({
    defaultTagName: "a",
    render,
    props: {
      ...partNames("menu-sub-button"),
      "data-size": size,
      "data-active": isActive,
      ...props,
      className: cn(
        ROW_CLASSES,
        "peer/menu-sub-button h-7 px-2 text-sm",
        actionRoomClasses(action),
        className,
      ),
      onClick: handleClick,
    },
  });
}
