/*
 * Shows the signed-in user's organization as a button that opens the workspace menu. The accounts
 * and the warning count are read here and handed down to the menu's content, so the dot on the
 * trigger and the count inside the menu come from the same number.
 */
import { organizationIconUrl } from "@/client/core/accounts/session-account";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { SidebarMenu, SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { OrganizationAvatar } from "@/client/shell/accounts/organization-avatar";
import { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { useReauthorizationWarningCount } from "@/client/things/connection/use-reauthorization-warnings";
import { WarningDot } from "./sidebar-warning-badge";
import { WorkspaceMenuContent } from "./workspace-menu-content";

/** The current workspace, and the menu that leads to others, to its members and to the settings. */
export function SidebarWorkspaceMenu() {
  const { user } = useSession();
  const accounts = useAccountSessions();
  const warningCount = useReauthorizationWarningCount();
  // Stands after the hooks, because React needs the same hooks in the same order on each render,
  // with or without a user.
  if (!user) return null;
  const name = user.organization?.name ?? "";

  // The trigger opts out of closing the mobile sheet, since its click opens a menu and doesn't
  // lead to another page.
  return (
    <SidebarMenu>
      <SidebarMenuItem>
        <DropdownMenu>
          <DropdownMenuTrigger
            analyticsId="select-team"
            render={<SidebarMenuButton closeMobileOnClick={false} className="h-8 w-fit max-w-full" />}
          >
            <span aria-hidden className="shrink-0">
              <OrganizationAvatar url={organizationIconUrl(user.organization)} name={name} size="sm" />
            </span>
            <span className="truncate font-semibold text-foreground">{name}</span>
            {warningCount > 0 && <WarningDot />}
            <span className="shrink-0 opacity-50">
              <Icon name="IconChevronDownSmall" size={12} />
            </span>
          </DropdownMenuTrigger>
          <WorkspaceMenuContent user={user} accounts={accounts} warningCount={warningCount} />
        </DropdownMenu>
      </SidebarMenuItem>
    </SidebarMenu>
  );
}
