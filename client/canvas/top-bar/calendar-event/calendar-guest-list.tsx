/*
 * Lists guests by name, with groups that unfold into their members. A group's members are guests
 * themselves, so a row draws further rows of its own kind, to whatever depth the data has. Every
 * level is sorted by the same name that its rows show, and each row remembers for itself whether
 * it is open.
 */
import { useState } from "react";
import type { CalendarEventGuest } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserHoverCard } from "@/client/kit/people/user-hover-card";

/** The guests of an event by name. */
export function CalendarGuestList({ guests }: { readonly guests: readonly CalendarEventGuest[] }) {
  return (
    <ul className="-mx-1 max-h-60 overflow-y-auto overscroll-contain px-1 pt-1">
      {sortedGuests(guests).map((guest, index) => (
        <CalendarGuestRow key={guest.email ?? index} guest={guest} />
      ))}
    </ul>
  );
}

export function CalendarGuestRow({ guest }: { readonly guest: CalendarEventGuest }) {
  // Closing a group unmounts the rows inside it, so groups nested there are closed again when it
  // is next opened.
  const [isExpanded, setIsExpanded] = useState(false);
  // Missing members count as none, and such a guest gets a plain icon where a group has its
  // button.
  const members = guest.expanded_members ?? [];
  return (
    <li>
      <div className="flex h-7 items-center justify-between gap-2">
        <CalendarGuestLabel guest={guest} />
        {members.length === 0 ? (
          <Icon name="IconCircleInfo" size={12} className="mx-1.5 shrink-0 text-placeholder" />
        ) : (
          <Button
            variant="ghost"
            size="iconXs"
            aria-label={isExpanded ? "Collapse group members" : "Expand group members"}
            aria-expanded={isExpanded}
            analyticsId="toggle-calendar-group-members"
            analyticsCategory="canvas-topbar-calendar-event"
            className="text-icon-stroke"
            onClick={(event) => {
              // Keeps the click from the handlers of elements around the list, for which it would
              // otherwise count as a click of their own.
              event.stopPropagation();
              setIsExpanded(!isExpanded);
            }}
          >
            <Icon name={isExpanded ? "IconChevronTop" : "IconChevronBottom"} size={12} />
          </Button>
        )}
      </div>
      {isExpanded && (
        <ul className="ml-2.5 border-border border-l pl-3">
          {sortedGuests(members).map((member, index) => (
            <CalendarGuestRow key={member.email ?? index} guest={member} />
          ))}
        </ul>
      )}
    </li>
  );
}

/**
 * The card is given the first name, or else the email, while the row and its avatar use the name
 * from guestName.
 */
function CalendarGuestLabel({ guest: { user, email } }: { readonly guest: CalendarEventGuest }) {
  const name = guestName({ user, email });
  return (
    <UserHoverCard
      userId={user?.id}
      name={user?.first_name ?? email ?? undefined}
      email={email ?? undefined}
      title={user?.title ?? undefined}
      profilePictureUrl={user?.profile_picture_url ?? undefined}
    >
      <span className="flex min-w-0 items-center gap-2">
        <UserAvatar
          size="sm"
          src={user?.profile_picture_url}
          fullName={name}
          alt=""
          fallbackColorKey={user?.id}
        />
        <span className="truncate">{name}</span>
      </span>
    </UserHoverCard>
  );
}

/**
 * Shared by the labels and the sorting; with a different name in either, the list would look out
 * of order.
 */
function guestName({ user, email }: CalendarEventGuest): string {
  return userDisplayName({ full_name: user?.full_name, email });
}

/**
 * toSorted returns a new array, so the event's own list, which belongs to the caller, keeps its
 * order. An in-place sort would change data while it is being drawn. localeCompare orders by the
 * rules of a language, so "anna" comes before "Bob", where comparing character codes would put the
 * capital first.
 */
function sortedGuests(guests: readonly CalendarEventGuest[]): CalendarEventGuest[] {
  return guests.toSorted((a, b) => guestName(a).localeCompare(guestName(b)));
}
