/*
 * Drives the notification window through a real bridge and an in-memory platform, and judges it by
 * the messages that its page receives. Each test calls open for a fresh set of objects, then shows
 * or dismisses cards directly, or speaks as the page through say. What the page sees is read back
 * from the encoded messages, so the wire format and the registered channels are exercised as well.
 * The expected orders follow the placing rules of notification-cards.ts: three places, a queue
 * behind them, and recording cards ahead of others.
 */
import { describe, expect, it, vi } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { HostBridge } from "@/host/bridge-channels/host-bridge";
import { recordingLog } from "@/host/logging/testing";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { NotificationPayload } from "@/shared/bridge/payloads/meetings";
import { decodeMessage, encodeMessage, type HostToPage } from "@/shared/bridge/wire";
import { NotificationWindow } from "./notification-window";
import { registerNotificationWindowChannels } from "./notification-window-channels";

const ZOOM = { name: "us.zoom.xos", display_name: "Zoom", logo_url: "/zoom.svg", windows_name: ["Zoom.exe"] };
const STOP = { type: "should-stop-recording" } as const;
const WILL_STOP = { type: "recording-will-auto-stop" } as const;
/**
 * Only the id is filled in, which is enough for the dedupe key and for nameOf; the cast hides that
 * the other fields are absent. Without a triggerProcess it counts as the calendar's own card.
 */
const eventCard = (id: string): NotificationPayload => ({
  type: "incoming-calendar-event",
  calendarEvent: { id } as CalendarEvent,
});
/**
 * The name goes into the dedupe key, so two cards with the same name count as one.
 */
const micCard = (name: string): NotificationPayload => ({
  type: "microphone-became-active",
  triggerProcess: { ...ZOOM, name },
});
const pushCard = (title: string): NotificationPayload => ({ type: "push-notification", title });

/**
 * Builds the main window, the bridge and the cards with their channels. Stacking is on unless a
 * test asks for a single place.
 */
function open({ isStacked = true } = {}) {
  const platform = createMemoryPlatform();
  const log = recordingLog();
  const appWindows = new AppWindowRegistry(log);
  const bridge = new HostBridge(platform.windows, appWindows, log);
  const main = platform.windows.open({ bounds: { width: 800, height: 600 }, pageArguments: [] });
  appWindows.registerAppWindow(main);
  // Makes main the target of showPrimaryWindowAndSend, so a test can read there what a card led
  // to.
  appWindows.setPrimaryOwner({ getWindow: () => main, show: async () => main.show(), focus() {} });
  const onDismissedByUser = vi.fn();
  const markRecordingStartRequested = vi.fn();
  const mainWindow = { isQuitting: () => false };
  const cards = new NotificationWindow({ platform, log, bridge, mainWindow, onDismissedByUser });
  cards.setStacked(isStacked);
  registerNotificationWindowChannels({ bridge, window: cards, markRecordingStartRequested });
  // Looked up at each call, because the cards' window may not exist yet when open returns.
  // Whatever isn't main is taken for it.
  const window = () => platform.windows.all().find((other) => other !== main);
  // Decodes what a page received and keeps plain messages, dropping other kinds such as replies.
  // The default is evaluated per call, so it finds a window opened later.
  const heardBy = (listener = window()) =>
    (listener?.page.received ?? [])
      .map((text) => decodeMessage<HostToPage>(text))
      .flatMap((message) => (message.kind === "message" ? [message] : []));
  return {
    ...{ platform, main, cards, window, heardBy, onDismissedByUser, markRecordingStartRequested },
    // Speaks as the cards' page. Before that window exists this does nothing, so a card has to be
    // shown first.
    say: (channel: string, payload?: unknown) =>
      window()?.page.say(encodeMessage({ kind: "message", channel, payload })),
    /** What the page was told to show last, by what tells the cards apart. */
    shown: () => {
      // Earlier stacks stay in the record, so the last one counts. The result is undefined if no
      // stack was ever sent, which differs from an empty stack.
      const last = heardBy().findLast(({ channel }) => channel === "notification-window:set-stack-data");
      return (last?.payload as NotificationPayload[] | undefined)?.map(nameOf);
    },
    uuidOf: (name: string) => cards.getStackData().find((card) => nameOf(card) === name)?.uuid ?? "",
  };
}

/**
 * Gives a short name to compare by: the event id, the process name or the push title, and for
 * other cards the type itself.
 */
function nameOf(card: NotificationPayload): string {
  if (card.type === "incoming-calendar-event") return card.calendarEvent.id;
  if (card.type === "microphone-became-active") return card.triggerProcess.name;
  return card.type === "push-notification" ? card.title : card.type;
}

describe("stacked cards", () => {
  it("keep three in sight, what a recording asks first, and show the others as places become free", () => {
    const { cards, shown, uuidOf, say, window } = open();
    const consent = { type: "recording-consent-reminder" } as const;
    // STOP goes before weekly, and "one" fills the third place. "two" then waits, and the consent
    // reminder enters the queue ahead of it.
    for (const card of [eventCard("weekly"), STOP, pushCard("one"), pushCard("two"), consent]) {
      cards.show(card);
    }
    expect(shown()).toEqual([STOP.type, "weekly", "one"]);
    say("notification-window:dismiss-notification", { uuid: uuidOf("weekly") });
    expect(shown()).toEqual([STOP.type, "one", consent.type]);
    // Takes "one" from sight and "two" from the queue, so nothing moves up.
    cards.dismissNotificationsByType("push-notification");
    expect(shown()).toEqual([STOP.type, consent.type]);
    expect(window()?.isVisible()).toBe(true);
    for (const { uuid } of cards.getStackData()) cards.dismissNotification(uuid);
    // False and not undefined: the empty window is hidden but still exists.
    expect([shown(), window()?.isVisible()]).toEqual([[], false]);
  });

  it("say nothing twice, also while the first one waits, unless it was sent twice", () => {
    const { cards, shown } = open();
    const sent = ["weekly", "weekly", "daily"].map(eventCard);
    // The second weekly matches a visible card and the second zoom a waiting one, so both are
    // dropped. Push cards are keyed by their uuid, so the same title twice makes two cards.
    for (const card of [...sent, pushCard("hi"), micCard("zoom"), micCard("zoom"), pushCard("hi")]) {
      cards.show(card);
    }
    expect(shown()).toEqual(["weekly", "daily", "hi"]);
    // Two places become free, and the waiting zoom and second "hi" move up in their order.
    cards.dismissCalendarEventNotification("weekly");
    cards.dismissCalendarEventNotification("daily");
    expect(shown()).toEqual(["hi", "zoom", "hi"]);
  });

  it("go with the microphone where only that told of the meeting", () => {
    const { cards, shown } = open();
    cards.show(eventCard("planned"));
    expect(cards.hasMicInactivityDismissibleNotification()).toBe(false);
    // With a triggerProcess the card counts as told by the microphone, and goes when that falls
    // silent.
    cards.show({ ...eventCard("joined"), triggerProcess: ZOOM } as NotificationPayload);
    cards.show(micCard("zoom"));
    expect(cards.hasMicInactivityDismissibleNotification()).toBe(true);
    cards.dismissMicInactivityNotifications();
    expect(shown()).toEqual(["planned"]);
    // A call before the meeting, and then the calendar tells of it.
    cards.show({ ...eventCard("early"), triggerProcess: ZOOM } as NotificationPayload);
    // Same key, so no second card appears, but the one in place loses its triggerProcess and
    // outlives the dismissal below.
    cards.show(eventCard("early"));
    cards.dismissMicInactivityNotifications();
    expect(shown()).toEqual(["planned", "early"]);
  });
});

it("no recording stops behind other cards: its warning is seen at once, and stays", () => {
  const { cards, shown } = open();
  for (const name of ["weekly", "daily", "monthly"]) cards.show(eventCard(name));
  cards.show(pushCard("hi"));
  // The warning takes the front although all three places are full. It pushes monthly to the head
  // of the queue, before "hi".
  cards.show(WILL_STOP);
  expect(shown()).toEqual([WILL_STOP.type, "weekly", "daily"]);
  cards.dismissCalendarEventNotification("weekly");
  cards.dismissNotificationsByType("push-notification");
  cards.dismissCalendarEventNotification("monthly");
  // By now the warning and daily are left. STOP has priority over daily, yet is placed behind the
  // warning.
  cards.show(STOP);
  expect(shown()).toEqual([WILL_STOP.type, STOP.type, "daily"]);

  const single = open({ isStacked: false });
  // The warning replaces weekly for good. Daily then waits behind it, until "hi" takes the one
  // waiting place.
  for (const card of [eventCard("weekly"), WILL_STOP, eventCard("daily"), pushCard("hi")]) {
    single.cards.show(card);
  }
  expect(single.shown()).toEqual([WILL_STOP.type]);
  single.cards.dismissNotificationsByType(WILL_STOP.type);
  expect(single.shown()).toEqual(["hi"]);
});

it("what was said of a recording goes with it, also where it waits", () => {
  const { cards, shown } = open();
  // STOP and then the warning go to the front, which moves "one" into the queue. The language
  // suggestion joins behind it.
  for (const card of [eventCard("weekly"), pushCard("one"), STOP, WILL_STOP]) cards.show(card);
  cards.show({ type: "language-detection-suggestion", detectedLanguage: "de", currentLanguage: "en" });
  // Clears both recording cards in sight and the waiting suggestion, so "one" comes back into
  // view.
  cards.dismissRecordingNotifications();
  expect(shown()).toEqual(["weekly", "one"]);
});

it("the next account reads nothing of the one before", () => {
  const { cards, shown } = open();
  // Three account cards fill the places, so zoom waits, and the meeting notes below queue behind
  // it. Dismissal has to reach both lists for zoom alone to remain.
  for (const card of [eventCard("weekly"), pushCard("one"), pushCard("two"), micCard("zoom")])
    cards.show(card);
  cards.show({ type: "meeting-notes-ready", canvasId: "memo_1", chatId: "chat_1" });
  cards.dismissAccountNotifications();
  expect(shown()).toEqual(["zoom"]);
});

it("a single card gives its place to the next one", () => {
  const { cards, shown, heardBy, window } = open({ isStacked: false });
  cards.show(eventCard("weekly"));
  cards.show(micCard("zoom"));
  expect(shown()).toEqual(["zoom"]);
  // False because the zoom card has already replaced weekly, so nothing matched.
  expect(cards.dismissCalendarEventNotification("weekly")).toBe(false);
  expect(heardBy().map(({ channel }) => channel)).toContain("notification-window:set-data");
  cards.close();
  expect([shown(), window()?.isVisible(), cards.isClosed()]).toEqual([[], false, true]);
});

it("a card knows whether the microphone is in use, also when the page loads later", () => {
  const { cards, heardBy } = open();
  cards.show(eventCard("weekly"));
  cards.setMicActive(true);
  // Weekly was shown before the microphone became active and daily after, so this covers updating
  // a card as well as creating one.
  cards.show(eventCard("daily"));
  expect(cards.getStackData().map(({ isMicActive }) => isMicActive)).toEqual([true, true]);
  expect(heardBy()).toContainEqual({
    kind: "message",
    channel: "mic-activity",
    payload: { isMicActive: true },
  });
});

it("each card brings the window back to the corner of the main screen, without the focus", () => {
  const { platform, main, cards, window, say } = open();
  platform.displays.set({ workArea: { x: 60, y: 25, width: 1860, height: 1015 } });
  main.show();
  cards.show(eventCard("weekly"));
  say("notification-window:set-height", { height: 240 });
  // The work area ends at 60 + 1860 = 1920. A width of 445 and a margin of 10 put the left edge at
  // 1465; the top is that of the work area.
  const corner = { x: 1465, y: 25, width: 445, height: 240 };
  expect(window()?.bounds()).toEqual(corner);
  say("notification-window:start-drag", { mouseX: 1500, mouseY: 50 });
  // The pointer moves by -1000 and +400 from where the drag began, so the window goes from 1465,
  // 25 to 465, 425.
  say("notification-window:drag-move", { mouseX: 500, mouseY: 450 });
  say("notification-window:drag-end");
  // After the end of a drag, further moves must change nothing.
  say("notification-window:drag-move", { mouseX: 0, mouseY: 0 });
  expect(window()?.bounds()).toEqual({ ...corner, x: 465, y: 425 });
  // A new card undoes the drag but keeps the height that the page asked for.
  cards.show(eventCard("daily"));
  expect(window()?.bounds()).toEqual(corner);
  expect([main.isFocused(), window()?.look().ignoresClicks]).toEqual([true, true]);
});

it("the window grows with its page when people magnify that, and stays in the corner", () => {
  const { platform, cards, window, say } = open();
  platform.displays.set({ workArea: { x: 0, y: 0, width: 1920, height: 1040 } });
  cards.show(eventCard("weekly"));
  say("notification-window:set-height", { height: 100 });
  window()?.page.setZoomFactor(1.5);
  say("page-zoom-changed");
  // The page's sizes grow by 1.5: 445 becomes 667.5, rounded to 668, and 100 becomes 150. The left
  // edge follows from the right one: 1920 - 10 - 668 = 1242.
  const corner = { x: 1242, y: 0, width: 668, height: 150 };
  expect(window()?.bounds()).toEqual(corner);
  cards.show(eventCard("daily"));
  expect(window()?.bounds()).toEqual(corner);
  // The page reports its height unmagnified, so 200 makes a window of 300.
  say("notification-window:set-height", { height: 200 });
  expect(window()?.bounds()).toEqual({ ...corner, height: 300 });
});

describe("what the user puts away", () => {
  it("is told apart from what goes by itself", () => {
    const { cards, uuidOf, say, window, onDismissedByUser } = open();
    cards.show(STOP);
    // Dismissed by code, so the callback stays silent.
    cards.dismissNotificationsByType(STOP.type);
    cards.show(WILL_STOP);
    cards.close();
    // The page may close the window that it finds empty; with no card left there is nothing to
    // report.
    say("notification-window:close");
    expect(onDismissedByUser).not.toHaveBeenCalled();
    cards.show(WILL_STOP);
    // The page hasn't heard of the card yet.
    say("notification-window:close");
    expect(cards.currentNotificationType()).toBe(WILL_STOP.type);
    expect(onDismissedByUser).not.toHaveBeenCalled();
    cards.close();
    cards.show(STOP);
    cards.show(eventCard("weekly"));
    // Taken before the dismissal, since the card can't be looked up by name afterwards.
    const { uuid } = { uuid: uuidOf(STOP.type) };
    say("notification-window:dismiss-notification", { uuid });
    // The repeated message finds no card, so the callback runs once.
    say("notification-window:dismiss-notification", { uuid });
    expect(onDismissedByUser.mock.calls).toEqual([[STOP.type]]);
    cards.show(WILL_STOP);
    // Closing the window itself counts as the user's act and reports every card left, front first:
    // the warning, then weekly.
    window()?.close();
    expect(onDismissedByUser.mock.calls).toEqual([
      [STOP.type],
      [WILL_STOP.type],
      ["incoming-calendar-event"],
    ]);
    expect(cards.isClosed()).toBe(true);
  });
});

it("the join shortcut presses only a card in sight that offers itself", () => {
  const { cards, uuidOf, say, heardBy } = open();
  cards.show(eventCard("weekly"));
  expect(cards.pressJoinShortcut()).toBe(false);
  const uuid = uuidOf("weekly");
  say("notification-window:set-join-shortcut-available", { uuid, available: true });
  // A message about another card must not withdraw the offer of this one.
  say("notification-window:set-join-shortcut-available", { uuid: "another", available: false });
  expect(cards.pressJoinShortcut()).toBe(true);
  const presses = heardBy().filter(({ channel }) => channel === "notification-window:join-shortcut-pressed");
  expect(presses.map(({ payload }) => payload)).toEqual([{ uuid }]);
  cards.close();
  // The offer belonged to the earlier card; a new one has to make its own.
  cards.show(eventCard("daily"));
  expect(cards.pressJoinShortcut()).toBe(false);
});

it("what a card leads to shows in the main window, and only the web opens outside", async () => {
  const { platform, main, cards, window, say, heardBy, markRecordingStartRequested } = open();
  // Opens the window whose page sends the messages below.
  cards.show(eventCard("weekly"));
  const start = { ...eventCard("weekly"), transcriptionLanguage: "de" };
  say("notification-window:record-clicked", start);
  expect(markRecordingStartRequested).toHaveBeenCalledOnce();
  const settings = { calendarEventId: "weekly", eventStartAt: "2027-01-01T09:00:00Z" };
  say("notification-window:open-event-settings", settings);
  say("notification-window:navigate", { href: "/m/memo_1?chatId=chat_1" });
  // Not a path within the app, so the main window is led to "/" instead of this text.
  say("notification-window:navigate", { href: "javascript:alert(1)" });
  for (const address of ["https://zoom.us/j/1", "file:///etc/passwd", "smb://files.example/share"]) {
    window()?.page.emit("open-window", { address });
  }
  // Showing the primary window is asynchronous, so pending work has to run before main's messages
  // are read.
  await platform.clock.advance(0);
  expect(heardBy(main).map(({ channel, payload }) => [channel, payload])).toEqual([
    ["start-recording-from-notification", start],
    ["open-meetings-event-settings", settings],
    ["app-deeplink", { route: "/m/memo_1?chatId=chat_1" }],
    ["app-deeplink", { route: "/" }],
  ]);
  // Of the three addresses only the https one is opened outside; the file and share addresses lead
  // nowhere.
  expect(platform.openedOutside).toEqual(["https://zoom.us/j/1"]);
});
