import { memo } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { getAppArea } from "@/client/shell/sidebar/state/app-area";
import { useSidebarFlyouts } from "@/client/shell/sidebar/state/sidebar-flyouts";
import type { NavigationRailDestination } from "./navigation-rail-destinations";
import { NavigationRailItem, RAIL_ENTRY_CLASSES } from "./navigation-rail-item";

/** Always first, and never pinned. */
export const homeDestination = { to: "/home", label: "Home", icon: "IconHomeOpen" } as const;

interface NavigationRailEntryProps {
  readonly destination: NavigationRailDestination | typeof homeDestination;
  readonly active: boolean;
  readonly hasWarning?: boolean;
}

/**
 * A link of the rail. Home and Customize also show their sidebar while they are pointed at. Each new page changes the
 * mark of two entries: only those are drawn again.
 */
export const NavigationRailEntry = memo(function NavigationRailEntry({
  destination,
  active,
  hasWarning = false,
}: NavigationRailEntryProps) {
  const { isSidebarOpen } = useSidebar();
  const flyouts = useSidebarFlyouts();
  const { to, label, icon } = destination;
  const area = getAppArea(to);
  const flyout = area === "home" || area === "customize" ? flyouts[area] : undefined;
  return (
    // What the sidebar shows needs no name beside it. The tooltip stays around the link, which keeps its focus so.
    <Tooltip side="right" content={label} hidden={flyout?.enabled ?? false}>
      <AppLink
        unstyled
        to={to}
        params={"params" in destination ? destination.params : undefined}
        activeOptions={{ exact: true }}
        draggable={false}
        className={RAIL_ENTRY_CLASSES}
        aria-label={label}
        analyticsId={`navigation-rail-${area.replaceAll("/", "-")}`}
        analyticsCategory="sidebar"
        {...(flyout?.enabled && flyout.triggerProps)}
        aria-current={active ? "page" : undefined}
        aria-expanded={flyout && (flyout.isOpen || (active && isSidebarOpen))}
      >
        <NavigationRailItem
          icon={icon}
          label={label}
          active={active}
          hasWarning={hasWarning}
          tightLabel={"tightLabel" in destination && destination.tightLabel === true}
        />
      </AppLink>
    </Tooltip>
  );
});
