/*
 * Builds the cards that ask whether an event or a series should be deleted. Both go through
 * `deletion`, which picks the wording and the time line from `delete_scope`; the Google card adds
 * the place. What is shown comes from `event_reference`, and its fields are read-only whatever the
 * state of the card.
 */
import type { Node } from "@tiptap/pm/model";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createDateTimeFieldNode } from "@/shared/action-items/cards/nodes/fields";
import { eventPlace } from "./event-place";

const EVENT = "event_reference";

/** Takes an event or a whole series out of the calendar. Whoever was invited has heard of it then. */
export const googleEventDeletionCard = defineCard({
  icon: "google_calendar",
  allowUndo: false,
  parts: (card) => deletion(card, eventPlace(card, `${EVENT}.location`)),
});

export const outlookEventDeletionCard = defineCard({
  icon: "outlook",
  allowUndo: false,
  // The empty list leaves the time alone in its row.
  parts: (card) => deletion(card, []),
});

function deletion(card: CardFields, beside: readonly Node[]) {
  // Only the exact word "series" selects the whole series; a missing or different scope is worded
  // as a single event.
  const isSeries = card.value("delete_scope") === "series";
  const text = isSeries ? "Delete series" : "Delete event";
  // False for a single event, and an empty text for a series without a rule. Both are falsy, so
  // `deletion` then shows start and end: scope "series" with no `recur` gives "Delete series"
  // above the plain period.
  const recurrence = isSeries && card.read(`${EVENT}.recur`);
  return {
    header: { text },
    fields: [
      card.text(`${EVENT}.title`, { className: CARD_LOOK.title, readOnly: true }),
      card.row(recurrence ? howOften(card, recurrence) : period(card), ...beside),
    ],
    footer: { submitActionText: text },
  };
}

/**
 * Sets no mapped path, as the rule is only displayed.
 */
function howOften({ schema }: CardFields, recur: string): Node {
  return createDateTimeFieldNode(schema, { recur, tooltip: "Recurrence", readOnly: true });
}

/**
 * The explicit `readOnly` wins over the card's own, since `CardFields.period` falls back to that
 * only when none is given.
 */
function period(card: CardFields): Node {
  const paths = { start: `${EVENT}.start`, end: `${EVENT}.end` };
  return card.period(paths, { tooltip: "Date and time", readOnly: true });
}
