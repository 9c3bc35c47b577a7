import type { CalendarEvent, CanvasPermission, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";

/** One person of a meeting's card. */
export interface Participant {
  /** The user's id or, of guests without an account, their address. */
  readonly key: string;
  readonly userId: string | undefined;
  readonly email: string | undefined;
  readonly displayName: string;
  readonly avatarUrl: string | undefined;
  /** Has the canvas open now. */
  readonly isConnected: boolean;
  readonly isRecording: boolean;
  readonly isRecordingWithLanguage: string | null;
}

/** Somebody's window in the canvas. */
export interface ConnectedPerson {
  readonly id: string;
  readonly name: string;
  readonly email?: string | null | undefined;
  readonly avatarUrl?: string | null | undefined;
  readonly isRecordingSince?: string | null | undefined;
  readonly isRecordingWithLanguage?: string | null | undefined;
}

interface People {
  readonly connected: readonly ConnectedPerson[];
  readonly permissions: readonly CanvasPermission[] | undefined;
  readonly guests: CalendarEvent["guests"];
  /** Who records here on this machine. The others may not have heard of it yet. */
  readonly recorderId?: string | undefined;
}

const SHOWN = 4;
const MOST_HIDDEN = 9;

/** Everybody who takes part, the most present ones last. */
export function listParticipants({
  connected,
  permissions = [],
  guests = [],
  recorderId,
}: People): Participant[] {
  const here = connected.toSorted((one, other) => one.name.localeCompare(other.name)).map(fromConnected);
  const known = new Set(here.flatMap(names));
  const members = permissions
    .flatMap(({ grantee_type, grantee_user }) =>
      grantee_type === "user" && grantee_user ? grantee_user : [],
    )
    .map(fromUser)
    .filter((member) => !names(member).some((name) => known.has(name)));
  for (const name of members.flatMap(names)) known.add(name);
  const invited = guests
    .flatMap(({ user, email, response_status: response }) => {
      if (response === "declined") return [];
      if (user) return fromUser({ ...user, email: user.email ?? email });
      return email ? fromAddress(email) : [];
    })
    .filter((guest) => !names(guest).some((name) => known.has(name)));

  const ordered = [...here, ...members, ...invited]
    .map((person) =>
      person.userId !== undefined && person.userId === recorderId ? { ...person, isRecording: true } : person,
    )
    .sort((one, other) => presence(one) - presence(other));
  const unique = new Map<string, Participant>();
  for (const participant of ordered) {
    // A later window of the same person says more about them.
    unique.delete(participant.key);
    unique.set(participant.key, participant);
  }
  return [...unique.values()];
}

export function splitParticipants(participants: readonly Participant[]) {
  const shown = participants.slice(-SHOWN);
  return { shown, hiddenCount: Math.min(participants.length - shown.length, MOST_HIDDEN) };
}

/** Who records counts most, then who is there, then who has a picture. */
function presence({ isRecording, isConnected, avatarUrl }: Participant): number {
  return Number(isRecording) * 4 + Number(isConnected) * 2 + Number(avatarUrl !== undefined);
}

/** What tells one person from another, in whichever list they stand. */
function names({ userId, email }: Participant): string[] {
  return [userId, email?.toLowerCase()].filter((name) => name !== undefined);
}

const ABSENT = { isConnected: false, isRecording: false, isRecordingWithLanguage: null };

function fromConnected(person: ConnectedPerson): Participant {
  return {
    key: person.id,
    userId: person.id,
    email: person.email ?? undefined,
    displayName: person.name,
    avatarUrl: person.avatarUrl ?? undefined,
    isConnected: true,
    isRecording: Boolean(person.isRecordingSince),
    isRecordingWithLanguage: person.isRecordingWithLanguage ?? null,
  };
}

function fromUser(user: User): Participant {
  return {
    ...ABSENT,
    key: user.id,
    userId: user.id,
    email: user.email ?? undefined,
    displayName: userDisplayName(user),
    avatarUrl: user.profile_picture_url ?? undefined,
  };
}

function fromAddress(email: string): Participant {
  return {
    ...ABSENT,
    key: email.toLowerCase(),
    userId: undefined,
    email,
    displayName: email,
    avatarUrl: undefined,
  };
}
