/*
 * Opens a menu of further actions from a three-dot button. It adds a History entry of its own
 * above the shared canvas menu items, and which entries show depends on the callbacks that the
 * caller hands in.
 */
import type { Canvas } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";

/**
 * Gives the short id of the trigger its context, and sets these events apart from those of the bar
 * itself.
 */
const ANALYTICS_CATEGORY = "automation-topbar-menu";

interface AutomationMenuButtonProps {
  readonly canvas: Canvas;
  /** Nothing for those who can't bring back an older text. */
  readonly onToggleVersionHistory: (() => void) | undefined;
  /** Nothing where there is no chat. */
  readonly onOpenChatUsage?: (() => void) | undefined;
}

export function AutomationMenuButton({
  canvas,
  onToggleVersionHistory,
  onOpenChatUsage,
}: AutomationMenuButtonProps) {
  // The separator belongs to the same condition as History, so without that entry the menu doesn't
  // open with a stray line. The chat usage callback is passed on even when undefined, and the
  // shared items deal with it.
  return (
    <DropdownMenu>
      <Tooltip content="More actions">
        <DropdownMenuTrigger
          size="iconXs"
          aria-label="Automation menu"
          analyticsId="open"
          analyticsCategory={ANALYTICS_CATEGORY}
          className="text-icon-stroke"
        >
          <Icon name="IconDotGrid1x3Horizontal" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end">
        {onToggleVersionHistory && (
          <>
            <DropdownMenuItem
              analyticsId="open-version-history"
              analyticsCategory={ANALYTICS_CATEGORY}
              onSelect={onToggleVersionHistory}
            >
              <Icon name="IconHistory" />
              History
            </DropdownMenuItem>
            <DropdownMenuSeparator />
          </>
        )}
        <CanvasItemMenuItems canvas={canvas} type="dropdown" onOpenChatUsage={onOpenChatUsage} />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
