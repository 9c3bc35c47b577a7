/*
 * Draws people as a row of ringed avatars, with those beyond the limit behind a number that opens
 * a list. An avatar and a list entry both end in the same goTo callback with the person's id.
 * Where collapsing is allowed, a second form with a single total is rendered as well, and the
 * width of the container decides by CSS which one is seen. The order of people is the caller's, so
 * it also decides who lands in the list.
 */
import { type CSSProperties, type ReactNode, useState } from "react";
import type { CanvasCollaborator } from "@/client/editor/collaboration/carets/use-canvas-collaborators";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { AvatarGroupOverflowChip, AvatarGroupOverflowList } from "@/client/kit/people/avatar-group-overflow";
import type { AvatarGroupUser } from "@/client/kit/people/avatar-group-user";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCard } from "@/client/kit/people/user-hover-card";

interface CollaboratorAvatarsProps {
  readonly people: readonly CanvasCollaborator[];
  /** Moves the caret to where that person is. */
  readonly goTo: (personId: string) => void;
  readonly collapseOnNarrow: boolean;
}

const MOST_AVATARS = 7;
/**
 * Shared by both popovers, so the overflow number and the narrow total are reported alike.
 */
const OVERFLOW = { analyticsId: "open", analyticsCategory: "group-avatar-overflow" };

/** The people in a canvas, overlapping; the last ones as a number that lists them. */
export function CollaboratorAvatars({ people, goTo, collapseOnNarrow }: CollaboratorAvatarsProps) {
  // Empty for up to seven people, and then no number is drawn. Nine people leave two, labelled
  // "Show 2 more".
  const others = people.slice(MOST_AVATARS);
  return (
    <>
      <div className={cn("flex items-center gap-0.5", collapseOnNarrow && "@max-lg:hidden")}>
        {people.slice(0, MOST_AVATARS).map((person) => (
          <Collaborator key={person.id} person={person} goTo={goTo} />
        ))}
        {others.length > 0 && (
          <PeoplePopover people={others} goTo={goTo} label={`Show ${others.length} more`}>
            <AvatarGroupOverflowChip count={others.length} size="md" />
          </PeoplePopover>
        )}
      </div>
      {collapseOnNarrow && (
        <div className="hidden @max-lg:block">
          <PeoplePopover people={people} goTo={goTo} label={`${people.length} collaborators`}>
            <span className="flex size-6 items-center justify-center rounded-full bg-elevation-2 font-medium text-secondary-foreground text-xs tabular-nums">
              {people.length}
            </span>
          </PeoplePopover>
        </div>
      )}
    </>
  );
}

interface CollaboratorProps extends Pick<CollaboratorAvatarsProps, "goTo"> {
  readonly person: CanvasCollaborator;
}

/**
 * One avatar as a button within a hover card. A running agent adds a line to the card and a
 * spinning ring, and lifts the avatar above its neighbours, which would otherwise cover part of
 * the ring; hovering lifts an avatar higher still.
 */
function Collaborator({ person, goTo }: CollaboratorProps) {
  // The email and picture may be null, while the card takes undefined for what is absent, hence
  // the `??` below.
  const { id, name, email, avatarUrl, color, isRunningAgent } = person;
  // Not an element when no agent runs, so the card gets nothing to draw at its end.
  const work = isRunningAgent && (
    <p className="border-border border-t px-3 py-2 text-secondary-foreground">
      Korvel is working for {name}...
    </p>
  );
  // The button's label names the person, so the picture inside has an empty alt and the name isn't
  // read out twice.
  return (
    <UserHoverCard
      userId={id}
      name={name}
      email={email ?? undefined}
      profilePictureUrl={avatarUrl ?? undefined}
      suffixContent={work}
    >
      <Button
        variant="ghost"
        size="fitContent"
        className={cn("relative rounded-full hover:z-10", isRunningAgent && "z-1")}
        aria-label={`Go to ${name}`}
        analyticsId="go-to-collaborator"
        analyticsCategory="canvas-sync-status"
        onClick={() => goTo(id)}
      >
        <UserAvatar src={avatarUrl} fullName={name} alt="" fallbackColorKey={id} style={ringOf(color)} />
        {isRunningAgent && (
          <span className="absolute -inset-0.5 animate-spin rounded-full border-2 border-transparent border-t-primary border-r-primary" />
        )}
      </Button>
    </UserHoverCard>
  );
}

/** A person's colour, and the page's around it, where the next one begins. */
function ringOf(color: string): CSSProperties {
  // The first shadow lies on top. The colour fills the 2px next to the avatar and hides that much
  // of the 3px one, of which 1px in the page's colour stays visible outside.
  return { boxShadow: `0 0 0 2px ${color}, 0 0 0 3px var(--color-background)` };
}

interface PeoplePopoverProps extends Pick<CollaboratorAvatarsProps, "people" | "goTo"> {
  readonly label: string;
  readonly children: ReactNode;
}

/**
 * Serves both the overflow and the narrow total; they differ only in the people, the label and
 * what the trigger shows.
 */
function PeoplePopover({ people, goTo, label, children }: PeoplePopoverProps) {
  // Held here rather than in the popover, so that choosing a person can close the list as well.
  const [isOpen, setIsOpen] = useState(false);
  // Translates collaborators into the shape the shared list takes, with null turned into undefined
  // and the person's colour as the border.
  const users = people.map(
    (person): AvatarGroupUser => ({
      id: person.id,
      label: person.name,
      name: person.name,
      email: person.email ?? undefined,
      avatarUrl: person.avatarUrl ?? undefined,
      borderColor: person.color,
      isRunningAgent: person.isRunningAgent,
      // Closes the list along with the move, since the caret goes to a place in the text that the
      // list might cover.
      onClick() {
        setIsOpen(false);
        goTo(person.id);
      },
    }),
  );
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        variant="ghost"
        size="fitContent"
        className="rounded-full"
        aria-label={label}
        {...OVERFLOW}
      >
        {children}
      </PopoverTrigger>
      <PopoverContent className="w-64 p-1" align="end">
        <AvatarGroupOverflowList users={users} />
      </PopoverContent>
    </Popover>
  );
}
