import { type ComponentProps, type CSSProperties, type ReactNode, useState } from "react";
import { cn } from "@/client/kit/cn";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { type RenderableProps, renderElement } from "@/client/kit/render-element";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { partNames } from "./part-names";
import { useSidebar } from "./sidebar-context";
import {
  type ActionRoom,
  actionRoomClasses,
  type SidebarMenuButtonVariants,
  sidebarMenuButtonVariants,
} from "./sidebar-row-styles";
import { type RowClick, useRowClick } from "./use-row-click";

const INDENT_PX = 4;

export function SidebarMenu({ className, ...props }: ComponentProps<"ul">) {
  return (
    <ul {...partNames("menu")} {...props} className={cn("flex w-full min-w-0 flex-col gap-px", className)} />
  );
}

export interface SidebarMenuItemProps extends ComponentProps<"li"> {
  indentLevel?: number;
}

/** A row with its actions, which show while it is hovered or holds the focus. */
export function SidebarMenuItem({ indentLevel = 0, className, style, ...props }: SidebarMenuItemProps) {
  const indent = `${indentLevel * INDENT_PX}px`;
  return (
    <li
      {...partNames("menu-item")}
      data-indent-level={indentLevel}
      {...props}
      className={cn("group/menu-item relative", className)}
      style={
        {
          "--indent-level": indentLevel,
          "--indent-level-px": indent,
          marginInlineStart: indentLevel > 0 ? indent : undefined,
          ...style,
        } as CSSProperties
      }
    />
  );
}

export interface SidebarMenuButtonProps
  extends Omit<RenderableProps<"button">, "onClick">,
    SidebarMenuButtonVariants,
    RowClick {
  isActive?: boolean;
  action?: ActionRoom;
  /** Names the row while the sidebar is collapsed. */
  tooltip?: string | { readonly content: ReactNode };
}

/** The face of a row. Draws a `button` unless it is given another element, such as a link. */
export function SidebarMenuButton({
  isActive = false,
  variant,
  size = "default",
  action = "none",
  tooltip,
  closeMobileOnClick,
  onClick,
  render,
  className,
  ...props
}: SidebarMenuButtonProps) {
  const { state, isMobile } = useSidebar();
  const handleClick = useRowClick({ closeMobileOnClick, onClick });
  const button = renderElement({
    defaultTagName: "button",
    render,
    props: {
      ...partNames("menu-button"),
      "data-size": size,
      "data-active": isActive,
      type: render ? undefined : "button",
      ...props,
      className: cn(
        sidebarMenuButtonVariants({ variant, size }),
        "peer/menu-button group-has-data-[position=end]/menu-item:pe-8",
        // In line with the text of rows that have an icon of their own.
        actionRoomClasses(action, "ps-7.5"),
        className,
      ),
      onClick: handleClick,
    },
  });
  if (!tooltip) return button;
  return (
    <Tooltip
      side="right"
      content={typeof tooltip === "string" ? tooltip : tooltip.content}
      hidden={state !== "collapsed" || isMobile}
    >
      {button}
    </Tooltip>
  );
}

export interface SidebarMenuSkeletonProps extends ComponentProps<"li"> {
  showIcon?: boolean;
}

/** Keeps the place of a row that is still loading. Draws an `li`. */
export function SidebarMenuSkeleton({ showIcon = false, className, ...props }: SidebarMenuSkeletonProps) {
  const [width] = useState(randomTextWidth);
  return (
    <li
      {...partNames("menu-skeleton")}
      {...props}
      className={cn("flex h-8 items-center gap-2 px-1.5", className)}
    >
      {showIcon && <Skeleton data-sidebar="menu-skeleton-icon" className="size-4 shrink-0" />}
      <Skeleton
        data-sidebar="menu-skeleton-text"
        className="h-4 max-w-(--skeleton-width) flex-1"
        style={{ "--skeleton-width": width } as CSSProperties}
      />
    </li>
  );
}

/** Texts differ in length, and so do their placeholders. */
function randomTextWidth(): string {
  return `${50 + Math.floor(Math.random() * 40)}%`;
}
