import { type CSSProperties, type KeyboardEvent, type ReactNode, useRef } from "react";
import { createPortal } from "react-dom";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { ResizeHandle, type ResizeHandleVariant } from "./resize-handle";
import {
  MIN_SIDE_PANEL_WIDTH_PX,
  resizeSidebar,
  resolveSidebarWidth,
  type SidebarLimits,
} from "./resize-sidebar";
import { useSidebarDrag } from "./use-sidebar-drag";
import { widthByKey } from "./width-by-key";

export interface ResizableSidebarProps {
  /** The edge that is dragged; the other one keeps its place. */
  side?: "left" | "right";
  resizeHandleVariant?: ResizeHandleVariant;
  /** Where the browser keeps the width. */
  storageKey?: string;
  defaultWidth?: number;
  /** The width where the caller keeps it; nothing is stored then. */
  width?: number | undefined;
  onWidthChange?: ((width: number) => void) | undefined;
  /** The largest share of the window. */
  maxWidthRatio?: number;
  maxWidth?: number | undefined;
  collapsed?: boolean;
  /** Takes the width of its content, up to the whole row. */
  unconstrained?: boolean;
  disableTransition?: boolean;
  /** What the rest of the row needs at least. */
  remainingWidthCollapseThreshold?: number | undefined;
  /** How far a drag may reach into that before it ends; half of it unless given. */
  collapseOvershoot?: number | undefined;
  /** Called when a drag has ended for lack of room, for callers that collapse the panel or change the layout. */
  onCollapseThresholdExceeded?: (() => void) | undefined;
  onResizeStart?: (() => void) | undefined;
  onResizeEnd?: (() => void) | undefined;
  className?: string | undefined;
  children?: ReactNode;
}

/** A panel of a row whose width the user sets and finds again. Draws a `div`. */
export function ResizableSidebar({
  side = "right",
  resizeHandleVariant = "border",
  storageKey = "sidebarWidth",
  defaultWidth = 600,
  width,
  onWidthChange,
  maxWidthRatio = 0.5,
  maxWidth,
  collapsed = false,
  unconstrained = false,
  disableTransition = false,
  remainingWidthCollapseThreshold,
  collapseOvershoot,
  onCollapseThresholdExceeded,
  onResizeStart,
  onResizeEnd,
  className,
  children,
}: ResizableSidebarProps) {
  const panel = useRef<HTMLDivElement>(null);
  const [storedWidth, setStoredWidth] = useStorageState<number | string>({ key: storageKey });
  const resolvedWidth = resolveSidebarWidth({ width, storedWidth, defaultWidth });

  const largestWidth = () =>
    Math.min(window.innerWidth * maxWidthRatio, maxWidth ?? Number.POSITIVE_INFINITY);
  const limits = (): SidebarLimits => ({
    largest: largestWidth(),
    parentWidth: panel.current?.parentElement?.getBoundingClientRect().width,
    remainingWidthThreshold: remainingWidthCollapseThreshold,
    overshoot: collapseOvershoot,
  });
  const resizeTo = (wanted: number) => {
    const resized = resizeSidebar(wanted, limits());
    if (width === undefined) setStoredWidth(resized.width);
    onWidthChange?.(resized.width);
    return resized;
  };

  const { isDragging, startDrag } = useSidebarDrag({
    onMove(pointerX) {
      const edges = panel.current?.getBoundingClientRect();
      if (!edges) return true;
      return !resizeTo(side === "left" ? edges.right - pointerX : pointerX - edges.left).isBeyondThreshold;
    },
    onOutOfRoom: onCollapseThresholdExceeded,
    onStart: onResizeStart,
    onEnd: onResizeEnd,
  });

  const handleKeyDown = (event: KeyboardEvent) => {
    const wanted = widthByKey(event, {
      width: panel.current?.offsetWidth ?? defaultWidth,
      smallest: MIN_SIDE_PANEL_WIDTH_PX,
      largest: largestWidth(),
      direction: side === "right" ? 1 : -1,
    });
    if (wanted === undefined) return;
    event.preventDefault();
    resizeTo(wanted);
  };

  return (
    <div
      ref={panel}
      data-slot="resizable-sidebar"
      inert={collapsed}
      className={cn(
        "relative min-w-0 shrink grow",
        !isDragging &&
          !disableTransition &&
          "transition-[flex-basis,max-width,opacity] duration-500 ease-in-out",
        collapsed && "overflow-hidden opacity-0",
        className,
      )}
      style={panelSize({ resolvedWidth, maxWidth, maxWidthRatio, collapsed, unconstrained })}
    >
      <ResizeHandle
        side={side}
        variant={resizeHandleVariant}
        isDragging={isDragging}
        isHidden={unconstrained}
        width={Math.round(Number.parseFloat(resolvedWidth))}
        largestWidth={Math.round(largestWidth())}
        onPointerDown={startDrag}
        onKeyDown={handleKeyDown}
      />
      {children}
      {isDragging &&
        // Frames on the page would take the pointer's events.
        createPortal(<div className="fixed inset-0 z-9999 cursor-col-resize select-none" />, document.body)}
    </div>
  );
}

interface PanelSize {
  readonly resolvedWidth: string;
  readonly maxWidth: number | undefined;
  readonly maxWidthRatio: number;
  readonly collapsed: boolean;
  readonly unconstrained: boolean;
}

function panelSize(size: PanelSize): CSSProperties {
  const { resolvedWidth, maxWidth, maxWidthRatio, collapsed, unconstrained } = size;
  if (collapsed) return { flexBasis: 0, maxWidth: 0 };
  if (unconstrained) return { flexBasis: "auto", maxWidth: "100%" };
  if (maxWidth === undefined) return { flexBasis: resolvedWidth, maxWidth: resolvedWidth };
  return {
    flexBasis: resolvedWidth,
    maxWidth: `min(${resolvedWidth}, ${maxWidth}px, ${maxWidthRatio * 100}vw)`,
  };
}
