/*
 * Draws the app's main navigation column and decides which of its entries counts as current. Base
 * destinations and spaces go through one resolver together with the feature config and the pins,
 * and come back as fixed, pinned and "more" entries; pinned apps come from a query of their own
 * and follow as shortcuts. The mark rests on the router's location, with the page before standing
 * in while a canvas's area is still unknown. The sidebar and flyouts providers must stand above
 * it, because each new page closes both flyouts through their shared context.
 */
import { useQuery } from "@tanstack/react-query";
import { useLocation, useRouterState } from "@tanstack/react-router";
import { useEffect } from "react";
import type { App, PinnedItem } from "@/api/types";
import { isDesktopApp } from "@/client/core/device/device";
import { useCustomizeAreaFlag } from "@/client/core/features/customize-area";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSpaces } from "@/client/core/queries/spaces";
import { InboxPopover } from "@/client/home/inbox/inbox-popover";
import { Separator } from "@/client/kit/basics/separator";
import { cn } from "@/client/kit/cn";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { pinnedItemsQueryOptions } from "@/client/library/pins/pinned-items";
import { getAppArea } from "@/client/shell/sidebar/state/app-area";
import { useSidebarFlyouts } from "@/client/shell/sidebar/state/sidebar-flyouts";
import { useAppArea } from "@/client/shell/sidebar/state/use-app-area";
import { DesktopUpdateRailButton } from "@/client/shell/updates/desktop-update-rail-button";
import { WebUpdateRailButton } from "@/client/shell/updates/web-update-rail-button";
import { useReauthorizationWarningCount } from "@/client/things/connection/use-reauthorization-warnings";
import { NavigationRailAccountMenu } from "./navigation-rail-account-menu";
import { NavigationRailAppShortcut } from "./navigation-rail-app-shortcut";
import {
  type NavigationRailDestination,
  navigationRailBaseDestinations,
  resolveNavigationRail,
  spacesToNavigationRailDestinations,
} from "./navigation-rail-destinations";
import { homeDestination, NavigationRailEntry } from "./navigation-rail-entry";
import { NavigationRailMoreMenu } from "./navigation-rail-more-menu";
import { useNavigationRailPins, useNavigationRailPinsRefresh } from "./navigation-rail-pins";
import { NavigationRailWorkspaceMenu } from "./navigation-rail-workspace-menu";

/** The narrow column at the window's edge that leads to every area of the app. */
export function NavigationRail() {
  const config = useFeaturesConfig();
  // Compared with true, so a flag that is missing counts as off.
  const customizable = config.features.navigation_rail_customization === true;
  const { pins } = useNavigationRailPins();
  useNavigationRailPinsRefresh(customizable);
  useClosedFlyoutsOnNewPage();
  const apps = usePinnedApps(config.features.data_stores === true);
  const { path, area } = useShownPlace();
  const { isSidebarOpen } = useSidebar();
  const warningCount = useReauthorizationWarningCount();
  const hasCustomizeArea = useCustomizeAreaFlag() === true;

  const destinations = [
    ...navigationRailBaseDestinations,
    ...spacesToNavigationRailDestinations(useSpaces()),
  ];
  const { fixed, pinned, more } = resolveNavigationRail({
    destinations,
    features: config,
    pins,
    customizable,
  });
  // Only the app's own address matches: with app_1 pinned, /apps/app_1 finds it, but a page below
  // that finds nothing and leaves the mark to an entry for /apps.
  const currentApp = apps.find(({ id }) => path === `/apps/${id}`);
  // Areas are compared, not paths, so /agents/runs marks an entry that leads to /agents. A
  // destination whose path getAppArea doesn't know counts as home and would be marked there. An
  // open pinned app has its own shortcut, so /apps gives up its mark to it.
  const isCurrent = ({ to }: NavigationRailDestination) =>
    getAppArea(to) === area && !(to === "/apps" && currentApp);
  // The warning shows on the customize entry only while that area is enabled; otherwise the
  // account menu gets the count, so it never appears in both.
  const entries = (destinations: readonly NavigationRailDestination[]) =>
    destinations.map((destination) => (
      <NavigationRailEntry
        key={destination.key}
        destination={destination}
        active={isCurrent(destination)}
        hasWarning={hasCustomizeArea && warningCount > 0 && getAppArea(destination.to) === "customize"}
      />
    ));

  return (
    <nav
      aria-label="Main navigation"
      className={cn(
        "relative z-40 flex w-(--navigation-rail-width) shrink-0 flex-col items-center gap-1 bg-sidebar pb-2",
        // Beside the page's sheet, which has its own edge, the line would be a second one.
        !isDesktopApp() && cn("border-r pt-2", isSidebarOpen ? "border-border" : "border-transparent"),
      )}
    >
      <NavigationRailWorkspaceMenu />
      <FadeScroll className="flex min-h-0 w-full flex-1 flex-col items-center gap-1 [scrollbar-width:none]">
        <NavigationRailEntry destination={homeDestination} active={area === "home"} />
        {entries(fixed)}
        {more.length > 0 && (
          <NavigationRailMoreMenu
            items={more}
            active={more.some(({ destination, pinned }) => !pinned && isCurrent(destination))}
          />
        )}
        {pinned.length + apps.length > 0 && <Separator className="my-1 w-6" />}
        {entries(pinned)}
        {apps.map((app) => (
          <NavigationRailAppShortcut key={app.id} app={app} active={app === currentApp} />
        ))}
      </FadeScroll>
      {isDesktopApp() ? <DesktopUpdateRailButton /> : <WebUpdateRailButton />}
      <InboxPopover rail />
      <NavigationRailAccountMenu warningCount={hasCustomizeArea ? 0 : warningCount} />
    </nav>
  );
}

/** The place that the rail marks. While a canvas loads, which may belong to the wiki, that is the page before it. */
function useShownPlace() {
  const path = useLocation({ select: ({ pathname }) => pathname });
  // There is no resolved location before the first page has loaded, so the current path fills in.
  const pathBefore = useRouterState({ select: ({ resolvedLocation }) => resolvedLocation?.pathname }) ?? path;
  const area = useAppArea(path);
  const areaBefore = useAppArea(pathBefore) ?? "home";
  // Path and area always come from the same page. Going from /library to /m/memo_1 gives /library
  // and "library" until the canvas is there.
  return area ? { path, area } : { path: pathBefore, area: areaBefore };
}

function useClosedFlyoutsOnNewPage(): void {
  const path = useLocation({ select: ({ pathname }) => pathname });
  const { home, customize } = useSidebarFlyouts();
  // The flyout objects are rebuilt on each render while their close functions stay the same. With
  // the objects as dependencies, the effect would close a flyout on the very render that opens it.
  const { close: closeHome } = home;
  const { close: closeCustomize } = customize;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new page closes what was looked at before.
  useEffect(() => {
    closeHome();
    closeCustomize();
  }, [path, closeHome, closeCustomize]);
}

function usePinnedApps(enabled: boolean): readonly App[] {
  // The home sidebar shows them all and keeps them fresh.
  const { data } = useQuery({ ...pinnedItemsQueryOptions, enabled, refetchOnMount: false });
  // Cached pins may outlive the flag, so it is checked here too.
  return enabled ? (data?.data ?? []).flatMap(appOf) : [];
}

/**
 * An empty array vanishes in flatMap, which lets one pass both filter and narrow the pins.
 */
function appOf({ item_type, item }: PinnedItem): App | [] {
  return item_type === "app" && item !== "inaccessible" ? (item as App) : [];
}
