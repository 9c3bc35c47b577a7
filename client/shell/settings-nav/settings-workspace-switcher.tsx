/*
 * Shows the current workspace in the head of the settings, with a menu of the sessions at hand.
 * Name and icon come from the session, the list from useAccountSessions, and choosing an entry
 * calls switchTo with the user id of that session and a route. The route comes from
 * settingsRouteForAccountSwitch, so that the other workspace opens on a matching settings page.
 */
import { useLocation } from "@tanstack/react-router";
import { organizationIconUrl } from "@/client/core/accounts/session-account";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { SidebarMenu, SidebarMenuButton, SidebarMenuItem } from "@/client/kit/sidebar/sidebar-menu";
import { OrganizationAvatar } from "@/client/shell/accounts/organization-avatar";
import { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { WorkspaceSwitcherList } from "@/client/shell/accounts/workspace-switcher-list";
import { settingsRouteForAccountSwitch } from "./settings-route-for-account-switch";

/** Tells whose settings these are, and opens those of another workspace. */
export function SettingsWorkspaceSwitcher() {
  const { user } = useSession();
  const { sessions, switchTo, addAccount } = useAccountSessions();
  // Follows the location, so the route fits the page that is open at the moment of the switch:
  // from /settings/org/secrets/secret_1 it is /settings/org/secrets.
  const path = useLocation({ select: ({ pathname }) => pathname });
  // Without an organization the name is empty, and the trigger has no text.
  const name = user?.organization?.name ?? "";
  return (
    <SidebarMenu>
      <SidebarMenuItem>
        <DropdownMenu>
          <DropdownMenuTrigger
            analyticsId="settings-workspace-switcher"
            render={<SidebarMenuButton size="lg" closeMobileOnClick={false} />}
          >
            <span aria-hidden className="shrink-0">
              <OrganizationAvatar url={organizationIconUrl(user?.organization)} name={name} />
            </span>
            <span className="truncate font-medium text-foreground">{name}</span>
            <span className="ms-auto shrink-0 opacity-50">
              <Icon name="IconChevronDownSmall" size={12} />
            </span>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="start" className="min-w-64">
            <WorkspaceSwitcherList
              sessions={sessions}
              onSwitch={({ userId }) => switchTo(userId, { route: settingsRouteForAccountSwitch(path) })}
              onAddWorkspace={() => addAccount()}
            />
          </DropdownMenuContent>
        </DropdownMenu>
      </SidebarMenuItem>
    </SidebarMenu>
  );
}
