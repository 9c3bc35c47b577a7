import { type AnyRouter, useRouterState } from "@tanstack/react-router";
import { type ReactNode, useEffect } from "react";
import { useCustomizeAreaFlag } from "@/client/core/features/customize-area";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { watchSettingsEntry } from "@/client/shell/settings-nav/watch-settings-entry";
import type { AppArea } from "./app-area";
import { pageSidebarOf } from "./page-sidebar";
import { SidebarFlyoutsProvider } from "./sidebar-flyouts";
import { useAppArea } from "./use-app-area";

/** Areas that keep a sidebar beside their pages when the navigation rail leads everywhere else. */
const AREAS_WITH_SIDEBAR: readonly AppArea[] = ["home", "settings", "customize"];

interface AppSidebarLayoutProviderProps {
  /** It stands above the router's own provider. */
  readonly router: AnyRouter;
  readonly navigationRailEnabled: boolean;
  readonly className?: string;
  readonly children: ReactNode;
}

/** Keeps the main window's sidebar as the area of its current page wants it. */
export function AppSidebarLayoutProvider({
  router,
  navigationRailEnabled,
  className,
  children,
}: AppSidebarLayoutProviderProps) {
  const path = useRouterState({ router, select: (state) => state.location.pathname });
  const area = useAppArea(path) ?? "home";
  const hasCustomizeArea = useCustomizeAreaFlag() === true;
  useEffect(() => watchSettingsEntry(router), [router]);

  return (
    <SidebarProvider
      navigationRailEnabled={navigationRailEnabled}
      hideOnDesktop={navigationRailEnabled && !AREAS_WITH_SIDEBAR.includes(area)}
      keepOpenOnDesktop={navigationRailEnabled && area === "settings"}
      className={className}
    >
      <SidebarFlyoutsProvider pageSidebar={pageSidebarOf(path, hasCustomizeArea)}>
        {children}
      </SidebarFlyoutsProvider>
    </SidebarProvider>
  );
}
