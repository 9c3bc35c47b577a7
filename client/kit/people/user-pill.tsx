/*
 * Shows a person as a small round badge that is itself a link to their profile, with a hover card
 * around it. The badge takes the link through its render prop, so the badge's looks and the link's
 * navigation end up on one element, and the avatar and name are drawn inside it.
 */
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { cn } from "@/client/kit/cn";
import { UserAvatar } from "./user-avatar";
import { UserHoverCardForUser } from "./user-hover-card";

interface UserPillProps {
  readonly user: User;
  readonly className?: string | undefined;
  /** Called on the way to the profile. */
  readonly onClick?: (() => void) | undefined;
}

/** A person's name with their avatar. Draws an `a` that leads to their profile. */
export function UserPill({ user, className, onClick }: UserPillProps) {
  // One name serves the tab title, the avatar's full name and the visible text. The avatar's alt
  // stays empty because the name stands right beside it, and a screen reader would otherwise read
  // it twice.
  const name = userDisplayName(user);
  return (
    <UserHoverCardForUser user={user}>
      <Badge
        variant="ghost"
        size="sm"
        rounded="full"
        render={
          <AppLink
            unstyled
            to="/users/$userId"
            params={{ userId: user.id }}
            data-tab-title={name}
            analyticsId="view-user-profile"
            analyticsCategory="user-pill"
            onClick={onClick}
          />
        }
        className={cn(
          "min-w-0 max-w-full shrink cursor-pointer border-transparent pr-2 pl-0.5 text-xs hover:bg-accent-strong",
          className,
        )}
      >
        <UserAvatar
          size="sm"
          src={user.profile_picture_url}
          fullName={name}
          alt=""
          fallbackColorKey={user.id}
        />
        <span className="truncate">{name}</span>
      </Badge>
    </UserHoverCardForUser>
  );
}
