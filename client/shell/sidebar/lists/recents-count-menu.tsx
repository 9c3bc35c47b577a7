/*
 * Shows the button that opens a menu of radio items, one for each count the recents allow. It
 * keeps no count of its own: the current one comes in, the chosen one goes out through
 * onCountChange, and the mark moves when the parent passes the new value back. The radio items
 * carry strings, so 15 goes in as "15" and returns as a number.
 */
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from "@/client/kit/menus/dropdown-menu-items";
import { SidebarMenuAction } from "@/client/kit/sidebar/sidebar-actions";
import { recentsVisibleCountChoices } from "./recents";

interface RecentsCountMenuProps {
  /**
   * Has to be one of the offered choices, or no item is marked. SidebarRecentsSection passes it
   * through recentsCount first.
   */
  readonly count: number;
  readonly onCountChange: (count: number) => void;
}

export function RecentsCountMenu({ count, onCountChange }: RecentsCountMenuProps) {
  // From the md breakpoint up, the trigger is transparent until hover, focus or an open menu shows
  // it. On narrower screens it stays visible.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        aria-label="Number of recent items"
        analyticsId="sidebar-recents-count-dropdown-trigger"
        analyticsCategory="sidebar-canvas-list"
        render={
          <SidebarMenuAction className="focus-visible:opacity-100 group-hover/section:opacity-100 data-popup-open:opacity-100 md:opacity-0" />
        }
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuLabel>Number of recent items</DropdownMenuLabel>
        <DropdownMenuSeparator />
        <DropdownMenuRadioGroup value={String(count)} onValueChange={(value) => onCountChange(Number(value))}>
          {recentsVisibleCountChoices.map((choice) => (
            <DropdownMenuRadioItem key={choice} value={String(choice)}>
              {choice}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
