/*
 * Draws the strip along a panel's edge that takes the pointer and the keys, with a thin line that
 * shows on hover, press, keyboard focus or while dragging. It holds no state: the panel passes in
 * the width and limits, which are announced to assistive technology, and handles the events
 * itself.
 */
import type { KeyboardEvent, PointerEvent } from "react";
import { cn } from "@/client/kit/cn";
import { MIN_SIDE_PANEL_WIDTH_PX } from "./resize-sidebar";

/**
 * The strip is the area that can be grabbed, wider than the line drawn in it. The border variant
 * lies inside the panel with its line on the edge; the gradient one is shifted outwards by half
 * its width, so its centred line falls on the edge.
 */
const VARIANTS = {
  border: {
    strip: "w-2.5",
    left: "left-0",
    right: "right-0",
    line: "w-0.5 bg-border-strong",
    lineOnEdge: true,
  },
  gradient: {
    strip: "w-5",
    left: "-left-2.5",
    right: "-right-2.5",
    line: "left-1/2 w-px -translate-x-1/2 bg-linear-to-b from-transparent via-input to-transparent",
    lineOnEdge: false,
  },
};

export type ResizeHandleVariant = keyof typeof VARIANTS;

interface ResizeHandleProps {
  readonly side: "left" | "right";
  readonly variant: ResizeHandleVariant;
  readonly isDragging: boolean;
  /**
   * Makes the strip invisible but keeps it mounted; an invisible element takes neither pointer nor
   * focus.
   */
  readonly isHidden: boolean;
  readonly width: number;
  readonly smallestWidth?: number;
  readonly largestWidth: number;
  readonly "aria-label"?: string;
  readonly onPointerDown: (event: PointerEvent) => void;
  readonly onKeyDown: (event: KeyboardEvent) => void;
}

/** The edge of a side panel that is dragged, or moved by the arrow keys. */
export function ResizeHandle({
  side,
  variant,
  isDragging,
  isHidden,
  width,
  smallestWidth = MIN_SIDE_PANEL_WIDTH_PX,
  largestWidth,
  "aria-label": label = "Resize panel",
  onPointerDown,
  onKeyDown,
}: ResizeHandleProps) {
  // The side doubles as a key into the look, so both variants need a left and a right entry.
  const look = VARIANTS[variant];
  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule can't be dragged.
    <div
      data-slot="resizable-sidebar-handle"
      role="separator"
      aria-label={label}
      aria-orientation="vertical"
      aria-valuemin={smallestWidth}
      aria-valuemax={largestWidth}
      aria-valuenow={width}
      tabIndex={0}
      className={cn(
        "group/handle absolute inset-y-0 z-10 cursor-col-resize touch-none select-none outline-none",
        look.strip,
        look[side],
        isHidden && "invisible",
      )}
      onPointerDown={onPointerDown}
      onKeyDown={onKeyDown}
    >
      <span
        className={cn(
          "absolute inset-y-0 opacity-0 transition-opacity group-hover/handle:opacity-100 group-active/handle:opacity-100",
          look.line,
          look.lineOnEdge && (side === "right" ? "right-0" : "left-0"),
          "group-focus-visible/handle:bg-main-500 group-focus-visible/handle:opacity-100",
          isDragging && "opacity-100",
        )}
      />
    </div>
  );
}
