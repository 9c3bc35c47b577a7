/*
 * Shows the people an avatar group has no room for: a chip with their number, and a scrolling list
 * with a row for each of them. The chip and the list don't know each other; whoever uses them
 * connects the two. A row shows an avatar with a hover card beside the name, and becomes a button
 * only when the user comes with a click handler.
 */
import type { ComponentPropsWithRef } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import type { AvatarSize } from "./avatar";
import { type AvatarGroupUser, avatarRing } from "./avatar-group-user";
import { UserAvatar } from "./user-avatar";
import { UserHoverCard } from "./user-hover-card";

/**
 * The height is fixed but the width is only a minimum, so a short number sits in a circle and a
 * longer one stretches it into a pill.
 */
const chipSizeClasses: Readonly<Record<AvatarSize, string>> = {
  sm: "h-4 min-w-4 text-[9px]",
  md: "h-5 min-w-5 text-[9px]",
  lg: "h-6 min-w-6 text-[10px]",
  xl: "h-8 min-w-8 text-[10px]",
};

interface AvatarGroupOverflowChipProps extends ComponentPropsWithRef<"span"> {
  count: number;
  size?: AvatarSize;
  /**
   * Changes only the look, a pointer cursor and growth on hover; handlers come in through the
   * other span properties.
   */
  interactive?: boolean;
}

/** The number of people who aren't shown. Draws a `span`. */
export function AvatarGroupOverflowChip({
  count,
  size = "lg",
  interactive = true,
  className,
  ...props
}: AvatarGroupOverflowChipProps) {
  // The other properties are spread before the classes and the style. A caller's classes are
  // therefore merged with the chip's own, while a caller's style gives way to the ring.
  return (
    <span
      data-slot="avatar-group-overflow"
      {...props}
      className={cn(
        "relative inline-flex shrink-0 select-none items-center justify-center rounded-full bg-elevation-2 px-1 font-medium text-secondary-foreground tabular-nums leading-none",
        chipSizeClasses[size],
        interactive && "cursor-pointer transition-transform hover:z-10 hover:scale-110",
        className,
      )}
      style={avatarRing()}
    >
      +{count}
    </span>
  );
}

/** The people who aren't shown, one a row. */
export function AvatarGroupOverflowList({ users }: { readonly users: readonly AvatarGroupUser[] }) {
  // Rows are keyed by the user's id, or by position where the id is empty, so users without one
  // can still be told apart.
  return (
    <div
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll through what holds nothing to press.
      tabIndex={0}
      className="flex max-h-64 flex-col gap-0.5 overflow-y-auto overscroll-contain outline-none"
    >
      {users.map((user, index) => (
        <AvatarGroupUserRow key={user.id || index} user={user} />
      ))}
    </div>
  );
}

export function AvatarGroupUserRow({ user }: { readonly user: AvatarGroupUser }) {
  const { id, name, email, title, avatarUrl, borderColor, isRunningAgent, onClick } = user;
  // An empty name falls through to the email just like a missing one; with neither, the row shows
  // no name but still draws its avatar.
  const displayName = name || email || "";
  const content = (
    <>
      {/* Beside the list, where it covers nobody else. */}
      <UserHoverCard side="left" userId={id} profilePictureUrl={avatarUrl} {...{ name, email, title }}>
        <UserAvatar
          size="lg"
          src={avatarUrl}
          fullName={displayName}
          alt=""
          fallbackColorKey={id || email || name}
          style={borderColor ? avatarRing(borderColor) : undefined}
        />
      </UserHoverCard>
      <span className="min-w-0 wrap-anywhere">
        {isRunningAgent ? `Korvel is working for ${displayName}...` : displayName}
      </span>
    </>
  );
  const rowClasses = "flex items-center gap-2 p-1 text-sm";
  // Without a handler the row stays a plain element, so it takes no focus and doesn't pass for
  // something to press.
  if (!onClick) return <div className={rowClasses}>{content}</div>;
  // The extra classes undo the button's centred, single-line look, so that both kinds of row line
  // up and long names can wrap.
  return (
    <Button
      variant="ghost"
      size="fitContent"
      className={cn(rowClasses, "w-full justify-start whitespace-normal text-left font-normal")}
      analyticsId="select-user"
      analyticsCategory="group-avatar-overflow"
      onClick={onClick}
    >
      {content}
    </Button>
  );
}
