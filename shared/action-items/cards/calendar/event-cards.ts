/*
 * Builds the cards for creating or changing an event in Google Calendar or Outlook, and one that
 * leads to the calendar for scheduling. Each `parts` function receives a `CardFields` over the
 * item's action and returns header, fields and footer, which `defineCard` turns into a descriptor.
 * Whether the action holds `event_reference` decides between creating and updating, and the
 * wording, the diff button, the undo rule and the values to compare with follow from it. The
 * helpers at the end are shared, so a change to one of them shows on more than one card.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { eventPlace } from "./event-place";

const PERIOD = { start: "start", end: "end", recur: "recur" };
/**
 * Has no `recur`, because `CardFields.period` reads only the start and end of a reference.
 */
const PERIOD_NOW = { start: "event_reference.start", end: "event_reference.end" };

/** Makes an event, or changes the one that the action refers to. */
export const googleEventCard = defineCard({
  icon: "google_calendar",
  // An update gives false here, yet the footer still shows Undo for a rejected item or one with
  // `display_allow_undo`.
  allowUndo: ({ action }) => !action.event_reference,
  parts: (card) => {
    const isUpdate = isEventUpdate(card);
    // The header link takes the result's address first and falls back to that of the referenced
    // event. The place works likewise: an update that gives no `location` of its own shows the one
    // from `event_reference`.
    return {
      header: {
        text: eventAction(card),
        href: firstAddress(card.item.result?.url, card.value("event_reference.url")),
      },
      fields: [
        ...whatAndWho(card),
        card.row(period(card), ...eventPlace(card, "location", "event_reference.location")),
        description(card),
      ],
      footer: {
        submitActionText: isUpdate ? "Update in Google Calendar" : "Create in Google Calendar",
        allowViewDiff: isUpdate,
      },
    };
  },
});

/** Leads to the calendar, where people look for a time themselves. */
export const googleSchedulingCard = defineCard({
  icon: "google_calendar",
  allowUndo: false,
  parts: (card) => ({
    header: { text: "Schedule event" },
    fields: [...whatAndWho(card), period(card), description(card)],
    footer: { submitActionText: "Open in Google Calendar" },
  }),
});

/**
 * Unlike the Google card it has no header link and no place beside the time, and its submit button
 * repeats the header's words.
 */
export const outlookEventCard = defineCard({
  icon: "outlook",
  allowUndo: ({ action }) => !action.event_reference,
  parts: (card) => ({
    header: { text: eventAction(card) },
    fields: [...whatAndWho(card), period(card), description(card)],
    footer: { submitActionText: eventAction(card), allowViewDiff: isEventUpdate(card) },
  }),
});

/**
 * Any object under `event_reference` counts, even one without fields; null or a missing value
 * means a new event.
 */
function isEventUpdate(card: CardFields): boolean {
  return Boolean(card.value("event_reference"));
}

function eventAction(card: CardFields): string {
  return isEventUpdate(card) ? "Update event" : "Create event";
}

/**
 * The guests' `reference` has three states. A new event gives undefined, so there is nothing to
 * compare with. An update gives the present guests, or null where the event names none, which
 * `multiSelect` turns into an empty list, so the comparison still takes place.
 */
function whatAndWho(card: CardFields): readonly Node[] {
  return [
    card.title("title", "Title"),
    card.row(
      card.multiSelect("guest_emails", {
        list: "korvel/emails",
        takesOthers: true,
        emptyLabel: "Attendees",
        tooltip: "Attendees",
        reference: isEventUpdate(card) ? (card.value("event_reference.guest_emails") ?? null) : undefined,
      }),
    ),
  ];
}

function period(card: CardFields): Node {
  // Without a reference both comparison times stay undefined; with one, a time that can't be read
  // becomes null.
  return card.period(PERIOD, {
    tooltip: "Date and time",
    reference: isEventUpdate(card) ? PERIOD_NOW : undefined,
  });
}

function description(card: CardFields): Node {
  return card.text("description", {
    placeholder: "Add a description...",
    className: CARD_LOOK.muted,
    allowLineBreaks: true,
  });
}
