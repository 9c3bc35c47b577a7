/*
 * Maps a notification to the texts, icons and link that its card shows, with one case for each
 * kind. It is a pure function of the item and the clock setting, so it can be tested without
 * rendering. Meeting cards get their button from a helper that chooses between joining and taking
 * notes. What a press does is decided elsewhere by the same item type, so a new kind needs a case
 * in both places.
 */
import { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";
import type { NotificationItem } from "@/shared/bridge/payloads/meetings";
import { resolveMeetingLink } from "@/shared/meetings/meeting-link";
import { languageName } from "./language-name";

/** What a card shows. */
export interface NotificationCardView {
  readonly title: string;
  readonly subtitle: string;
  readonly buttonText: string;
  /**
   * Set only for a recording that is about to stop: there the main button lets it go on and this
   * one ends it.
   */
  readonly secondaryButtonText?: string;
  readonly ctaIcon?: "korvel" | { readonly conferencingSystem: string | null };
  /** The page that the main button opens. */
  readonly href?: string;
  readonly notificationIcon: "korvel" | "calendar" | { readonly logoUrl: string };
  /**
   * True for the two kinds whose button starts notes. The card also relies on it to tell whether
   * the button should go once the meeting is being recorded.
   */
  readonly allowLanguageSelection: boolean;
}

/** Nothing for a card of a kind that this version doesn't know. */
export function notificationCardView(
  item: NotificationItem,
  uses24HourClock: boolean,
): NotificationCardView | null {
  // Shared by the cases that offer no language. It is spread first, so a case can still replace a
  // field, and "as const" keeps the icon a literal as the view's type demands.
  const korvel = { notificationIcon: "korvel", allowLanguageSelection: false } as const;
  switch (item.type) {
    case "incoming-calendar-event":
      return {
        title: item.calendarEvent.title || "Untitled meeting",
        subtitle: timeRange(item.calendarEvent, uses24HourClock),
        notificationIcon: "calendar",
        allowLanguageSelection: true,
        ...calendarButton(item),
      };
    case "microphone-became-active":
      return {
        title: "Meeting detected",
        subtitle: item.triggerProcess.display_name,
        buttonText: "Take notes",
        ctaIcon: "korvel",
        notificationIcon: { logoUrl: item.triggerProcess.logo_url },
        allowLanguageSelection: true,
      };
    case "should-stop-recording":
      return {
        ...korvel,
        title: "Still in the meeting?",
        subtitle: "Stop recording if the meeting has ended",
        buttonText: "Stop",
      };
    case "recording-will-auto-stop":
      return {
        ...korvel,
        title: "Recording will stop",
        subtitle: "Microphone isn't in use",
        buttonText: "Continue",
        secondaryButtonText: "Stop now",
      };
    case "recording-consent-reminder":
      return {
        ...korvel,
        title: "Korvel is transcribing your meeting",
        subtitle: "Make sure participants know you're recording",
        buttonText: "Got it",
      };
    case "language-detection-suggestion":
      return {
        ...korvel,
        title: `Detected ${languageName(item.detectedLanguage)}`,
        subtitle: `Transcription is set to ${languageName(item.currentLanguage)}`,
        buttonText: "Switch",
        ctaIcon: "korvel",
      };
    case "meeting-notes-ready":
      return {
        ...korvel,
        title: "Meeting notes are ready",
        subtitle: "Review your summary in Korvel",
        buttonText: "Open",
      };
    case "push-notification":
      return { ...korvel, title: item.title, subtitle: item.body ?? "", buttonText: "Open" };
    default:
      return null;
  }
}

type CalendarItem = Extract<NotificationItem, { type: "incoming-calendar-event" }>;

/** Whoever is in a call already has joined. */
function calendarButton({ calendarEvent, triggerProcess, isMicActive }: CalendarItem) {
  const { link, system } = resolveMeetingLink(calendarEvent);
  // Joining is offered only with a link, no triggering process and an idle microphone. Any one of
  // these failing leaves out href, and the button then starts notes without opening a page.
  if (!link || triggerProcess || isMicActive) return { buttonText: "Take notes", ctaIcon: "korvel" } as const;
  return { buttonText: "Join", ctaIcon: { conferencingSystem: system }, href: link };
}

function timeRange({ start_at, end_at }: CalendarEvent, uses24HourClock: boolean): string {
  // An event from 14:05 to 15:00 reads "14:05 - 15:00" with the first format and "2:05 PM - 3:00
  // PM" with the second.
  const format = uses24HourClock ? "HH:mm" : "h:mm a";
  return [start_at, end_at].map((time) => DateTime.fromISO(time).toFormat(format)).join(" - ");
}
