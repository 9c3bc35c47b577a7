/*
 * Draws the actor of one event in one of three forms, tried in order: support staff with a badge,
 * an actor without an id as plain text, and a user with picture and hover card. The name comes
 * from the event itself, and the user's record adds just the picture, so a row stays readable when
 * that record is gone.
 */
import type { AuditEventActor, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { Badge } from "@/client/kit/basics/badge";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCard } from "@/client/kit/people/user-hover-card";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface AuditEventActorCellProps {
  readonly actor: AuditEventActor | null | undefined;
  /** The actor's own record, when there still is one. */
  readonly resolvedUser: User | undefined;
}

/** Who did what an event tells of: somebody of the organisation, Korvel's support, or a system with only a name. */
export function AuditEventActorCell({ actor, resolvedUser }: AuditEventActorCellProps) {
  // Stays null or undefined when the event has no actor. The fallbacks below use || so that an
  // empty name is replaced too.
  const name = actor && userDisplayName(actor);
  // Comes before the id check: a support actor that has an id must not be drawn as an ordinary
  // user with a hover card.
  if (actor?.korvel_support) {
    return (
      <span className="flex min-w-0 items-center gap-1.5">
        <Tooltip content={actor.email}>
          <span className="truncate">{name || "Unknown"}</span>
        </Tooltip>
        <Badge variant="contrast" size="sm">
          Korvel support
        </Badge>
      </span>
    );
  }
  // Catches a missing actor as well as one without an id. With neither name nor id the cell shows
  // a dash, while a person without a name is "Unknown".
  if (!actor?.id) {
    return <span className="block truncate font-mono text-secondary-foreground text-xs">{name || "—"}</span>;
  }
  // A null picture address becomes undefined here, as does a missing record. The avatar then has
  // the name and the id to fall back on.
  const picture = resolvedUser?.profile_picture_url ?? undefined;
  return (
    <UserHoverCard
      userId={actor.id}
      name={actor.full_name ?? undefined}
      email={actor.email ?? undefined}
      profilePictureUrl={picture}
    >
      <span className="flex w-fit max-w-full min-w-0 items-center gap-2">
        <UserAvatar src={picture} fullName={name ?? ""} alt="" fallbackColorKey={actor.id} />
        <span className="truncate">{name || "Unknown"}</span>
      </span>
    </UserHoverCard>
  );
}
