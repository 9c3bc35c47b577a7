import type { AwarenessState as PublishedState, AwarenessUser as PublishedUser } from "@/api/types";
import { nameAvatarColors } from "@/client/core/format/name-avatar-colors";

/** A person in a shared document, as all others there see them. */
export type AwarenessUser = PublishedUser;

/** The name, caret and presence that one window tells the others in a shared document. */
export type AwarenessState = PublishedState;

export type AwarenessCursor = NonNullable<AwarenessState["cursor"]>;

export type AwarenessStates = ReadonlyMap<number, AwarenessState>;

/** The record of the signed-in user, as far as others see it. */
export interface CollaboratingUser {
  readonly id: string;
  readonly full_name?: string | null;
  readonly email?: string | null;
  readonly profile_picture_url?: string | null;
}

export const ANONYMOUS = "Anonymous";

export function awarenessUserOf(user: CollaboratingUser): AwarenessUser {
  const name = user.full_name || user.email || ANONYMOUS;
  return {
    id: user.id,
    name,
    avatarUrl: user.profile_picture_url ?? null,
    email: user.email ?? null,
    color: nameAvatarColors(name).background,
  };
}

export interface PresentUser extends AwarenessUser {
  readonly clientId: number;
}

/** The people behind the windows in a document. A window that hasn't said whose it is counts for nobody. */
export function listAwarenessUsers(states: AwarenessStates): PresentUser[] {
  return [...states].flatMap(([clientId, { user }]) =>
    typeof user?.name === "string" && typeof user.color === "string" ? [{ ...user, clientId }] : [],
  );
}
