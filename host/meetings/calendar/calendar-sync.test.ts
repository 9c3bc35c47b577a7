/*
 * Runs CalendarSync against a memory platform whose clock the tests move by hand, with a fake
 * service, bridge, account list, tray and card window. Tests change `state` to decide what the
 * next request returns, speak as pages through `say`, and read the outcome from the recorded
 * cards, menu bar lists and queries. Signing in sends the user first and the calendar's connection
 * second; a sync needs both.
 */
import { expect, it } from "vitest";
import type { CalendarEvent } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { MINUTE_MS, SECOND_MS } from "@/shared/durations";
import { CalendarSync } from "./calendar-sync";

/**
 * The address has a capital here, but small letters and a leading space in `answering`. Guests are
 * matched only if both spellings are brought to one form.
 */
const ANA = { id: "ana", email: "Ana@northwind.example" };
const BEN = { id: "ben", email: "ben@northwind.example" };
const CLARA = { email: "clara@northwind.example" };

type Answer = { data?: { data: CalendarEvent[]; page_info: object }; error?: { code: string } };

/** A machine on which Ana is signed in. Her calendar holds what `state.events` says at each sync. */
function start(events: (now: number) => CalendarEvent[] = () => []) {
  const platform = createMemoryPlatform();
  const { clock } = platform;
  const log = recordingLog();
  const state = {
    events: events(clock.now()),
    code: undefined as string | undefined,
    showsOthers: false,
    /** Given: the next answer waits for it. */
    delay: undefined as Promise<void> | undefined,
  };
  // Ids of the cards in sight: showing adds one and dismissing removes it, so an id appearing
  // twice would mean a card shown twice.
  const cards: string[] = [];
  // One entry for each time the menu bar was set, so the last entry is what it shows now.
  const menuBar: string[][] = [];
  const queries: { time_min: string; time_max: string; size: number }[] = [];
  const sent: unknown[] = [];
  const listeners = new Map<string, (payload?: unknown) => void>();
  const accountListeners: (() => void)[] = [];
  const sync = new CalendarSync({
    platform,
    log,
    bridge: {
      listen: ((channel: string, listener: (payload?: unknown) => void) => {
        listeners.set(channel, listener);
        return () => {};
      }) as unknown as HostBridge["listen"],
      sendToAllAppWindows: (channel, ..._page) => void sent.push(channel),
    },
    client: {
      GET: (async (
        _: string,
        { params }: { params: { query: (typeof queries)[number] } },
      ): Promise<Answer> => {
        queries.push(params.query);
        // Read when the request is made, not when it is answered. A delayed answer therefore
        // carries the old events, even if a test changes them meanwhile.
        const { events: data, code, delay } = state;
        // Cleared at once, so that just this request waits and later ones are answered without
        // delay.
        state.delay = undefined;
        await delay;
        return code ? { error: { code } } : { data: { data, page_info: {} } };
      }) as never,
    },
    accounts: {
      onActiveAccountChange(listener) {
        accountListeners.push(listener);
        return () => {};
      },
    },
    preferences: { getShowNonMeetingEvents: () => state.showsOthers },
    menuBarTray: { setUpcomingMeetings: (shown) => void menuBar.push(shown.map(({ id }) => id)) },
    notificationWindow: {
      show: (card) => void cards.push(card.type === "incoming-calendar-event" ? card.calendarEvent.id : ""),
      dismissCalendarEventNotification(id) {
        // Reports whether a card was there to remove.
        const index = cards.indexOf(id);
        if (index >= 0) cards.splice(index, 1);
        return index >= 0;
      },
    },
  });
  sync.startCalendarSync();
  const say = async (channel: string, payload?: unknown) => {
    listeners.get(channel)?.(payload);
    // Moves no time, but gives the sync that the message started a chance to finish before the
    // test looks.
    await clock.advance(0);
  };
  return {
    ...{ platform, clock, log, state, cards, menuBar, queries, sent, sync, say },
    // On a fresh start the user alone sets off nothing; the connection that follows does. In a
    // later call both messages ask for a sync.
    async signIn(user: typeof ANA = ANA) {
      await say("user-loaded", user);
      await say("calendar-connected");
    },
    async changeAccount() {
      for (const listener of accountListeners) listener();
      await clock.advance(0);
    },
  };
}

/** A meeting of Clara with Ana. */
function event(id: string, start: number, changes: Partial<CalendarEvent> = {}, minutes = 30): CalendarEvent {
  const start_at = new Date(start).toISOString();
  const end_at = new Date(start + minutes * MINUTE_MS).toISOString();
  const guests = [CLARA, answering("needsAction")];
  return { id, provider: "google", guests, start_at, end_at, ...changes };
}

function answering(response_status: string) {
  return { email: " ana@northwind.example", response_status };
}

it("shows a card ten seconds before an event, once, and takes it away at the end", async () => {
  const { clock, state, cards, signIn } = start((now) => [event("weekly", now + 4 * MINUTE_MS)]);
  await signIn();
  // The event begins at 4:00, so its card is due at 3:50. This stops at 3:49, and one second more
  // brings the card.
  await clock.advance(4 * MINUTE_MS - 11 * SECOND_MS);
  expect(cards).toEqual([]);
  await clock.advance(SECOND_MS);
  expect(cards).toEqual(["weekly"]);
  // Moved to a later hour, it is neither told of again nor kept in sight for longer.
  state.events = [event("weekly", clock.now() + 10 * MINUTE_MS)];
  // The card came at 3:50 and the event was first to end at 34:00. This reaches 33:59, when the
  // card must still be there; the next second removes it, although the moved event would run until
  // 43:50.
  await clock.advance(30 * MINUTE_MS + 9 * SECOND_MS);
  expect(cards).toEqual(["weekly"]);
  await clock.advance(SECOND_MS);
  expect(cards).toEqual([]);
});

it("shows at once what was changed while the calendar was being read", async () => {
  const { state, menuBar, signIn, say } = start((now) => [event("weekly", now)]);
  let answer = () => {};
  state.delay = new Promise((resolve) => {
    answer = resolve;
  });
  await signIn();
  state.events = [];
  // The first request is still open with the old list. This message must lead to another read
  // after it, or the menu bar would keep "weekly".
  await say("calendar-connected");
  answer();
  await say("calendar-connected");
  expect(menuBar.at(-1)).toEqual([]);
});

it("keeps its cards when another window opens, whose page knows nobody at first", async () => {
  const { cards, menuBar, signIn, say } = start((now) => [event("weekly", now)]);
  await signIn();
  // A null user is no sign-out, so neither the cards nor the menu bar may change.
  await say("user-loaded", null);
  expect([cards, menuBar.at(-1)]).toEqual([["weekly"], ["weekly"]]);
  // The same user again causes a new sync but no reset, and the event's card must not be shown a
  // second time.
  await signIn();
  expect([cards, menuBar.at(-1)]).toEqual([["weekly"], ["weekly"]]);
});

it.each([
  { name: "starts in five seconds", changes: {}, isShown: true },
  { name: "is muted", changes: { user_preferences: { mute_notifications: true } }, isShown: false },
  { name: "was declined", changes: { guests: [CLARA, answering("declined")] }, isShown: false },
  { name: "has no guests", changes: { guests: [] }, isShown: false },
  { name: "has no guests, where those count too", changes: { guests: [] }, showsOthers: true, isShown: true },
  { name: "lasts all day", changes: { period: { type: "full_day" } }, isShown: false },
  { name: "has no time", changes: { start_at: "soon" }, isShown: false },
] as const)("an event that $name is shown: $isShown", async ({ changes, isShown, ...given }) => {
  // Five seconds is less than the ten seconds' notice, so a card that is due has to come at once.
  const { clock, state, cards, signIn } = start((now) => [
    event("it", now + 5 * SECOND_MS, changes as Partial<CalendarEvent>),
  ]);
  // Set before signing in, because the preference is read while the answer is handled.
  state.showsOthers = "showsOthers" in given;
  await signIn();
  // The event runs for 30 minutes, so a card that was shown is still in sight after one.
  await clock.advance(MINUTE_MS);
  expect(cards).toEqual(isShown ? ["it"] : []);
});

it("reads today and the next seven days every five minutes, and again when the machine wakes", async () => {
  const { platform, clock, queries, menuBar, sent, signIn, say } = start((now) => [event("weekly", now)]);
  // A connection without a user must not lead to a request.
  await say("calendar-connected");
  expect(queries).toEqual([]);
  await signIn();
  const { time_min = "", time_max = "", size } = queries[0] ?? {};
  const [from, to] = [new Date(time_min), new Date(time_max)];
  expect([from.getHours(), from.getDate(), size]).toEqual([0, new Date(clock.now()).getDate(), 50]);
  // The range ends one millisecond before the midnight after the seventh day, hence 23:59.
  expect([to.getHours(), to.getMinutes(), to.getDate()]).toEqual([23, 59, from.getDate() + 7]);
  expect([menuBar.at(-1), sent.at(-1)]).toEqual([["weekly"], "calendar-events-synced"]);

  // The calendar was connected before the user came, so both messages of `signIn` asked for a
  // sync. Counting starts from here.
  const syncs = queries.length;
  // Twenty seconds after a sync a wake-up is ignored, as the gap has to be 30. At forty seconds
  // the unlock gets through and restarts the five minutes, so the next ten minutes add two more
  // syncs: three in all.
  await clock.advance(20 * SECOND_MS);
  platform.power.emit("resume", undefined);
  expect(queries).toHaveLength(syncs);
  await clock.advance(20 * SECOND_MS);
  platform.power.emit("unlock-screen", undefined);
  expect(queries).toHaveLength(syncs + 1);
  await clock.advance(10 * MINUTE_MS);
  expect(queries).toHaveLength(syncs + 3);
});

it("keeps what it knows when the service fails, and empties the menu bar with the calendar", async () => {
  const { clock, state, cards, menuBar, log, signIn } = start((now) => [
    event("weekly", now + 12 * MINUTE_MS),
  ]);
  await signIn();
  // A calendar that isn't connected is an expected answer and must not be logged as an error;
  // "internal" below must be, once.
  state.code = "calendar_not_connected";
  await clock.advance(5 * MINUTE_MS);
  expect(log.lines.filter(({ level }) => level === "error")).toEqual([]);
  state.code = "internal";
  await clock.advance(5 * MINUTE_MS);
  expect(log.lines.filter(({ level }) => level === "error")).toHaveLength(1);
  // Minute 12, when the event begins. Both later syncs failed, so its card comes from the schedule
  // made at sign-in.
  await clock.advance(2 * MINUTE_MS);
  expect([cards, menuBar.at(-1)]).toEqual([["weekly"], ["weekly"]]);
  Object.assign(state, { code: undefined, events: [] });
  // Passes the sync at minute 15, which succeeds with an empty list and so clears the menu bar.
  await clock.advance(5 * MINUTE_MS);
  expect(menuBar.at(-1)).toEqual([]);
});

it("forgets a calendar with its account, and what was still being read of it", async () => {
  const { clock, state, cards, menuBar, sync, signIn, changeAccount } = start((now) => [
    event("running", now),
    event("soon", now + 2 * MINUTE_MS),
  ]);
  await signIn();
  await clock.advance(0);
  expect(cards).toEqual(["running"]);
  let answer = () => {};
  state.delay = new Promise((resolve) => {
    answer = resolve;
  });
  // Ana's request is now open and waiting, holding "running" and "soon".
  await signIn();
  await changeAccount();
  // Everything goes at the change itself, without waiting for the open request.
  expect([cards, menuBar.at(-1), sync.findClosestCalendarEvent(5)]).toEqual([[], [], undefined]);

  state.events = [event("bens", clock.now() + 3 * MINUTE_MS)];
  await signIn(BEN);
  // Ana's answer arrives after Ben has signed in and has to be dropped. By minute 4 a card for
  // "soon" would have been due, yet just Ben's may appear.
  answer();
  await clock.advance(4 * MINUTE_MS);
  expect([cards, menuBar.at(-1)]).toEqual([["bens"], ["bens"]]);
});

it("a disconnected calendar is asked for no more", async () => {
  const { clock, queries, menuBar, cards, signIn, say } = start((now) => [event("weekly", now + MINUTE_MS)]);
  await signIn();
  await say("calendar-disconnected");
  const syncs = queries.length;
  // Long enough for two periodic syncs and for the card due at 0:50, none of which may come.
  await clock.advance(10 * MINUTE_MS);
  expect([queries.length, menuBar.at(-1), cards]).toEqual([syncs, [], []]);
});

// Ten minutes is the last distance at which the coming meeting wins over the running one; at
// eleven the running one stays.
it.each([
  { next: 10, found: "next" },
  { next: 11, found: "current" },
])(
  "with a meeting under way and the next in $next minutes, the one to join is the $found one",
  async ({ next, found }) => {
    const { clock, sync, signIn } = start((now) => [
      event("next", now + next * MINUTE_MS),
      event("declined", now + MINUTE_MS, { guests: [CLARA, answering("declined")] }),
      event("current", now - 5 * MINUTE_MS),
    ]);
    await signIn();
    expect(sync.findCurrentOrNextCalendarEvent()?.id).toBe(found);
    // Now both meetings run, as "current" lasts until minute 25. The one that began last is
    // chosen.
    await clock.advance(next * MINUTE_MS);
    expect(sync.findCurrentOrNextCalendarEvent()?.id).toBe("next");
  },
);

it("a call near several events belongs to the one that the user accepted", async () => {
  const { state, clock, sync, signIn } = start((now) => [
    event("unanswered", now + MINUTE_MS),
    event("accepted", now - 4 * MINUTE_MS, { guests: [CLARA, answering("accepted")] }),
    event("later", now + 6 * MINUTE_MS, { guests: [CLARA, answering("accepted")] }),
  ]);
  await signIn();
  // "unanswered" is nearer, but an accepted event goes first. "later" was accepted too, yet lies
  // six minutes off, beyond the five asked for.
  expect(sync.findClosestCalendarEvent(5)?.id).toBe("accepted");
  state.events = state.events.slice(0, 1);
  // The sync at minute 5 brings the shortened list. "unanswered" began four minutes ago and is
  // still near; two minutes later it is six minutes old and no longer found.
  await clock.advance(5 * MINUTE_MS);
  expect(sync.findClosestCalendarEvent(5)?.id).toBe("unanswered");
  await clock.advance(2 * MINUTE_MS);
  expect(sync.findClosestCalendarEvent(5)).toBeUndefined();
});
