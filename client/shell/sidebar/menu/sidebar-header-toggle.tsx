import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import type { SidebarHeaderToggleProps } from "@/client/shell/sidebar/state/use-sidebar-header-toggle";

/** Closes the sidebar from its own header, or docks one that is only peeked at. */
export function SidebarHeaderToggle({ keyboardBinding, onClick }: SidebarHeaderToggleProps) {
  return (
    <IconButton
      label="Toggle sidebar"
      keyboardBinding={keyboardBinding}
      size="iconXs"
      className="size-7.5 text-icon-stroke"
      analyticsId="sidebar-toggle"
      analyticsCategory="sidebar"
      onClick={onClick}
    >
      <Icon name="IconSidebarSimpleLeftSquare" />
    </IconButton>
  );
}
