/*
 * Keeps a timed copy of the signed-in user's calendar, and feeds the cards, the menu bar and the
 * pages from it. Messages from pages supply the user and the connection; once both are known, a
 * sync runs at once and then every five minutes, or sooner after waking or unlocking. One request
 * is open at a time within a generation, and stopping raises the generation so that late answers
 * are dropped. Lookups for a recording or a call read the stored events and make no request.
 */
import type { CalendarEvent, CurrentUser } from "@/api/types";
import type { Accounts } from "@/host/accounts/accounts";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { MeetingPreferences } from "@/host/meetings/preferences/meeting-preferences";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import { MINUTE_MS } from "@/shared/durations";
import {
  findClosestCalendarEvent,
  findCurrentOrNextCalendarEvent,
  isRelevant,
  startOfDay,
  type TimedEvent,
  timedEvents,
} from "./calendar-events";
import { EventCards, type EventCardsOptions } from "./event-cards";

const SYNC_INTERVAL_MS = 5 * MINUTE_MS;
/** Waking and unlocking come one after the other. */
const RESYNC_MIN_GAP_MS = 30_000;
const DAYS_AHEAD = 7;
const PAGE_SIZE = 50;
/** There is no calendar to read, which is no fault. */
const UNAVAILABLE_CODES: readonly unknown[] = [
  "calendar_not_connected",
  "google_calendar_not_activated",
  "outlook_calendar_credentials_invalid",
  "outlook_mailbox_not_enabled",
];

/**
 * The cards' clock is left out because the constructor takes it from the platform.
 */
export interface CalendarSyncOptions extends Omit<EventCardsOptions, "clock"> {
  readonly platform: Pick<Platform, "clock" | "power">;
  readonly bridge: Pick<HostBridge, "listen" | "sendToAllAppWindows">;
  readonly client: Pick<MainApiClient, "GET">;
  readonly accounts: Pick<Accounts, "onActiveAccountChange">;
  readonly preferences: Pick<MeetingPreferences, "getShowNonMeetingEvents">;
  readonly menuBarTray: { setUpcomingMeetings(events: readonly CalendarEvent[]): void };
}

/** Follows the signed-in user's calendar, so that the client knows of a meeting before it begins. */
export class CalendarSync {
  readonly #options: CalendarSyncOptions;
  readonly #cards: EventCards;
  /**
   * Replaced as a whole by each successful sync and emptied by #stop; a failed sync leaves it as
   * it was.
   */
  #events: readonly TimedEvent[] = [];
  #isConnected = false;
  #user: Pick<CurrentUser, "id" | "email"> | undefined;
  /**
   * Set by successful syncs alone, so after a failure a wake-up isn't held back by the failed
   * attempt.
   */
  #lastSyncAt = 0;
  #isInFlight = false;
  /** What is being read may be older than the change that this came for. */
  #isAskedAgain = false;
  /** Raised when the calendar is another one: an answer that was asked for before counts no more. */
  #generation = 0;
  #cancelPeriodic: Unsubscribe | undefined;

  constructor(options: CalendarSyncOptions) {
    this.#options = options;
    this.#cards = new EventCards({ ...options, clock: options.platform.clock });
  }

  /** Called once. The first sync waits until pages have told of a user and a calendar. */
  startCalendarSync(): void {
    const { platform, bridge, accounts, log } = this.#options;
    bridge.listen("calendar-connected", () => {
      this.#isConnected = true;
      this.#start();
    });
    bridge.listen("calendar-disconnected", () => {
      this.#isConnected = false;
      this.#stop();
    });
    bridge.listen("user-loaded", (user) => {
      // Each new window knows nobody until its page has asked. Sign-outs are heard of below.
      if (!user) return;
      // Another user's events and cards must go before the new user is set. The same user
      // reloading keeps them.
      if (this.#user?.id !== user.id) this.#stop();
      this.#user = user;
      if (this.#isConnected) this.#start();
    });
    // Every page loads anew then, and tells of its user and calendar again.
    accounts.onActiveAccountChange(() => {
      this.#user = undefined;
      this.#isConnected = false;
      this.#stop();
    });
    platform.power.on("resume", () => this.#syncAgain("resume"));
    platform.power.on("unlock-screen", () => this.#syncAgain("unlock-screen"));
    log.info("Calendar sync waits for a calendar connection");
  }

  /**
   * An arrow function, so that it keeps its `this` when handed on as a plain callback.
   */
  findClosestCalendarEvent = (withinMinutes: number): CalendarEvent | undefined =>
    findClosestCalendarEvent(this.#events, withinMinutes, this.#user?.email, this.#now());

  findCurrentOrNextCalendarEvent = (): CalendarEvent | undefined =>
    findCurrentOrNextCalendarEvent(this.#events, this.#viewer(), this.#now());

  #start(): void {
    const { platform, log } = this.#options;
    if (!this.#isConnected || !this.#user) {
      log.debug("Calendar sync not started", {
        isConnected: this.#isConnected,
        hasUser: Boolean(this.#user),
      });
      return;
    }
    // Start can be called repeatedly. Without this, each call would leave one more timer running.
    this.#cancelPeriodic?.();
    void this.#syncCalendarEvents();
    this.#cancelPeriodic = platform.clock.every(SYNC_INTERVAL_MS, () => void this.#syncCalendarEvents());
  }

  #stop(): void {
    this.#cancelPeriodic?.();
    this.#cancelPeriodic = undefined;
    // Requests still open compare their own number with this one and drop their answer.
    this.#generation += 1;
    // The old request may still be open. Were this left true, the next user's first sync would
    // just be put off, and the old one no longer clears it.
    this.#isInFlight = false;
    this.#isAskedAgain = false;
    this.#events = [];
    this.#cards.clear();
    this.#options.menuBarTray.setUpcomingMeetings([]);
  }

  #syncAgain(reason: string): void {
    // Twenty seconds after a successful sync this is skipped; after forty it goes ahead.
    const isRecent = this.#now() - this.#lastSyncAt < RESYNC_MIN_GAP_MS;
    if (this.#isInFlight || isRecent) return;
    this.#options.log.debug("Syncing calendar events again", { reason });
    // Goes through #start, which checks for a user and a connection and begins the five minutes
    // anew.
    this.#start();
  }

  async #syncCalendarEvents(): Promise<void> {
    if (this.#isInFlight) {
      // However many ask during one request, a single further sync follows it.
      this.#isAskedAgain = true;
      return;
    }
    this.#isInFlight = true;
    const generation = this.#generation;
    try {
      await this.#fetchEvents(generation);
    } catch (error) {
      this.#options.log.error("Unexpected error during calendar events sync", error);
    }
    // After a stop the flags belong to a newer sync, so an outdated one must leave them alone.
    if (generation !== this.#generation) return;
    this.#isInFlight = false;
    if (!this.#isAskedAgain) return;
    this.#isAskedAgain = false;
    await this.#syncCalendarEvents();
  }

  async #fetchEvents(generation: number): Promise<void> {
    const { client, log, bridge, menuBarTray } = this.#options;
    // From local midnight today to the last millisecond of the seventh day after: the midnight
    // eight days on, less one. Both are sent in UTC.
    const query = {
      time_min: new Date(startOfDay(this.#now())).toISOString(),
      time_max: new Date(startOfDay(this.#now(), DAYS_AHEAD + 1) - 1).toISOString(),
      size: PAGE_SIZE,
    };
    const { data: page, error } = await client.GET("/calendar/events", { params: { query } });
    // Has to come right after the wait, before anything is stored or shown, or one user's events
    // could reach another.
    if (generation !== this.#generation) {
      log.info("Dropping calendar events synced for a previous account");
      return;
    }
    // Returns with the earlier events, cards and menu bar untouched, so a passing failure takes
    // nothing away.
    if (!page) {
      const code = error?.code;
      if (UNAVAILABLE_CODES.includes(code)) {
        log.info("Skipping calendar events sync because the calendar provider is unavailable", { code });
      } else log.error("Calendar events API call failed", { error });
      return;
    }
    this.#lastSyncAt = this.#now();
    if (page.data.length === 0) log.info("No calendar events to schedule");
    this.#events = timedEvents(page.data);
    bridge.sendToAllAppWindows("calendar-events-synced", page);
    // The menu bar gets the page as it came, including events that are muted, declined or without
    // readable times.
    menuBarTray.setUpcomingMeetings(page.data);
    const viewer = this.#viewer();
    // Runs for an empty list as well. Muted events are left out here but stay in #events, so the
    // lookups can still find them.
    this.#cards.schedule(
      this.#events.filter(
        (timed) =>
          !timed.event.user_preferences?.mute_notifications && isRelevant(timed, viewer, this.#now()),
      ),
    );
  }

  /**
   * Built anew for each use, so a changed preference counts from the next lookup or sync.
   */
  #viewer() {
    const showNonMeetingEvents = this.#options.preferences.getShowNonMeetingEvents();
    return { email: this.#user?.email, showNonMeetingEvents };
  }

  #now(): number {
    return this.#options.platform.clock.now();
  }
}
