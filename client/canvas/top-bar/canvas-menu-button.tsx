/*
 * Puts the rows of CanvasTopBarMenu behind an icon button with a tooltip, as a dropdown aligned to
 * the button's end.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CanvasTopBarMenu } from "./canvas-top-bar-menu";

/**
 * The props are spread into CanvasTopBarMenu as they are, so their names must match its own.
 * Leaving out onToggleVersionHistory removes the History row there, while leaving out
 * onRestoreChat keeps the new chat rows.
 */
interface CanvasMenuButtonProps {
  readonly canvas: Canvas;
  readonly onRestoreChat?: (() => void) | undefined;
  readonly onToggleVersionHistory?: (() => void) | undefined;
  readonly onOpenChatUsage?: (() => void) | undefined;
}

export function CanvasMenuButton(props: CanvasMenuButtonProps) {
  return (
    <DropdownMenu>
      <Tooltip content="More actions">
        <DropdownMenuTrigger
          aria-label="Canvas menu"
          size="iconCompact"
          analyticsId="open"
          analyticsCategory="canvas-topbar-menu"
          className="text-icon-stroke"
        >
          <Icon name="IconDotGrid1x3Horizontal" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end">
        <CanvasTopBarMenu {...props} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
