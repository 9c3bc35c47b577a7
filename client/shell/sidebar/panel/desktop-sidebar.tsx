/*
 * Draws the sidebar of wide windows in two parts: an empty gap that takes up room in the layout,
 * and a fixed panel that holds the content. Docking widens the gap and so moves the page, while a
 * peek shows the panel alone. State and width come from the sidebar context, and one CSS variable
 * gives the gap and the panel the same duration.
 */
import { type CSSProperties, useRef } from "react";
import { isDesktopApp } from "@/client/core/device/device";
import { cn } from "@/client/kit/cn";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import type { SidebarProps } from "./sidebar";
import { SidebarResizeHandle } from "./sidebar-resize-handle";
import { usePeekShown } from "./use-peek-shown";

const SHOW_MS = 300;
const HIDE_MS = 200;
/** A panel that floats already only has to settle into its place. */
const DOCK_MS = 120;

/**
 * Moving and fading follow the variable, which is zero during a resize. Colour, corners and shadow
 * take 120 ms regardless.
 */
const PANEL_TRANSITION = [
  ...["opacity", "translate"].map((property) => `${property} var(--sidebar-duration) var(--ease-out)`),
  ...["background-color", "border-radius", "box-shadow"].map((property) => `${property} 120ms ease-out`),
].join(", ");

/** The panel that stands beside the page, slides away when collapsed and floats over the page as a peek. */
export function DesktopSidebar({ peek, peekOnly = false, className, children, ...props }: SidebarProps) {
  const { state, width, isResizing, setIsResizing } = useSidebar();
  const panel = useRef<HTMLDivElement>(null);
  const isPeekOpen = peek?.isOpen ?? false;
  const isPeekShown = usePeekShown(isPeekOpen, panel);
  const isExpanded = state === "expanded" && !peekOnly;
  const isVisible = isExpanded || isPeekOpen;
  // Outlasts `isPeekOpen` while the panel fades out, so it doesn't lose its raised look halfway.
  // Docking ends it at once.
  const isFloating = isPeekShown && !isExpanded;
  const moveMs = isVisible ? SHOW_MS : HIDE_MS;
  // Docking a peek takes 120 ms, other ways of appearing 300 ms, and disappearing 200 ms.
  const settleMs = isPeekShown && isExpanded ? DOCK_MS : moveMs;

  // The duration is zero while the edge is dragged, or the gap would trail behind the pointer. The
  // hidden panel stays mounted, so `inert` has to keep focus and clicks out of it. The attributes
  // written after the two spreads win over both.
  return (
    <div
      data-slot="sidebar"
      data-state={state}
      data-collapsible={isExpanded ? "" : "offcanvas"}
      data-variant="sidebar"
      data-side="left"
      className="hidden shrink-0 md:block"
      style={{ "--sidebar-duration": `${isResizing ? 0 : settleMs}ms` } as CSSProperties}
    >
      <div
        data-slot="sidebar-gap"
        className="h-full transition-[width] duration-(--sidebar-duration) ease-out"
        style={{ width: peekOnly ? 0 : width }}
      />
      <aside
        {...props}
        {...peek?.panelProps}
        data-slot="sidebar-container"
        data-peek={isFloating || undefined}
        inert={!isVisible}
        aria-hidden={!isVisible || undefined}
        className={cn(
          "fixed bottom-0 left-(--navigation-rail-width) w-(--sidebar-width) outline-none",
          isDesktopApp() ? "top-(--topbar-height)" : "top-0",
          isPeekShown ? "z-40" : "z-10",
          isFloating && "py-1 ps-1",
          !isVisible && "pointer-events-none",
        )}
      >
        <div
          ref={panel}
          data-slot="sidebar-inner"
          data-sidebar="sidebar"
          className={cn(
            "flex h-full flex-col",
            // The page's sheet has its hairline just outside itself.
            isFloating ? "rounded-lg bg-popover shadow-popover" : "me-px bg-sidebar",
            !isVisible && "opacity-0",
            !isVisible && (isPeekShown ? "-translate-x-[3px]" : "-translate-x-1.5"),
            isPeekOpen && "starting:-translate-x-1.5 starting:opacity-0",
            className,
          )}
          style={{ transition: PANEL_TRANSITION }}
        >
          {children}
        </div>
        {isExpanded && <SidebarResizeHandle side="left" onResizeChange={setIsResizing} />}
      </aside>
    </div>
  );
}
