/*
 * Shows a card with picture, name, address, title and profile link when the pointer rests on
 * somebody's name or avatar. `UserHoverCardForUser` turns a `User` into the plain fields that
 * `UserHoverCard` takes, which puts `PersonDetails` between the caller's own content. The only
 * state is in `EmailLine`, which copies the address and keeps its tooltip open to confirm it.
 */
import { type ReactElement, type ReactNode, useState } from "react";
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { UserAvatar } from "./user-avatar";

const CATEGORY = "user-hover-card";

interface CardContent {
  /** Drawn first and last in the card. */
  readonly prefixContent?: ReactNode;
  readonly suffixContent?: ReactNode;
  /** One element, which opens the card. */
  readonly children: ReactElement;
}

interface Person {
  /** Without it there is no profile to view. */
  readonly userId?: string | undefined;
  readonly name?: string | undefined;
  readonly email?: string | undefined;
  readonly title?: string | undefined;
  readonly profilePictureUrl?: string | undefined;
}

export interface UserHoverCardProps extends Person, CardContent {
  readonly side?: "bottom" | "left";
  /** A tooltip in place of the card, until it is known who this is: the element stays the same then. */
  readonly unknownHint?: string | undefined;
}

/** Tells who somebody is, over their name or avatar. */
export function UserHoverCard({
  children,
  prefixContent,
  suffixContent,
  side = "bottom",
  unknownHint,
  ...person
}: UserHoverCardProps) {
  // The tooltip wraps the trigger even when there is no hint. Were it added only for unknown
  // people, the trigger would be mounted anew once the person is known, and a focused link would
  // lose the focus. While there is a hint the card's content is left out, so the two never
  // compete.
  return (
    <HoverCard>
      <Tooltip content={unknownHint}>
        <HoverCardTrigger {...HOVER_CARDS.entry} render={children} />
      </Tooltip>
      {!unknownHint && (
        <HoverCardContent side={side} align="start" className="w-80 overflow-hidden p-0">
          {prefixContent}
          <PersonDetails {...person} />
          {suffixContent}
        </HoverCardContent>
      )}
    </HoverCard>
  );
}

/**
 * Without a user the card gets neither id nor name; callers can pass `unknownHint` for that time,
 * which reaches `UserHoverCard` through the spread.
 */
export interface UserHoverCardForUserProps extends CardContent, Pick<UserHoverCardProps, "unknownHint"> {
  readonly user: User | null | undefined;
}

/** The card of a person or a bot as the service describes them. */
export function UserHoverCardForUser({ user, ...content }: UserHoverCardForUserProps) {
  // A bot's address is only a technical one.
  const person = user?.type === "bot" || !user?.email ? undefined : user;
  // Name, picture and id come from `user`, so a bot keeps them; address and title come from
  // `person`, which is undefined for a bot. The service's nulls become `undefined`, as the props
  // don't admit null.
  return (
    <UserHoverCard
      userId={user?.id}
      name={user ? userDisplayName(user) : undefined}
      email={person?.email ?? undefined}
      title={person?.title ?? undefined}
      profilePictureUrl={user?.profile_picture_url ?? undefined}
      {...content}
    />
  );
}

function PersonDetails({ userId, name, email, title, profilePictureUrl }: Person) {
  // The address goes in beside the name, so there is something to go by when no name was given.
  // The result serves as heading, as source of the initials and as title of the profile's tab. An
  // empty `userId` counts like a missing one: the colour key moves on to the address, and the link
  // is left out.
  const displayName = userDisplayName({ full_name: name, email });
  return (
    <>
      <div className="flex items-center gap-3 p-3">
        <UserAvatar
          size="xl"
          className="size-12"
          src={profilePictureUrl}
          fullName={displayName}
          alt=""
          fallbackColorKey={userId || email || displayName}
        />
        <div className="min-w-0 flex-1">
          <p className="truncate font-semibold text-base">{displayName}</p>
          {email && <EmailLine email={email} />}
          {title && <p className="truncate text-secondary-foreground text-sm">{title}</p>}
        </div>
      </div>
      {userId && (
        <div className="border-border border-t p-2">
          <AppLink
            to="/users/$userId"
            params={{ userId }}
            data-tab-title={displayName}
            variant="secondary"
            size="xs"
            className="w-full"
            analyticsId="view-user-profile"
            analyticsCategory={CATEGORY}
          >
            <Icon name="IconPeopleCircle" size={14} />
            View profile
          </AppLink>
        </div>
      )}
    </>
  );
}

function EmailLine({ email }: { readonly email: string }) {
  // `isCopied` turns true only after a copy that worked, so a refused one leaves label and icon as
  // they were.
  const [copy, isCopied] = useCopyToClipboard();
  // Follows what the tooltip asks for on hover and click. It is joined with `isCopied` below: the
  // click sets this to false, yet the tooltip stays open until the copied state ends.
  const [isTooltipOpen, setIsTooltipOpen] = useState(false);
  // Used for the tooltip and as the button's accessible name, so both change together.
  const label = isCopied ? "Copied" : "Copy to clipboard";
  return (
    <div className="flex items-center gap-1 text-secondary-foreground text-sm">
      <span className="truncate">{email}</span>
      {/* A click closes tooltips, but this one has something to tell after it. */}
      <Tooltip content={label} open={isTooltipOpen || isCopied} onOpenChange={setIsTooltipOpen}>
        <Button
          variant="icon"
          size="fitContent"
          className="size-5"
          aria-label={label}
          analyticsId="copy-email"
          analyticsCategory={CATEGORY}
          onClick={() => void copy(email)}
        >
          <Icon name={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"} />
        </Button>
      </Tooltip>
    </div>
  );
}
