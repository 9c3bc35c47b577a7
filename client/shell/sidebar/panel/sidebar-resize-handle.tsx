/*
 * Draws a strip over the sidebar's edge and turns pointer and keyboard input into a width. A press
 * goes to `useResizeDrag`, which follows the pointer and tells a click from a drag, while keys go
 * through `widthByKey` and set the width directly. `useResizeTooltip` supplies the tooltip's state
 * and position, and the props spread on the strip.
 */
import type { KeyboardEvent, PointerEvent } from "react";
import { createPortal } from "react-dom";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { cn } from "@/client/kit/cn";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { widthByKey } from "@/client/kit/panels/width-by-key";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { MAX_SIDEBAR_WIDTH_PX, MIN_SIDEBAR_WIDTH_PX } from "@/client/kit/sidebar/sidebar-widths";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useResizeDrag } from "./use-resize-drag";
import { useResizeTooltip } from "./use-resize-tooltip";

interface SidebarResizeHandleProps {
  /**
   * Where the sidebar stands. The handle sits on the opposite edge, so "left" puts it at the
   * sidebar's right.
   */
  readonly side: "left" | "right";
  /**
   * Hears true on the press and false at the end, even if the pointer never moved.
   */
  readonly onResizeChange: (isResizing: boolean) => void;
}

/** The sidebar's outer edge: drag it or use the arrow keys to resize, click it to close. */
export function SidebarResizeHandle({ side, onResizeChange }: SidebarResizeHandleProps) {
  const { state, width, setWidth, canToggleSidebar } = useSidebar();
  // Moving the pointer 40 px to the right makes a left sidebar 40 px wider and a right one 40 px
  // narrower.
  const direction = side === "left" ? 1 : -1;
  const { isDragging, startDrag } = useResizeDrag({ direction, onDragChange: onResizeChange });
  const tooltip = useResizeTooltip(isDragging);
  // Has to follow the hooks above, which must run in the collapsed state too.
  if (state === "collapsed") return null;

  const handlePointerDown = (event: PointerEvent) => {
    tooltip.close();
    startDrag(event);
  };
  const handleKeyDown = (event: KeyboardEvent) => {
    const wanted = widthByKey(event, {
      width,
      smallest: MIN_SIDEBAR_WIDTH_PX,
      largest: MAX_SIDEBAR_WIDTH_PX,
      direction,
    });
    // Without a wanted width the key keeps its default action.
    if (wanted === undefined) return;
    // Stops the page from scrolling with the same key.
    event.preventDefault();
    setWidth(wanted);
  };

  // The strip is 12 px wide and lies half outside the edge, which makes the thin line easy to
  // grab. `touch-none` keeps the browser from panning during a drag by touch. Both handlers stand
  // after the spread `handleProps`, so they would replace handlers of the same name from there.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule can't be dragged, and this separator holds a tooltip's anchor.
    <div
      {...tooltip.handleProps}
      data-slot="sidebar-resize-handle"
      role="separator"
      aria-label="Resize sidebar"
      aria-orientation="vertical"
      aria-valuemin={MIN_SIDEBAR_WIDTH_PX}
      aria-valuemax={MAX_SIDEBAR_WIDTH_PX}
      aria-valuenow={Math.round(width)}
      tabIndex={0}
      className={cn(
        "group/handle absolute inset-y-0 hidden w-3 cursor-col-resize touch-none outline-none md:block",
        side === "left" ? "-right-1.5" : "-left-1.5",
      )}
      onPointerDown={handlePointerDown}
      onKeyDown={handleKeyDown}
    >
      <span
        className={cn(
          "absolute inset-y-4 left-1/2 w-px -translate-x-px bg-border-strong opacity-0 transition-opacity",
          "group-hover/handle:opacity-100 group-focus-visible/handle:w-0.5 group-focus-visible/handle:bg-main-500 group-focus-visible/handle:opacity-100",
          isDragging && "opacity-100",
        )}
      />
      <Tooltip
        side={side === "left" ? "right" : "left"}
        open={tooltip.isOpen}
        disableHoverablePopup
        content={
          <>
            Drag to resize
            {canToggleSidebar && (
              <span className="mt-0.5 flex items-center gap-2">
                Click to collapse
                <KeyboardShortcut binding={getShortcutBinding("sidebar")} />
              </span>
            )}
          </>
        }
      >
        <span
          data-slot="sidebar-resize-tooltip-anchor"
          className="pointer-events-none absolute inset-x-0 h-6 -translate-y-1/2"
          style={{ top: tooltip.anchorTop }}
        />
      </Tooltip>
      {isDragging &&
        // Frames on the page would take the pointer's events.
        createPortal(<div className="fixed inset-0 z-9999 cursor-col-resize select-none" />, document.body)}
    </div>
  );
}
