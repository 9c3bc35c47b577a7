/*
 * Draws a canvas's title as a link that fills the room left in the cell, with the folder's chip
 * and a slash before it. Chip and title are sibling links, so each keeps its own target, and
 * canvases can be dropped on the chip.
 */
import type { Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { FolderDropChip } from "./folder-drop-chip";

interface CanvasTitleCellProps {
  readonly canvas: Canvas;
  /** False on the folder's own page. */
  readonly showsFolder: boolean;
  /**
   * Lands on the outer box, so the title column can stretch the cell over its neighbour with a
   * negative margin.
   */
  readonly className?: string | undefined;
}

/** A canvas by its title, after the folder that it lies in. */
export function CanvasTitleCell({ canvas, showsFolder, className }: CanvasTitleCellProps) {
  const { folder } = canvas;
  // An empty title falls back, too, as `||` is used; the result serves both as link text and as
  // tab title.
  const title = canvas.title || "Untitled canvas";
  return (
    <div className={cn("flex h-9 min-w-0 items-center", className)}>
      {folder && showsFolder && (
        <>
          <FolderDropChip folder={folder} className="-ml-1 max-w-40 shrink-0" />
          <span aria-hidden className="px-1 text-placeholder">
            /
          </span>
        </>
      )}
      <AppLink
        unstyled
        to="/m/$canvasId"
        params={{ canvasId: canvas.id }}
        data-tab-title={title}
        draggable={false}
        analyticsId="open-canvas"
        analyticsCategory="memo-item"
        // Takes clicks on the whole rest of the cell.
        className="flex h-full min-w-0 flex-1 items-center gap-1.5 font-medium focus-visible:-outline-offset-2"
      >
        <span className="flex shrink-0 text-icon-stroke">{getCanvasIcon(canvas, "sm").icon}</span>
        <span className="truncate">{title}</span>
      </AppLink>
    </div>
  );
}
