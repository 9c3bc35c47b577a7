/*
 * Lays out the main window: the desktop client's top bar first, then the sidebars beside the page.
 * useLayoutChrome decides about sidebar and bar, the device about tabs or the router's outlet.
 * AppLayoutSingletons surrounds it all, so its loaders and dialogs stay mounted while bar and
 * sidebars come and go.
 */
import { Outlet } from "@tanstack/react-router";
import { isDesktopApp } from "@/client/core/device/device";
import { SidebarInset } from "@/client/kit/sidebar/sidebar-inset";
import { LateTabPages } from "@/client/shell/tabs/late-tabs";
import { LateWindowUpdates } from "@/client/shell/updates/late-window-updates";
import { AppLayoutSingletons } from "./app-layout-singletons";
import { LateShellShortcuts, ShellSidebars } from "./shell-sidebars";
import { TopBarPlace } from "./top-bar-place";
import { useLayoutChrome } from "./use-layout-chrome";

/** Stands around every page of the main window, signed in or not. */
export function AppLayout() {
  // Without topbarEnabled the desktop client still mounts TopBarPlace and only isBarShown changes;
  // without sideBarEnabled the sidebars go, and the shell's shortcuts with them.
  const { sideBarEnabled, topbarEnabled } = useLayoutChrome();
  return (
    <AppLayoutSingletons>
      <LateWindowUpdates hasSidebar={sideBarEnabled} />
      <div className="flex h-dvh w-full flex-col bg-sidebar">
        {/* Begins with the way past all that stands before the page. */}
        {sideBarEnabled && <LateShellShortcuts />}
        {isDesktopApp() && <TopBarPlace isBarShown={topbarEnabled} />}
        <div className="flex min-h-0 flex-1">
          {sideBarEnabled && <ShellSidebars />}
          <SidebarInset className={isDesktopApp() ? "md:mt-0" : undefined}>
            <div className="flex min-h-0 flex-1 flex-col overflow-hidden">
              {isDesktopApp() ? <LateTabPages /> : <Outlet />}
            </div>
          </SidebarInset>
        </div>
      </div>
    </AppLayoutSingletons>
  );
}
