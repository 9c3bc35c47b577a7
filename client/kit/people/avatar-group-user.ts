import type { CSSProperties } from "react";
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";

/** Somebody in an `AvatarGroup`. */
export interface AvatarGroupUser {
  /** May be empty, for people without a profile. */
  readonly id: string;
  /** Gives the initials. */
  readonly label: string;
  readonly name?: string | undefined;
  readonly email?: string | undefined;
  readonly avatarUrl?: string | undefined;
  readonly title?: string | undefined;
  /** The colour that marks them in a document. */
  readonly borderColor?: string | undefined;
  /** The assistant is at work for them. */
  readonly isRunningAgent?: boolean | undefined;
  readonly onClick?: (() => void) | undefined;
}

export function avatarGroupUser(user: User): AvatarGroupUser {
  const name = userDisplayName(user);
  return {
    id: user.id,
    label: name,
    name,
    email: user.email ?? undefined,
    avatarUrl: user.profile_picture_url ?? undefined,
    title: user.title ?? undefined,
  };
}

/** Parts overlapping avatars by the colour of the page, or marks one by its own. */
export function avatarRing(color = "var(--color-background)"): CSSProperties {
  return { boxShadow: `0 0 0 2px ${color}` };
}
