/*
 * Builds the sidebar of the customize area from a fixed list of pages, followed by the user's
 * connections. The current path is read once, normalised, and then used both for the page entries
 * and for the connection rows, so the two agree on what is active. Entries that name a kind of
 * reauthorization warning get a badge with their number. The header adapts to its surroundings: it
 * offers a way back when there is no navigation rail, and a toggle when the hook supplies one.
 */
import { useLocation } from "@tanstack/react-router";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SidebarContent, SidebarGroup, SidebarHeader } from "@/client/kit/sidebar/sidebar-layout";
import { SidebarMenu, SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { SidebarHeaderToggle } from "@/client/shell/sidebar/menu/sidebar-header-toggle";
import { SidebarWarningBadge } from "@/client/shell/sidebar/menu/sidebar-warning-badge";
import { Sidebar } from "@/client/shell/sidebar/panel/sidebar";
import { useSidebarFlyouts } from "@/client/shell/sidebar/state/sidebar-flyouts";
import { useSidebarHeaderToggle } from "@/client/shell/sidebar/state/use-sidebar-header-toggle";
import { describeReauthorizationWarnings } from "@/client/things/connection/reauthorization-warnings";
import {
  useOrgConnectionSummary,
  useUserConnectionReauthorizationWarnings,
} from "@/client/things/connection/use-reauthorization-warnings";
import { CustomizeConnections } from "./customize-connections";
import { type CustomizeNavigationEntry, customizeNavigationEntries } from "./customize-navigation-entries";

/** The way through what people make Korvel their own with. */
export function CustomizeSidebar({ peekOnly = false }: { readonly peekOnly?: boolean }) {
  const { customize } = useSidebarFlyouts();
  // A width of 0 means there is no rail, and the header then starts with the link back to the app.
  const { navigationRailWidth } = useSidebar();
  const toggle = useSidebarHeaderToggle("customize", { peekOnly });
  // Drops one trailing slash, so "/customize/skills/" still equals the entry's
  // "/customize/skills". Matching is exact: on "/customize/connectors/linear" the connection's row
  // is active and the Connectors entry is not. Selecting just the pathname also spares a rendering
  // when nothing but the search or hash changes.
  const path = useLocation({ select: ({ pathname }) => pathname.replace(/\/$/, "") });
  return (
    <Sidebar aria-label="Customize sidebar" peek={customize} peekOnly={peekOnly}>
      <SidebarHeader className="gap-1">
        {navigationRailWidth === 0 && <BackToApp />}
        <div className="flex h-7.5 items-center ps-1.5">
          <h2 className="flex-1 font-medium text-sm">Customize</h2>
          {toggle && <SidebarHeaderToggle {...toggle} />}
        </div>
      </SidebarHeader>
      <SidebarContent className="gap-3">
        <SidebarGroup>
          <SidebarMenu>
            {customizeNavigationEntries.map(({ key, to, icon, label, reauthorizationWarnings }) => (
              <SidebarMenuItem key={key}>
                <SidebarMenuButton
                  isActive={path === to}
                  render={
                    <AppLink
                      unstyled
                      to={to}
                      analyticsId={`sidebar-customize-${key}`}
                      analyticsCategory="sidebar"
                    />
                  }
                >
                  <Icon name={icon} filled={path === to} />
                  <span>{label}</span>
                  <WarningCount of={reauthorizationWarnings} />
                </SidebarMenuButton>
              </SidebarMenuItem>
            ))}
          </SidebarMenu>
        </SidebarGroup>
        <CustomizeConnections path={path} />
      </SidebarContent>
    </Sidebar>
  );
}

/**
 * Undefined for a page that mends no connections, such as Skills.
 */
interface WarningCountProps {
  readonly of: CustomizeNavigationEntry["reauthorizationWarnings"];
}

function WarningCount({ of }: WarningCountProps) {
  // Hooks must run in the same order at every rendering, so both lists are read even when one or
  // neither is needed. The keys have to match the values an entry may name, because the list is
  // picked by that name below.
  const warnings = {
    user: useUserConnectionReauthorizationWarnings(),
    organization: useOrgConnectionSummary(useIsOrgAdmin()),
  };
  // Neither a page without warnings of its own nor a count of 0 gets a badge; two user warnings
  // put a 2 beside Connectors.
  if (!of || warnings[of].length === 0) return null;
  return (
    <SidebarWarningBadge tooltip={describeReauthorizationWarnings(warnings[of])}>
      {warnings[of].length}
    </SidebarWarningBadge>
  );
}

/** Without a rail nothing else leads out of the area. */
function BackToApp() {
  return (
    <SidebarMenu>
      <SidebarMenuItem>
        <SidebarMenuButton
          className="w-fit"
          render={
            <AppLink unstyled to="/home" analyticsId="sidebar-customize-back" analyticsCategory="sidebar" />
          }
        >
          <Icon name="IconArrowLeft" />
          <span>Back to app</span>
        </SidebarMenuButton>
      </SidebarMenuItem>
    </SidebarMenu>
  );
}
