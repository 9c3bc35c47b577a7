import type { CalendarEvent } from "@/api/types";
import type { Log } from "@/host/logging/log";
import type { NotificationWindow } from "@/host/meetings/notification-window/notification-window";
import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import { isOngoingOrUpcoming, type TimedEvent } from "./calendar-events";

/** Time enough to read the card and join. */
const SHOWN_BEFORE_START_MS = 10_000;

export interface EventCardsOptions {
  readonly clock: HostClock;
  readonly log: Log;
  readonly notificationWindow: Pick<NotificationWindow, "show" | "dismissCalendarEventNotification">;
}

/** Shows a card right before each event begins, and takes it away when the event ends. */
export class EventCards {
  readonly #options: EventCardsOptions;
  #waiting: Unsubscribe[] = [];
  /** Of the events whose cards were shown: what will take them away. */
  readonly #closing = new Map<CalendarEvent["id"], Unsubscribe>();
  /** Nobody wants to be told of an event twice, whatever happens to the calendar meanwhile. */
  readonly #shown = new Set<CalendarEvent["id"]>();

  constructor(options: EventCardsOptions) {
    this.#options = options;
  }

  /** In place of what was scheduled before. Cards in sight stay. */
  schedule(events: readonly TimedEvent[]): void {
    const { clock } = this.#options;
    this.#cancelWaiting();
    this.#waiting = events
      .filter(({ event }) => !this.#shown.has(event.id))
      .map((timed) => {
        const delay = timed.start - SHOWN_BEFORE_START_MS - clock.now();
        return clock.after(Math.max(0, delay), () => this.#show(timed));
      });
  }

  /** Also takes away the cards in sight: their calendar is nobody's any more. */
  clear(): void {
    this.#cancelWaiting();
    for (const [id, cancel] of this.#closing) {
      cancel();
      this.#options.notificationWindow.dismissCalendarEventNotification(id);
    }
    this.#closing.clear();
  }

  #cancelWaiting(): void {
    for (const cancel of this.#waiting) cancel();
    this.#waiting = [];
  }

  #show(timed: TimedEvent): void {
    const { clock, log, notificationWindow } = this.#options;
    const { event } = timed;
    // The machine may have slept through it.
    if (!isOngoingOrUpcoming(timed, clock.now())) {
      log.info("Skipping stale calendar event notification", { eventId: event.id });
      return;
    }
    this.#shown.add(event.id);
    notificationWindow.show({ type: "incoming-calendar-event", calendarEvent: event });
    this.#scheduleClose(timed);
  }

  #scheduleClose({ event, end }: TimedEvent): void {
    const { clock, log, notificationWindow } = this.#options;
    this.#closing.get(event.id)?.();
    const cancel = clock.after(Math.max(0, end - clock.now()), () => {
      this.#closing.delete(event.id);
      log.info("Closing calendar event notification at event end time", { eventId: event.id });
      notificationWindow.dismissCalendarEventNotification(event.id);
    });
    this.#closing.set(event.id, cancel);
  }
}
