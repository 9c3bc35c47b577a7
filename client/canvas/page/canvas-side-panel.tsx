/*
 * Lays the panel out as an aside whose target width goes to the stylesheet as a CSS variable,
 * while the content inside is set to the same width in pixels and held to the right edge. The
 * mode, the measured layout width and the preferred width go through panelTargetWidth. In split
 * mode, once the layout is measured, a handle reports a dragged width to the caller, who owns the
 * preference and hands it back as a prop.
 */
import "./canvas-side-panel.css";
import { type CSSProperties, type ReactNode, useRef, useState } from "react";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { cn } from "@/client/kit/cn";
import type { LayoutMode } from "./layout-mode";
import { PanelResizeHandle } from "./panel-resize-handle";
import { panelTargetWidth } from "./panel-width";
import { useEscapeClosesPanel } from "./use-escape-closes-panel";

interface CanvasSidePanelProps {
  readonly activePanelTab: PanelTabId;
  readonly children: ReactNode;
  readonly mode: LayoutMode;
  /** The width of chat and panel together; null while it isn't measured. */
  readonly layoutWidth: number | null;
  readonly widthPreference: number | null;
  readonly onClose: () => void;
  readonly onResizeStart?: () => void;
  readonly onResizeEnd?: () => void;
  readonly onWidthPreferenceChange: (width: number) => void;
}

/** The panel beside a canvas's chat. Its left edge is dragged; closed, it keeps what it holds. */
export function CanvasSidePanel({
  activePanelTab,
  children,
  mode,
  layoutWidth,
  widthPreference,
  onClose,
  ...resize
}: CanvasSidePanelProps) {
  const panel = useRef<HTMLElement>(null);
  const isClosed = mode === "chat-only";
  const target = panelTargetWidth(mode, layoutWidth, widthPreference);
  const [openWidth, setOpenWidth] = useState(target);
  // Setting state while rendering makes React render again at once, before the children see the
  // old width. The comparison ends that loop, and a closed panel skips the step, which is how the
  // last open width survives.
  if (!isClosed && openWidth !== target) setOpenWidth(target);
  // If the panel was open at 600 and the mode turns to chat-only, openWidth stays 600 and the
  // content keeps its line breaks instead of being squeezed.
  const width = isClosed ? openWidth : target;
  useEscapeClosesPanel({ activePanelTab, enabled: !isClosed, onClose, panel });

  return (
    <aside
      ref={panel}
      aria-label="Side panel"
      aria-hidden={isClosed || undefined}
      data-mode={mode}
      style={{ "--canvas-panel-target-width": `${width}px` } as CSSProperties}
      className="canvas-side-panel relative ml-auto flex shrink-0"
    >
      {mode === "split" && layoutWidth !== null && (
        <PanelResizeHandle
          panel={panel}
          width={width}
          layoutWidth={layoutWidth}
          onClose={onClose}
          {...resize}
        />
      )}
      <div className="absolute inset-0 overflow-hidden">
        <div
          data-slot="panel-content"
          style={{ width }}
          className={cn(
            "absolute inset-y-0 right-0 flex flex-col",
            mode !== "canvas-expanded" && "border-border border-l",
          )}
        >
          {children}
        </div>
      </div>
    </aside>
  );
}
