/*
 * Draws the avatar button that opens the account menu, with links to profile, settings and
 * invitations, then help, feedback and signing out. The session's user feeds the avatars and the
 * texts, and without a user nothing is drawn. The warning count goes to the button's dot and to
 * the settings row alike, so that both tell of the same trouble. Feedback leaves through a dialog
 * held in a context, opened only after a short wait, while signing out is handed to the account
 * sessions.
 */
import { use } from "react";
import { chatHelpActionConfigs } from "@/client/chat/store/chat-help";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { useHasNewChangelog } from "@/client/shell/changelog/changelog-dialog-provider";
import { ChangelogUnreadDot } from "@/client/shell/sidebar/help/changelog-marks";
import { HelpSubmenu } from "@/client/shell/sidebar/help/help-submenu";
import { SettingsMenuItem } from "@/client/shell/sidebar/menu/settings-menu-item";
import { WarningDot } from "@/client/shell/sidebar/menu/sidebar-warning-badge";
import { RailReleaseChannelMenu } from "@/client/shell/updates/rail-release-channel-menu";

/** The menu gives the focus back when it closes; a dialog that opens before that would lose it. */
const FEEDBACK_DELAY_MS = 50;

/** There is one dot: what needs somebody comes before what is new. */
const DOT_CLASSES = "absolute top-1.5 right-1.5 size-2";

/**
 * The count is taken as given, and only whether it is above zero matters for the dot. With 2 and a
 * new changelog the button shows the warning dot; with 0 and the same changelog it shows the
 * unread dot; with 0 and nothing new it shows none.
 */
interface NavigationRailAccountMenuProps {
  /** Connections that must be connected again, unless another entry tells of them. */
  readonly warningCount: number;
}

/** The way to one's own profile, the settings and help, and out. */
export function NavigationRailAccountMenu({ warningCount }: NavigationRailAccountMenuProps) {
  const { user } = useSession();
  const hasNewChangelog = useHasNewChangelog();
  const { signOutCurrent } = useAccountSessions();
  const feedback = use(FeedbackDialogContext);
  // This return has to stay below the hooks: React needs them called in the same order on each
  // render, also when a user appears or goes.
  if (!user) return null;
  const name = userDisplayName(user);
  // Shared by the button and the profile row, which differ only in size, so both show the same
  // picture. The colour key is the id and not the name, so two people with one name still have
  // different keys.
  const picture = { src: user.profile_picture_url, fullName: name, fallbackColorKey: user.id, alt: "" };

  // The click starts the timer and the menu closes meanwhile; the dialog opens 50 ms later at the
  // earliest, when the focus has been given back. The row is drawn only if the context has a
  // value, so the optional call is there for the type.
  const shareFeedback = () =>
    setTimeout(() => feedback?.openFeedbackDialog(chatHelpActionConfigs.feedback.dialog), FEEDBACK_DELAY_MS);

  // The two dots share one place, so the conditional draws at most one of them. The comparison
  // with zero also matters to React, which would print a bare 0 as text. Both links are passed
  // through render, which makes the menu row itself the link instead of nesting one in the other.
  return (
    <DropdownMenu>
      <Tooltip side="right" content="Your account">
        <DropdownMenuTrigger
          size="icon"
          className="relative"
          aria-label="Your account"
          analyticsId="navigation-rail-user"
          analyticsCategory="sidebar"
        >
          <UserAvatar {...picture} size="lg" />
          {warningCount > 0 ? (
            <WarningDot className={DOT_CLASSES} />
          ) : (
            hasNewChangelog && <ChangelogUnreadDot className={DOT_CLASSES} />
          )}
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent keepMounted side="right" align="end" sideOffset={8} className="w-64">
        <DropdownMenuItem
          analyticsId="navigation-rail-profile"
          render={
            <AppLink unstyled to="/users/$userId" params={{ userId: user.id }}>
              <UserAvatar {...picture} size="xl" className="pointer-events-none" />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{name}</span>
                <span className="block truncate text-muted-foreground text-xs">{user.email}</span>
              </span>
              <span className="sr-only">View profile</span>
            </AppLink>
          }
        />
        <DropdownMenuSeparator />
        <SettingsMenuItem warningCount={warningCount} analyticsId="navigation-rail-settings" />
        <DropdownMenuItem
          analyticsId="navigation-rail-invite"
          render={
            <AppLink unstyled to="/settings/org/members" search={{ invite: true }}>
              <Icon name="IconPeopleAdd" />
              Invite teammate
            </AppLink>
          }
        />
        <DropdownMenuSeparator />
        <HelpSubmenu />
        {feedback && (
          <DropdownMenuItem analyticsId="navigation-rail-feedback" onClick={shareFeedback}>
            <Icon name="IconBubbles" />
            Share feedback
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem analyticsId="navigation-rail-sign-out" onClick={() => void signOutCurrent()}>
          <span className="truncate">Sign out of {user.organization?.name ?? "Korvel"}</span>
        </DropdownMenuItem>
        <RailReleaseChannelMenu />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
