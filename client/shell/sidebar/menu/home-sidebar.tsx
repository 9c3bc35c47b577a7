import { SidebarHeader } from "@/client/kit/sidebar/sidebar-layout";
import { Sidebar } from "@/client/shell/sidebar/panel/sidebar";
import { useSidebarFlyouts } from "@/client/shell/sidebar/state/sidebar-flyouts";
import { SidebarMainNav } from "./sidebar-main-nav";
import { SidebarSearchButton } from "./sidebar-search-button";

interface HomeSidebarProps {
  /** The rail beside it carries the destinations. */
  readonly navigationRail?: boolean;
  readonly peekOnly?: boolean;
}

/** The way to everything the user works on. */
export function HomeSidebar({ navigationRail = false, peekOnly = false }: HomeSidebarProps) {
  const { home } = useSidebarFlyouts();
  return (
    <Sidebar aria-label="Home sidebar" peek={navigationRail ? home : undefined} peekOnly={peekOnly}>
      <SidebarHeader>
        {navigationRail ? <SidebarSearchButton peekOnly={peekOnly} /> : <SidebarMainNav />}
      </SidebarHeader>
    </Sidebar>
  );
}
