/*
 * Builds notification payloads, turns them into views and compares the fields that matter. The
 * cases cover when a meeting's card offers to join rather than to take notes, how times and empty
 * titles read, and what becomes of language codes and unknown kinds. The payloads are partly cast
 * to their types, so the compiler won't point out a field that the view starts to need.
 */
import { expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import type { NotificationItem, NotificationPayload } from "@/shared/bridge/payloads/meetings";
import { notificationCardView } from "./notification-card-view";

const ZOOM = { name: "us.zoom.xos", display_name: "Zoom", logo_url: "/zoom.svg", windows_name: [] };
const LINK = "https://northwind.zoom.us/j/1";

function cardOf(
  payload: NotificationPayload,
  change: Partial<NotificationItem> = {},
  uses24HourClock = true,
) {
  // The change is spread last, so a case can override a default, as isMicActive: true does below.
  const item = { ...payload, uuid: "1", isMicActive: false, ...change } as NotificationItem;
  return notificationCardView(item, uses24HourClock);
}

function eventCard(hangoutLink: string | undefined, title = "Planning"): NotificationPayload {
  // The times carry no offset, so they are read in the machine's own zone and 14:05 stays 14:05
  // wherever the tests run.
  const event = { id: "e", title, start_at: "2027-01-04T14:05:00", end_at: "2027-01-04T15:00:00" };
  const calendarEvent = { ...event, provider_data: { raw: { hangoutLink } } } as unknown as CalendarEvent;
  return { type: "incoming-calendar-event", calendarEvent };
}

test.each([
  ["held online", eventCard(LINK), {}, { buttonText: "Join", href: LINK }],
  ["that somebody is in already", eventCard(LINK), { isMicActive: true }, { buttonText: "Take notes" }],
  ["that an application told of", eventCard(LINK), { triggerProcess: ZOOM }, { buttonText: "Take notes" }],
  ["whose link is none", eventCard("javascript:alert(1)"), {}, { buttonText: "Take notes" }],
])("the card of a meeting %s offers the right thing", (_, payload, change, { buttonText, href }: View) => {
  const view = cardOf(payload, change);
  // Cases without an href expect undefined here, so a link that turns up beside "Take notes" fails
  // them.
  expect([view?.buttonText, view?.href]).toEqual([buttonText, href]);
});

interface View {
  readonly buttonText: string;
  readonly href?: string;
}

test("a meeting's time follows the viewer's clock, and one without a title has a name", () => {
  expect(cardOf(eventCard(LINK))?.subtitle).toBe("14:05 - 15:00");
  const card = cardOf(eventCard(LINK, ""), {}, false);
  expect([card?.title, card?.subtitle]).toEqual(["Untitled meeting", "2:05 PM - 3:00 PM"]);
});

test("languages have names, and a card of a later version shows nothing", () => {
  const type = "language-detection-suggestion";
  const card = cardOf({ type, detectedLanguage: "xx", currentLanguage: "en-GB" });
  // A code without a known name is shown in capitals, and the region of en-GB is left out.
  expect([card?.title, card?.subtitle]).toEqual(["Detected XX", "Transcription is set to English"]);
  expect(cardOf({ type: "later" } as unknown as NotificationPayload)).toBeNull();
});
