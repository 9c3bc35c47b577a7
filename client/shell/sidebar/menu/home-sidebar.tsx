/*
 * Puts the home sidebar together: a header, then pinned items, recents and folders in the
 * scrolling content, then the footer. The navigationRail flag picks between two headers. Beside
 * the rail there is just the search button; without it the header carries the workspace menu,
 * status, inbox and main navigation. The same flag goes to the footer, so neither repeats what the
 * rail offers.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { InboxPopover } from "@/client/home/inbox/inbox-popover";
import { SidebarContent, SidebarHeader } from "@/client/kit/sidebar/sidebar-layout";
import { SidebarFoldersSection } from "@/client/library/folders/views/sidebar-folders-section";
import { SidebarPinnedSection } from "@/client/shell/sidebar/lists/sidebar-pinned-section";
import { SidebarRecentsSection } from "@/client/shell/sidebar/lists/sidebar-recents-section";
import { Sidebar } from "@/client/shell/sidebar/panel/sidebar";
import { useSidebarFlyouts } from "@/client/shell/sidebar/state/sidebar-flyouts";
import { WorkspaceStatusIndicators } from "@/client/shell/updates/workspace-status-indicators";
import { HomeSidebarFooter } from "./home-sidebar-footer";
import { SidebarMainNav } from "./sidebar-main-nav";
import { SidebarSearchButton } from "./sidebar-search-button";
import { SidebarWorkspaceMenu } from "./sidebar-workspace-menu";

interface HomeSidebarProps {
  /** The rail beside it carries the destinations. */
  readonly navigationRail?: boolean;
  /**
   * Handed on to the panel and, beside the rail, to the search button. It changes nothing else
   * here.
   */
  readonly peekOnly?: boolean;
}

/** The way to everything the user works on. */
export function HomeSidebar({ navigationRail = false, peekOnly = false }: HomeSidebarProps) {
  // Read on every render, as hooks must be, but passed to the panel only beside the rail.
  const { home } = useSidebarFlyouts();
  const { features } = useFeaturesConfig();
  // Pinned apps depend on data_stores, the same flag that offers the Apps destination in the main
  // navigation, so a pin doesn't lead to a part of the app that the navigation leaves out. A
  // missing flag counts as off.
  return (
    <Sidebar aria-label="Home sidebar" peek={navigationRail ? home : undefined} peekOnly={peekOnly}>
      <SidebarHeader className="gap-1">
        {navigationRail ? (
          <SidebarSearchButton peekOnly={peekOnly} />
        ) : (
          <>
            <div className="flex items-center gap-1 pr-1">
              <div className="min-w-0">
                <SidebarWorkspaceMenu />
              </div>
              <WorkspaceStatusIndicators />
              <div className="flex-1" />
              <InboxPopover />
            </div>
            <SidebarMainNav />
          </>
        )}
      </SidebarHeader>
      <SidebarContent className="gap-3 pt-1 pb-3">
        <SidebarPinnedSection appsEnabled={features.data_stores === true} />
        <SidebarRecentsSection />
        <SidebarFoldersSection />
      </SidebarContent>
      <HomeSidebarFooter navigationRail={navigationRail} />
    </Sidebar>
  );
}
