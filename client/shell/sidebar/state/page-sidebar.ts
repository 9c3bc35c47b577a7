import { useLocation } from "@tanstack/react-router";
import { useCustomizeAreaFlag } from "@/client/core/features/customize-area";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { isCustomizePath } from "./app-area";

/** The sidebar that belongs beside a page. */
export type PageSidebar = "settings" | "customize" | "home";

export function pageSidebarOf(path: string, hasCustomizeArea: boolean): PageSidebar {
  if (isSettingsPath(path)) return "settings";
  return hasCustomizeArea && isCustomizePath(path) ? "customize" : "home";
}

/** "page" stands beside the page, "peek" only shows when the navigation rail opens it. */
export type SidebarMode = "page" | "peek" | undefined;

/** Which sidebars the window mounts for the current page, and how. */
export function useSidebarModes(): { settings: boolean; home: SidebarMode; customize: SidebarMode } {
  const path = useLocation({ select: ({ pathname }) => pathname });
  const hasCustomizeArea = useCustomizeAreaFlag() === true;
  const { navigationRailWidth } = useSidebar();
  const pageSidebar = pageSidebarOf(path, hasCustomizeArea);
  const modeOf = (sidebar: PageSidebar): SidebarMode => {
    if (sidebar === pageSidebar) return "page";
    return navigationRailWidth > 0 ? "peek" : undefined;
  };
  return {
    settings: pageSidebar === "settings",
    home: modeOf("home"),
    customize: hasCustomizeArea ? modeOf("customize") : undefined,
  };
}
