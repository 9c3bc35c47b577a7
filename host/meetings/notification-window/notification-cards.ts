import type { NotificationItem, NotificationPayload } from "@/shared/bridge/payloads/meetings";

/** More would cover what the user works on. */
const MAX_VISIBLE = 3;

export type NotificationType = NotificationPayload["type"];

/** The cards of the notification window: those in sight, front first, and those that wait for a place. */
export interface NotificationCards {
  readonly visible: readonly NotificationItem[];
  readonly queued: readonly NotificationItem[];
}

export const NO_CARDS: NotificationCards = { visible: [], queued: [] };

/** What a running recording asks goes before all else. */
const PRIORITY_TYPES: ReadonlySet<NotificationType> = new Set([
  "should-stop-recording",
  "recording-will-auto-stop",
  "recording-consent-reminder",
]);

/** Nobody loses the rest of a recording without having seen this. */
const isStopWarning = ({ type }: NotificationPayload) => type === "recording-will-auto-stop";

export function addCard({ visible, queued }: NotificationCards, card: NotificationItem): NotificationCards {
  if (isStopWarning(card)) {
    const cards = [card, ...visible];
    return { visible: cards.slice(0, MAX_VISIBLE), queued: [...cards.slice(MAX_VISIBLE), ...queued] };
  }
  const isFirst = PRIORITY_TYPES.has(card.type);
  const joined = (others: readonly NotificationItem[]) => {
    // Of a stack only the front card can be read.
    const start = isFirst ? others.findLastIndex(isStopWarning) + 1 : others.length;
    return others.toSpliced(start, 0, card);
  };
  if (visible.length < MAX_VISIBLE) return { visible: joined(visible), queued };
  return { visible, queued: joined(queued) };
}

/** Where there is one place, the newest card takes it, or waits until the warning has gone. */
export function replaceCard({ visible }: NotificationCards, card: NotificationItem): NotificationCards {
  const warning = visible.find(isStopWarning);
  if (!warning || isStopWarning(card)) return { visible: [card], queued: [] };
  return { visible: [warning], queued: [card] };
}

/** The calendar's card of a meeting stays until that ends, also where a call has told of the meeting before. */
export function repeatCard(
  { visible, queued }: NotificationCards,
  card: NotificationItem,
): NotificationCards {
  if (card.type !== "incoming-calendar-event" || card.triggerProcess) return { visible, queued };
  const { id } = card.calendarEvent;
  const planned = (other: NotificationItem): NotificationItem =>
    other.type === "incoming-calendar-event" && other.calendarEvent.id === id
      ? { ...other, triggerProcess: undefined }
      : other;
  return { visible: visible.map(planned), queued: queued.map(planned) };
}

/** Those that waited take the places that become free. */
export function removeCards(
  { visible, queued }: NotificationCards,
  isRemoved: (card: NotificationItem) => boolean,
): NotificationCards {
  const staying = visible.filter((card) => !isRemoved(card));
  const waiting = queued.filter((card) => !isRemoved(card));
  const free = MAX_VISIBLE - staying.length;
  return { visible: [...staying, ...waiting.slice(0, free)], queued: waiting.slice(free) };
}

/** A card about a meeting that only the microphone told of: it means nothing once that is free again. */
export function isDismissedByMicInactivity(card: NotificationPayload): boolean {
  if (card.type === "incoming-calendar-event") return card.triggerProcess !== undefined;
  return card.type === "microphone-became-active";
}

/** What a card says of the recording that runs is wrong once that has ended. */
export function isAboutOngoingRecording({ type }: NotificationPayload): boolean {
  return PRIORITY_TYPES.has(type) || type === "language-detection-suggestion";
}

/** What it tells of is that person's alone, and opens for nobody else. */
export function isOfSignedInAccount({ type }: NotificationPayload): boolean {
  return type === "incoming-calendar-event" || type === "meeting-notes-ready" || type === "push-notification";
}

/** Two cards of one key say the same. */
export function notificationDedupeKey(card: NotificationItem): string {
  switch (card.type) {
    case "incoming-calendar-event":
      return `calendar:${card.calendarEvent.id}`;
    case "microphone-became-active":
      return `microphone:${card.triggerProcess.name}`;
    case "should-stop-recording":
    case "recording-will-auto-stop":
    case "recording-consent-reminder":
      return card.type;
    case "language-detection-suggestion":
      return `language:${card.detectedLanguage}:${card.currentLanguage}`;
    case "meeting-notes-ready":
      return `meeting-notes:${card.canvasId}:${card.chatId}`;
    case "push-notification":
      return `push:${card.uuid}`;
    default:
      throw new Error(`Unhandled notification type: ${JSON.stringify(card)}`);
  }
}
