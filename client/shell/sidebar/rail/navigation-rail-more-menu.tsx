/*
 * Draws the "More" button and its menu of optional destinations, each row with a link and a pin
 * button. The rows come ready from the resolution of the rail, with their pinned state; a click on
 * the pin hands that state to the pins hook, which saves the opposite. The new state then comes
 * back through the props, so no copy of it is kept here.
 */
import { memo } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import type { MoreDestination } from "./navigation-rail-destinations";
import { NavigationRailIcon } from "./navigation-rail-icon";
import { NavigationRailItem, RAIL_ENTRY_CLASSES } from "./navigation-rail-item";
import { useNavigationRailPins } from "./navigation-rail-pins";

interface NavigationRailMoreMenuProps {
  /**
   * Holds the pinned ones too, since this menu is also where they are unpinned.
   */
  readonly items: readonly MoreDestination[];
  readonly active: boolean;
}

/** Leads to what isn't on the rail, and puts it there. */
export const NavigationRailMoreMenu = memo(function NavigationRailMoreMenu({
  items,
  active,
}: NavigationRailMoreMenuProps) {
  // The hook catches a failed save and tells the user itself, which is why the rows can drop the
  // promise with void.
  const { togglePin } = useNavigationRailPins();
  // The item's filled would otherwise follow active, so it is set to false: on a page from this
  // menu the button gets the strong background but keeps its plain icon.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        openOnHover
        aria-label="More"
        analyticsId="navigation-rail-more"
        analyticsCategory="sidebar"
        render={<button type="button" className={RAIL_ENTRY_CLASSES} />}
      >
        <NavigationRailItem
          icon="IconDotGrid1x3Horizontal"
          label="More"
          active={active}
          filled={false}
          highlightWhenOpen
        />
      </DropdownMenuTrigger>
      <DropdownMenuContent side="right" align="start" sideOffset={8} className="w-56">
        {items.map(({ destination, pinned }) => (
          <MoreRow
            key={destination.key}
            destination={destination}
            pinned={pinned}
            onTogglePin={() => void togglePin(destination, pinned)}
          />
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
});

/**
 * The link and the pin are two menu items side by side, so the arrow keys reach each of them; the
 * row lights up when either is highlighted.
 */
function MoreRow({ destination, pinned, onTogglePin }: MoreDestination & { onTogglePin: () => void }) {
  const { key, to, params, label, icon } = destination;
  // The pin keeps the menu open, so several can be changed in one go. While unpinned it is only
  // transparent, not removed: it keeps its width and can still take the focus, which makes it
  // visible.
  return (
    <div className="group/more-row flex items-center rounded-md has-data-highlighted:bg-accent">
      <DropdownMenuItem
        className="min-w-0 flex-1"
        analyticsId={`navigation-rail-more-${key}`}
        analyticsCategory="sidebar"
        render={
          <AppLink unstyled to={to} params={params} draggable={false}>
            <NavigationRailIcon icon={icon} className="size-4 shrink-0" />
            <span className="truncate">{label}</span>
          </AppLink>
        }
      />
      <DropdownMenuItem
        closeOnClick={false}
        className={cn(
          "min-w-0 shrink-0 px-1.5",
          !pinned &&
            "opacity-0 focus:opacity-100 group-hover/more-row:opacity-100 data-highlighted:opacity-100",
        )}
        aria-label={pinned ? `Unpin ${label} from the rail` : `Pin ${label} to the rail`}
        analyticsId={`navigation-rail-${pinned ? "unpin" : "pin"}-${key}`}
        analyticsCategory="sidebar"
        onClick={onTogglePin}
      >
        <Icon name="IconPin" filled={pinned} />
      </DropdownMenuItem>
    </div>
  );
}
