/*
 * Checks the calendar cards for creating, scheduling, updating and deleting events. Small helpers
 * build the actions from shared event constants, and the tests look at the frame of a card, at its
 * date field and at the action read back from it. The presence of an event reference separates an
 * update from a creation, so the helpers take care over when it is set.
 */
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardFrame, cardParts, changeField, fieldFor } from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";

type Action = ActionItem["action"];

const CALENDAR = "https://calendar.example";
const EVENT = { title: "Numbers", start: "2027-01-19T10:00:00Z", end: "2027-01-19T11:00:00Z", recur: null };
/**
 * The event as it already stands in the calendar. Its address differs from that of an accepted
 * result, so a test can tell which of the two a header uses.
 */
const NOW = { ...EVENT, url: `${CALENDAR}/numbers`, guest_emails: ["ben@northwind.example"] };
const SERIES = { ...NOW, recur: "RRULE:FREQ=WEEKLY;BYDAY=MO" };
const ACCEPTED = { result: { status: "accepted", url: `${CALENDAR}/made` } } as const;

/**
 * Without a reference the key is left out altogether instead of being set to undefined.
 */
const event = (type: string, event_reference?: Record<string, unknown>): Action => ({
  type,
  ...EVENT,
  ...(event_reference && { event_reference }),
});
const deletion = (delete_scope: string, event_reference: Record<string, unknown>): Action => ({
  type: "google_calendar_event_delete",
  delete_scope,
  event_reference,
});

// The accepted update has two addresses to choose from, and the one of the result must win:
// “made”, not “numbers”. Deletions are all given the same series, so only their scope accounts for
// the different names and buttons.
test.each<[string, string | undefined, readonly string[], Action, Partial<ActionItem>?]>([
  ["Create event", undefined, ["Reject", "Create in Google Calendar"], event("google_calendar_event")],
  ["Create event", `${CALENDAR}/made`, ["Undo", "Undo"], event("google_calendar_event"), ACCEPTED],
  [
    "Update event",
    `${CALENDAR}/numbers`,
    ["View diff", "Reject", "Update in Google Calendar"],
    event("google_calendar_event", NOW),
  ],
  ["Update event", `${CALENDAR}/made`, [], event("google_calendar_event", NOW), ACCEPTED],
  [
    "Schedule event",
    undefined,
    ["Reject", "Open in Google Calendar"],
    event("google_calendar_event_schedule"),
  ],
  ["Create event", undefined, ["Reject", "Create event"], event("outlook_calendar_event")],
  ["Update event", undefined, ["View diff", "Reject", "Update event"], event("outlook_calendar_event", NOW)],
  ["Delete event", undefined, ["Reject", "Delete event"], deletion("event", SERIES)],
  ["Delete series", undefined, ["Reject", "Delete series"], deletion("series", SERIES)],
])("a card is called “%s”, leads to %s and offers %j", (name, link, buttons, action, more) => {
  expect(cardFrame(buildTestCard(action, more))).toEqual({ name, link, buttons });
});

// The rule of repetition is shown only when a whole series goes and its rule is known. The second
// row has a null rule and falls back to the start date; the third has a rule, but deletes one
// event and so must hide it.
test.each([
  ["a series by how often it is", deletion("series", SERIES), { startDateTime: null, recur: SERIES.recur }],
  ["a series of which that isn't known by its dates", deletion("series", NOW), { startDateTime: NOW.start }],
  ["one event by its dates", deletion("event", SERIES), { startDateTime: NOW.start, recur: null }],
])("a deletion shows %s, and nobody changes what is deleted", (_, action, date) => {
  const card = buildTestCard(action);
  // Matching against a list of one also demands that the card has exactly one date field.
  expect(cardParts(card, "zr_date_time").map(({ attrs }) => attrs)).toMatchObject([
    { ...date, readOnly: true },
  ]);
  expect(fieldFor(card, "event_reference.title")?.readOnly).toBe(true);
  // Reading the card back must return the very action it was built from, with nothing added by the
  // read-only fields.
  expect(rebuildActionItemFromFields(card)?.action).toEqual(action);
});

test("an event takes an address that no list has", () => {
  const card = buildTestCard(event("google_calendar_event"));
  expect(fieldFor(card, "guest_emails")).toMatchObject({ emptyLabel: "Attendees", allowCustomOptions: true });
  // Stands for an option typed in by hand. Its key is what must arrive in the action, as a plain
  // string in the list of guests.
  const typed = { key: "eva@kestrel.example", label: "eva@kestrel.example" };
  const invited = changeField(card, "guest_emails", { selectedOptions: [typed] });
  expect(rebuildActionItemFromFields(invited)?.action).toEqual({
    ...event("google_calendar_event"),
    guest_emails: [typed.key],
  });
});
