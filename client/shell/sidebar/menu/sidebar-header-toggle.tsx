import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { SidebarHeaderToggleProps } from "@/client/shell/sidebar/state/use-sidebar-header-toggle";

/** Closes the sidebar from its own header, or docks one that is only peeked at. */
export function SidebarHeaderToggle({ keyboardBinding, onClick }: SidebarHeaderToggleProps) {
  return (
    <Tooltip content="Toggle sidebar" keyboardBinding={keyboardBinding}>
      <Button
        variant="ghost"
        size="iconXs"
        className="size-7.5 text-icon-stroke"
        aria-label="Toggle sidebar"
        analyticsId="sidebar-toggle"
        analyticsCategory="sidebar"
        onClick={onClick}
      >
        <Icon name="IconSidebarSimpleLeftSquare" />
      </Button>
    </Tooltip>
  );
}
