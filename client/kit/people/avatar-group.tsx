/*
 * Draws the first few of a list of people as overlapping avatars and sums up the rest in a chip
 * with their number. `AvatarGroup` splits the list; `GroupAvatar` draws one person, and `Overflow`
 * decides how the chip answers: with a tooltip, a hover card, a popover or the caller's own click
 * handler. The hidden people are listed only if those at hand are as many as the hidden count
 * says; otherwise just the number is told. Nothing here keeps state between renders.
 */
import type { ReactElement } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS, TOOLTIP_DELAY_MS } from "@/client/kit/tooltips/timing";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type AvatarSize, avatarSizeClasses } from "./avatar";
import { AvatarGroupOverflowChip, AvatarGroupOverflowList } from "./avatar-group-overflow";
import { type AvatarGroupUser, avatarRing } from "./avatar-group-user";
import { UserAvatar } from "./user-avatar";
import { UserHoverCard } from "./user-hover-card";

const CATEGORY = "group-avatar-overflow";

export interface AvatarGroupProps {
  users?: readonly AvatarGroupUser[] | undefined;
  maxDisplayed?: number | undefined;
  size?: AvatarSize | undefined;
  /** Where the hidden members are listed. */
  overflowType?: "tooltip" | "popover" | undefined;
  /** How many members there are, when `users` holds only some. */
  totalCount?: number | undefined;
  /**
   * Comes before `overflowType`: with a handler the chip is a button, and no popover is drawn.
   */
  onOverflowClick?: (() => void) | undefined;
  /**
   * When false, avatars have no card and don't grow under the pointer, and the chip is drawn bare
   * even if `onOverflowClick` is given.
   */
  interactive?: boolean | undefined;
  className?: string | undefined;
}

/** A few people as overlapping avatars, and the number of the others. */
export function AvatarGroup({
  users = [],
  maxDisplayed = 3,
  size = "lg",
  totalCount = users.length,
  interactive = true,
  className,
  ...overflow
}: AvatarGroupProps) {
  const shown = users.slice(0, maxDisplayed);
  // Counted from what is drawn, not from `maxDisplayed`. Five users without a `totalCount` give 5
  // - 3 = 2; two users with a `totalCount` of 10 give 10 - 2 = 8. A total below the number shown,
  // such as 1 for two users, would be negative and becomes 0, which leaves out the chip.
  const hiddenCount = Math.max(0, totalCount - shown.length);
  return (
    <div data-slot="avatar-group" className={cn("flex items-center -space-x-2", className)}>
      {shown.map((user, index) => (
        <GroupAvatar
          key={user.id || index}
          {...{ user, size, interactive }}
          isCovered={index < shown.length - 1 || hiddenCount > 0}
        />
      ))}
      {hiddenCount > 0 && (
        <Overflow
          {...overflow}
          hiddenUsers={users.slice(maxDisplayed)}
          {...{ hiddenCount, totalCount, size, interactive }}
        />
      )}
    </div>
  );
}

interface GroupAvatarProps {
  readonly user: AvatarGroupUser;
  readonly size: AvatarSize;
  readonly interactive: boolean;
  /** The next one lies over its right edge. */
  readonly isCovered: boolean;
}

function GroupAvatar({ user, size, interactive, isCovered }: GroupAvatarProps) {
  // The id may be empty, so the colour key falls back to the address and then to the label.
  // `UserHoverCard` picks its key in the same order, which keeps the colour equal in the avatar
  // and its card.
  const { id, label, name, email, title, avatarUrl, borderColor } = user;
  const avatar = (
    <UserAvatar
      src={avatarUrl}
      fullName={label}
      fallbackColorKey={id || email || label}
      className={cn(
        avatarSizeClasses[size],
        interactive && "transition-transform hover:z-10 hover:scale-110",
      )}
      // Centres the initial in what is seen of the circle.
      fallbackClassName={isCovered ? "pr-1.5" : undefined}
      style={avatarRing(borderColor)}
    />
  );
  if (!interactive) return avatar;
  return (
    <UserHoverCard userId={id} profilePictureUrl={avatarUrl} {...{ name, email, title }}>
      {avatar}
    </UserHoverCard>
  );
}

interface OverflowProps extends Pick<AvatarGroupProps, "overflowType" | "onOverflowClick"> {
  readonly hiddenUsers: readonly AvatarGroupUser[];
  readonly hiddenCount: number;
  readonly totalCount: number;
  readonly size: AvatarSize;
  readonly interactive: boolean;
}

function Overflow({
  hiddenUsers,
  hiddenCount,
  totalCount,
  size,
  interactive,
  overflowType = "tooltip",
  onOverflowClick,
}: OverflowProps) {
  const chip = <AvatarGroupOverflowChip count={hiddenCount} size={size} interactive={interactive} />;
  if (!interactive) return chip;

  // Five users with three shown leave two hidden users for a count of 2, so they can be listed.
  // Two users of a total of 10 leave none for a count of 8: a list would be incomplete, so it is
  // dropped.
  const listedUsers = hiddenUsers.length === hiddenCount ? hiddenUsers : undefined;
  if (onOverflowClick) {
    return (
      <OverflowSummary count={hiddenCount} users={listedUsers}>
        <Button
          variant="base"
          size="fitContent"
          className="rounded-full"
          aria-label={`Show all ${totalCount} members`}
          analyticsId="open"
          analyticsCategory={CATEGORY}
          onClick={onOverflowClick}
        >
          {chip}
        </Button>
      </OverflowSummary>
    );
  }
  // A popover has nothing to list while some of the hidden people are unknown, so even
  // `overflowType="popover"` ends up here then and tells the number.
  if (overflowType === "tooltip" || !listedUsers) {
    return (
      <OverflowSummary count={hiddenCount} users={listedUsers}>
        {chip}
      </OverflowSummary>
    );
  }
  // Reached only with `overflowType="popover"`, a complete list and no click handler.
  return (
    <Popover>
      <PopoverTrigger
        size="fitContent"
        className="rounded-full"
        aria-label={`Show ${hiddenCount} more`}
        analyticsId="open"
        analyticsCategory={CATEGORY}
      >
        {chip}
      </PopoverTrigger>
      <PopoverContent className="w-64 p-1">
        <AvatarGroupOverflowList users={listedUsers} />
      </PopoverContent>
    </Popover>
  );
}

interface OverflowSummaryProps {
  readonly count: number;
  /** Nothing while not all of them are known. */
  readonly users: readonly AvatarGroupUser[] | undefined;
  readonly children: ReactElement;
}

/** The tooltip of the number. A list is a hover card: its people have cards of their own, which have to be reached. */
function OverflowSummary({ count, users, children }: OverflowSummaryProps) {
  if (!users) return <Tooltip content={`${count} more`}>{children}</Tooltip>;
  return (
    <HoverCard>
      <HoverCardTrigger {...HOVER_CARDS.entry} delay={TOOLTIP_DELAY_MS} render={children} />
      <HoverCardContent className="max-w-72 p-1">
        <AvatarGroupOverflowList users={users} />
      </HoverCardContent>
    </HoverCard>
  );
}
