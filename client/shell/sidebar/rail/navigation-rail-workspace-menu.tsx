/*
 * Draws the current organization's avatar as a button that opens the list of workspaces. The
 * accounts hook supplies the sessions and the actions to switch or add one; the current path
 * decides whether a switch also names a route. As long as no session is marked active, a row made
 * from the session's user stands above the list.
 */
import { useLocation } from "@tanstack/react-router";
import type { CurrentUser } from "@/api/types";
import { organizationIconUrl } from "@/client/core/accounts/session-account";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { useSession } from "@/client/core/session/session";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { OrganizationAvatar } from "@/client/shell/accounts/organization-avatar";
import { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { WorkspaceSwitcherList } from "@/client/shell/accounts/workspace-switcher-list";
import { settingsRouteForAccountSwitch } from "@/client/shell/settings-nav/settings-route-for-account-switch";

/** Shows the current workspace and leads to the others of this client. */
export function NavigationRailWorkspaceMenu() {
  const { user } = useSession();
  const { sessions, switchTo, addAccount } = useAccountSessions();
  // Selecting the pathname alone spares a new drawing when only the search or the hash changes.
  const path = useLocation({ select: ({ pathname }) => pathname });
  // Comes after the hooks, whose order must not change between renders, and assures the code below
  // of an organization.
  if (!user?.organization) return null;
  const { name } = user.organization;
  // The other account opens where it was, unless this one looks at the settings.
  const options = isSettingsPath(path) ? { route: settingsRouteForAccountSwitch(path) } : undefined;

  // An empty list has no active session either, so the user's own row shows then too. It goes as
  // soon as one session is active, or the workspace would be listed twice.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        openOnHover
        size="icon"
        className="focus-visible:-outline-offset-2"
        aria-label="Switch workspace"
        analyticsId="navigation-rail-workspace"
        analyticsCategory="sidebar"
      >
        <OrganizationAvatar url={organizationIconUrl(user.organization)} name={name} size="md" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start" sideOffset={8} className="w-72">
        {!sessions.some(({ active }) => active) && <CurrentWorkspace user={user} />}
        <WorkspaceSwitcherList
          sessions={sessions}
          onSwitch={({ userId }) => switchTo(userId, options)}
          onAddWorkspace={() => addAccount()}
        />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/** Stands in for the list's own row until the accounts are known. */
function CurrentWorkspace({ user }: { readonly user: CurrentUser }) {
  // The fallback serves the type: the menu above returns early for a user without an organization.
  const name = user.organization?.name ?? "";
  // A plain block and no menu item, as there is nothing to switch to.
  return (
    <div className="mb-1 flex items-center gap-2 rounded-md bg-muted px-2 py-1.5 text-sm">
      <OrganizationAvatar active url={organizationIconUrl(user.organization)} name={name} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{name}</span>
        <span className="block truncate text-muted-foreground text-xs">{user.email}</span>
      </span>
    </div>
  );
}
