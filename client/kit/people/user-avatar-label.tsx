import type { User } from "@/api/types";
import { getInitials, userDisplayName } from "@/client/core/format/people";
import { cn } from "@/client/kit/cn";
import { UserAvatar } from "./user-avatar";
import { UserHoverCardForUser } from "./user-hover-card";

const sizes = {
  small: { avatar: "size-6", initials: "text-[10px]" },
  medium: { avatar: "size-9", initials: "text-xs" },
} as const;

export interface UserAvatarLabelProps {
  readonly user: User;
  /** Any text under the name, such as what the person may do. */
  readonly role?: string;
  readonly showRole?: boolean;
  readonly showName?: boolean;
  readonly size?: keyof typeof sizes;
  /** Of the avatar. */
  readonly className?: string;
  readonly showEmail?: boolean;
  readonly initialsCount?: 1 | 2;
  /** Resting on the avatar tells who it is. */
  readonly showHoverCard?: boolean;
}

/** A person or bot: the avatar and, beside it, name, role and e-mail address. */
export function UserAvatarLabel({
  user,
  role,
  showRole = true,
  showName = true,
  size = "medium",
  className,
  showEmail = false,
  initialsCount = 2,
  showHoverCard = false,
}: UserAvatarLabelProps) {
  const name = userDisplayName(user);
  const hasText = showName || showRole;
  const avatar = (
    <UserAvatar
      src={user.profile_picture_url}
      fullName={name}
      // The name beside it says the same.
      alt={showName ? "" : name}
      fallbackText={getInitials(name, initialsCount === 2)}
      fallbackColorKey={user.id}
      className={cn(sizes[size].avatar, className)}
      fallbackClassName={sizes[size].initials}
    />
  );
  const face = showHoverCard ? <UserHoverCardForUser user={user}>{avatar}</UserHoverCardForUser> : avatar;
  if (!hasText) return face;

  // A bot's address is only a technical one.
  const email = showEmail && user.type !== "bot" && user.email;
  return (
    <div className="flex min-w-0 items-center gap-2">
      {face}
      <div className="flex min-w-0 flex-col leading-tight">
        {showName && <span className="truncate">{name}</span>}
        {showRole && role && <span className="truncate text-secondary-foreground">{role}</span>}
        {email && <span className="truncate text-secondary-foreground text-xs">{email}</span>}
      </div>
    </div>
  );
}
