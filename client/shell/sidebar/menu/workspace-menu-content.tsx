/*
 * Lays out the content of the workspace menu: the current workspace, a way to the others,
 * feedback, and links to the members and the settings. The functions here hold no state and get
 * their data as props. The list of sessions decides the form of the second part, which is a
 * submenu if there is another session and a single item for adding a workspace if there is none.
 */
import type { CurrentUser } from "@/api/types";
import { organizationIconUrl } from "@/client/core/accounts/session-account";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import {
  DropdownMenuContent,
  DropdownMenuSub,
  DropdownMenuSubContent,
} from "@/client/kit/menus/dropdown-menu";
import {
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSubTrigger,
} from "@/client/kit/menus/dropdown-menu-items";
import { OrganizationAvatar } from "@/client/shell/accounts/organization-avatar";
import type { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { AddWorkspaceItem, WorkspaceSwitcherList } from "@/client/shell/accounts/workspace-switcher-list";
import { FeedbackEntry } from "@/client/shell/sidebar/help/feedback-entry";
import { SettingsMenuItem } from "./settings-menu-item";

interface WorkspaceMenuContentProps {
  readonly user: CurrentUser;
  /**
   * The hook's whole result, typed from the hook so that the two can't drift apart. It is spread
   * into `OtherWorkspaces`, which takes the sessions and both actions from it.
   */
  readonly accounts: ReturnType<typeof useAccountSessions>;
  readonly warningCount: number;
}

export function WorkspaceMenuContent({ user, accounts, warningCount }: WorkspaceMenuContentProps) {
  return (
    <DropdownMenuContent align="start" className="w-64 rounded-xl">
      <CurrentWorkspace user={user} />
      <OtherWorkspaces {...accounts} />
      <DropdownMenuSeparator />
      <FeedbackEntry
        trigger={
          <DropdownMenuItem analyticsId="org-switcher-feedback" analyticsCategory="sidebar">
            <Icon name="IconBubbles" />
            Share feedback
          </DropdownMenuItem>
        }
      />
      <DropdownMenuSeparator />
      <DropdownMenuGroup>
        <DropdownMenuItem
          analyticsId="org-switcher-invite-and-manage-team"
          analyticsCategory="sidebar"
          render={
            <AppLink unstyled to="/settings/org/members">
              <Icon name="IconPeopleAdd" />
              Invite team members
            </AppLink>
          }
        />
        <SettingsMenuItem
          warningCount={warningCount}
          analyticsId="org-switcher-settings"
          analyticsCategory="sidebar"
        />
      </DropdownMenuGroup>
    </DropdownMenuContent>
  );
}

/**
 * Plain markup and no menu item, so it can't be picked. The avatar is hidden from screen readers
 * because the name follows as text. `min-w-0` lets the middle column shrink below its text, so a
 * long name is cut off instead of pushing the check mark out.
 */
function CurrentWorkspace({ user }: { readonly user: CurrentUser }) {
  const name = user.organization?.name ?? "";
  return (
    <div className="flex items-center gap-2 px-2 py-1.5 text-sm">
      <span aria-hidden>
        <OrganizationAvatar url={organizationIconUrl(user.organization)} name={name} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{name}</span>
        <span className="block truncate text-muted-foreground text-xs">{user.email}</span>
      </span>
      <Icon name="IconCheckmark2Small" className="shrink-0 text-icon-stroke" />
    </div>
  );
}

function OtherWorkspaces({ sessions, switchTo, addAccount }: ReturnType<typeof useAccountSessions>) {
  const others = sessions.filter((session) => !session.active);
  // Of three sessions with one active, the submenu lists two. With just the active one a submenu
  // would have nothing to switch to.
  if (others.length === 0) return <AddWorkspaceItem compact onSelect={() => addAccount()} />;
  // The list gets the active session too, through `allSessions`, though its rows come from
  // `others`. Switching goes by the user's id.
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <Icon name="IconArrowRotateRightLeft" />
        Switch workspace
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="w-64 rounded-xl">
        <WorkspaceSwitcherList
          sessions={others}
          allSessions={sessions}
          onSwitch={({ userId }) => switchTo(userId)}
          onAddWorkspace={() => addAccount()}
        />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  );
}
