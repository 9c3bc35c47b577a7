/*
 * Draws a three-dot button that opens a dropdown with the canvas's export entries. The entries
 * come from CanvasExportMenuItems, which is told to render for a dropdown, and DropdownMenu gets
 * no open state from here.
 */
import type { Canvas } from "@/api/types";
import { CanvasExportMenuItems } from "@/client/canvas/document/canvas-export-menu-items";
import { hasPanelDocumentActions } from "@/client/canvas/document/panel-document-actions";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** The menu of a canvas's text, for canvases that don't offer its entries in their own menu. */
export function CanvasDocumentActionsMenu({ canvas }: { readonly canvas: Canvas }) {
  // Asked before anything is drawn, so that the button and its tooltip are left out together where
  // the canvas has no such actions.
  if (!hasPanelDocumentActions(canvas)) return null;
  return (
    <DropdownMenu>
      <Tooltip content="More actions">
        <DropdownMenuTrigger
          aria-label="Canvas actions"
          size="iconCompact"
          analyticsId="open-canvas-document-actions"
          analyticsCategory="canvas-panel"
          className="text-icon-stroke"
        >
          <Icon name="IconDotGrid1x3Horizontal" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end" side="bottom">
        <CanvasExportMenuItems canvas={canvas} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
