/*
 * Plays whole scenes against MeetingDetection: applications take and release a simulated
 * microphone, a simulated clock moves on, and the tests look at the cards, prompts, stops and
 * messages that result. One state object stands behind the faked preferences, windows, recordings
 * and calendar, so a test can change the circumstances midway. A scene usually holds the
 * microphone first, then calls record, then lets go, because a release only means something after
 * the application was noticed.
 */
import { describe, expect, it } from "vitest";
import type { CalendarEvent, MeetingApp } from "@/api/types";
import { recordingLog } from "@/host/logging/testing";
import type { NotificationType } from "@/host/meetings/notification-window/notification-cards";
import { createMemoryPlatform } from "@/host/platform/memory/memory-platform";
import type { MeetingPrompt, NotificationPayload, RecordingData } from "@/shared/bridge/payloads/meetings";
import { MINUTE_MS } from "@/shared/durations";
import { recordingOf } from "@/shared/meetings/testing";
import { MeetingDetection } from "./meeting-detection";

const ZOOM = "us.zoom.xos";
const CHROME = "com.google.Chrome";

/** A calm machine on which nothing records, and the calendar is empty. */
function start() {
  // Bundle identifiers such as ZOOM are recognised here too, because the registry compares an
  // identifier with both an application's name and its Windows names.
  const platform = createMemoryPlatform({ system: "windows" });
  const { clock, microphone } = platform;
  const cards: NotificationPayload[] = [];
  const stops: (string | undefined)[] = [];
  const sent: unknown[] = [];
  // The fakes below read this object at each call instead of copying it, so an assignment in a
  // test takes effect at once.
  const state = {
    autoStops: true,
    autoRecordsEvents: false,
    isDetecting: true,
    excluded: [] as string[],
    allowed: [] as string[],
    isStacked: true,
    prompt: null as MeetingPrompt | null,
    arePromptsOn: false,
    recording: null as RecordingData | null,
    event: undefined as CalendarEvent | undefined,
    isMicActive: false,
    token: "token" as string | null,
  };
  // Changes the array in place: the tests hold the same one as desk.cards and would miss a
  // replacement.
  const remove = (isRemoved: (card: NotificationPayload) => boolean) =>
    cards.splice(0, cards.length, ...cards.filter((card) => !isRemoved(card)));
  // Cards that carry the application that caused them. A push notification has none, so it
  // outlives the dismissal for an inactive microphone.
  const ofMeeting = (card: NotificationPayload) => "triggerProcess" in card;
  const detection = new MeetingDetection({
    platform,
    log: recordingLog(),
    bridge: { sendToPrimaryWindow: (channel, ...payload) => void sent.push([channel, ...payload]) },
    mainWindow: { ensureExists: async () => {} },
    accounts: { stored: { activeToken: () => state.token } },
    preferences: {
      getAutoStopRecordingsEnabled: () => state.autoStops,
      getAutoRecordCalendarEventsEnabled: () => state.autoRecordsEvents,
      getMeetingDetectionEnabled: () => state.isDetecting,
      getExcludedApps: () => state.excluded,
      getAutoRecordAppsAllowlist: () => state.allowed,
    } as never,
    notificationWindow: {
      // A stacked window adds the card to those in sight. Otherwise the new card takes the place
      // of the first, which is how an offer could push out another notification.
      show: (card) => void (state.isStacked ? cards.push(card) : cards.splice(0, 1, card)),
      close: () => void cards.splice(0),
      isVisible: () => cards.length > 0,
      isStacked: () => state.isStacked,
      currentNotificationType: () => cards[0]?.type,
      hasMicInactivityDismissibleNotification: () => cards.some(ofMeeting),
      dismissMicInactivityNotifications: () => void remove(ofMeeting),
      dismissNotificationsByType: (type: NotificationType) => void remove((card) => card.type === type),
      setMicActive(isMicActive) {
        state.isMicActive = isMicActive;
      },
    },
    transcriptionWindow: {
      showMeetingPrompt(triggerProcess: MeetingApp) {
        // The answer says whether the prompt was taken on. False leaves the prompt alone, and the
        // tests then expect a card.
        if (state.arePromptsOn)
          state.prompt = { id: "prompt", triggerProcess, isStarting: false, error: null };
        return state.arePromptsOn;
      },
      getState: () => ({ meetingPrompt: state.prompt }) as never,
      dismissMeetingPrompt() {
        state.prompt = null;
      },
    },
    recordings: () => ({
      ongoingRecording: state.recording,
      async stopTranscription({ recordingId }) {
        stops.push(recordingId);
        state.recording = null;
        // The constant is used inside its own constructor's options. That works because this runs
        // only when a stop is asked for, after construction.
        detection.resetAfterRecording();
      },
    }),
    findClosestCalendarEvent: () => state.event,
  });
  const monitor = detection.startMicrophoneMonitor();
  return {
    ...{ platform, clock, state, cards, stops, sent, detection, monitor },
    shown: () => cards.map(({ type }) => type),
    /** These applications hold the microphone, and the rules have heard of it. */
    async hold(...names: string[]) {
      // Names replace the former holders, so hold() without any frees the microphone. The second
      // that follows is enough for the monitor to notice.
      microphone.holdBy(...names);
      await clock.advance(1000);
    },
    /** As if the recording had begun so long ago, with what took the microphone. */
    record(
      minutesAgo: number,
      { trigger = ZOOM, endsIn }: { trigger?: string | null; endsIn?: number } = {},
    ) {
      // Offers from the earlier hold go, so that later expectations see just what came after the
      // recording began.
      cards.splice(0);
      // Minutes from the simulated now, negative for the past: record(10) starts the recording at
      // at(-10).
      const at = (minutes: number) => new Date(clock.now() + minutes * MINUTE_MS).toISOString();
      const period = { type: "time", end_at: at(endsIn ?? 0) } as const;
      // Without endsIn there is no calendar event, hence no reason to ask before stopping. A null
      // trigger stands for a recording whose application is unknown.
      state.recording = recordingOf("talk", {
        startTime: at(-minutesAgo),
        triggerProcess: trigger ? (detection.apps.getProcessInfo(trigger) ?? null) : null,
        calendarEvent: endsIn === undefined ? null : ({ id: "weekly", period } as CalendarEvent),
      });
    },
  };
}

describe("a meeting application lets go of the microphone", () => {
  it("ends a long recording at once, and a young one when nobody comes back within a minute", async () => {
    const desk = start();
    await desk.hold(ZOOM);
    desk.record(10);
    await desk.hold();
    expect(desk.stops).toEqual(["talk"]);

    await desk.hold(ZOOM);
    desk.record(1);
    // The return after 30 seconds has to call off the planned stop, so the whole minute that
    // follows adds none. The next release plans a new one, counted from when it is noticed at the
    // end of hold's second: nothing at 59,999 ms, the stop at 60,000 ms. The recording is 2
    // minutes 33 seconds old at that release and still counts as young.
    await desk.hold();
    await desk.clock.advance(30_000);
    await desk.hold(ZOOM);
    await desk.clock.advance(MINUTE_MS);
    expect(desk.stops).toHaveLength(1);
    await desk.hold();
    await desk.clock.advance(MINUTE_MS - 1);
    expect(desk.stops).toHaveLength(1);
    await desk.clock.advance(1);
    expect(desk.stops).toHaveLength(2);
  });

  it("keeps the recording of a meeting that took the microphone again right before the stop", async () => {
    const desk = start();
    await desk.hold(ZOOM);
    desk.record(1);
    await desk.hold();
    // Half a second before the stop is due. It must look at the microphone again when its time
    // comes, as no report of the return has called it off.
    await desk.clock.advance(MINUTE_MS - 500);
    // The rules hear of it only after the planned stop.
    desk.platform.microphone.holdBy(ZOOM);
    await desk.clock.advance(5 * MINUTE_MS);
    expect(desk.stops).toEqual([]);
  });

  it.each([
    { name: "the application that began it has gone", trigger: ZOOM, stops: 1 },
    { name: "nobody knows which application it is about", trigger: null, stops: 0 },
  ])("with another one still there: $name", async ({ trigger, stops }) => {
    // Chrome keeps the microphone in both cases. A known trigger that has left ends the recording
    // all the same, while an unknown one can't be said to have left.
    const desk = start();
    await desk.hold(ZOOM, CHROME);
    desk.record(10, { trigger });
    await desk.hold(CHROME);
    expect(desk.stops).toHaveLength(stops);
  });

  it.each([
    { name: "the event runs on", endsIn: 20, isAsked: true },
    { name: "the event ends soon", endsIn: 4, isAsked: false },
  ])("asks first while the calendar says that the meeting goes on: $name", async ({ endsIn, isAsked }) => {
    const desk = start();
    await desk.hold(ZOOM);
    // With a margin of five minutes, an event that ends in 20 has about 15 to go before its last
    // minutes, so the user is asked. One that ends in 4 is already in them, and the recording
    // stops without a question.
    desk.record(10, { endsIn });
    await desk.hold();
    expect(desk.shown()).toEqual(isAsked ? ["recording-will-auto-stop"] : []);
    expect(desk.stops).toHaveLength(isAsked ? 0 : 1);
    // The time the user has to object, AUTO_STOP_POSTPONE_MS. Unanswered, the card goes and the
    // recording stops; where nobody was asked, no second stop may follow.
    await desk.clock.advance(30_000);
    expect(desk.stops).toHaveLength(1);
    expect(desk.shown()).toEqual([]);
  });

  it("keeps a recording that the user wants, until a meeting application has been there again", async () => {
    const desk = start();
    await desk.hold(ZOOM, CHROME);
    desk.record(10, { endsIn: 20 });
    // Zoom began the recording, so its leaving raises the question although Chrome stays.
    await desk.hold(CHROME);
    desk.detection.cancelAutoStopPostpone();
    // Now Chrome leaves as well. The user's wish still holds, so this release plans no stop.
    await desk.hold();
    await desk.clock.advance(MINUTE_MS);
    expect(desk.stops).toEqual([]);
    // Zoom's return ends the exemption. Its next release asks afresh, as the event still has well
    // over five minutes, and the stop comes 30 seconds later.
    await desk.hold(ZOOM);
    await desk.hold();
    await desk.clock.advance(30_000);
    expect(desk.stops).toEqual(["talk"]);
  });

  it("never ends a recording of somebody who has switched that off, even meanwhile", async () => {
    const desk = start();
    await desk.hold(ZOOM);
    desk.record(1);
    await desk.hold();
    // The stop was planned while the setting was on. It has to be read again when the stop is due,
    // and once more at the later release.
    desk.state.autoStops = false;
    await desk.clock.advance(5 * MINUTE_MS);
    await desk.hold(ZOOM);
    await desk.hold();
    expect(desk.stops).toEqual([]);
  });

  it("takes its offers back, unless it returns at once", async () => {
    const desk = start();
    await desk.hold(ZOOM);
    expect(desk.shown()).toEqual(["microphone-became-active"]);
    await desk.hold();
    // Back before the offer was withdrawn, so the card must survive the five seconds that follow.
    await desk.clock.advance(1000);
    await desk.hold(ZOOM);
    await desk.clock.advance(5000);
    expect(desk.cards).not.toEqual([]);
    await desk.hold();
    await desk.clock.advance(2000);
    // The rules hear of it only after the card would have gone.
    desk.platform.microphone.holdBy(ZOOM);
    await desk.clock.advance(600);
    expect(desk.cards).not.toEqual([]);
    await desk.hold();
    await desk.clock.advance(2500);
    expect(desk.cards).toEqual([]);

    // The same withdrawal for a prompt in the transcription window: it too is gone 2.5 seconds
    // after the release was noticed.
    desk.state.arePromptsOn = true;
    await desk.hold(ZOOM);
    expect(desk.state.prompt).not.toBeNull();
    await desk.hold();
    await desk.clock.advance(2500);
    expect(desk.state.prompt).toBeNull();
  });
});

describe("a meeting application takes the microphone", () => {
  const event = { id: "weekly" } as CalendarEvent;
  const offered = "microphone-became-active";
  const ofEvent = "incoming-calendar-event";

  // Each row is laid over the calm state of start. A row without a card expects none, and starts
  // counts as false where it is left out.
  it.each([
    { name: "offers notes", state: {}, card: offered, starts: false },
    { name: "knows the meeting from the calendar", state: { event }, card: ofEvent, starts: false },
    {
      name: "begins with every event's notes",
      state: { event, autoRecordsEvents: true },
      card: ofEvent,
      starts: true,
    },
    {
      name: "begins with this event's notes",
      state: { event: { ...event, user_preferences: { auto_record: true } } as CalendarEvent },
      card: ofEvent,
      starts: true,
    },
    { name: "leaves excluded applications alone", state: { event, excluded: ["Zoom"] }, card: undefined },
    {
      name: "always records an allowed application",
      state: { excluded: ["Zoom"], allowed: ["Zoom"], isDetecting: false },
      card: offered,
      starts: true,
    },
    { name: "offers nothing when switched off", state: { isDetecting: false }, card: undefined },
    { name: "still knows events when switched off", state: { isDetecting: false, event }, card: ofEvent },
    { name: "asks in the pill's window", state: { arePromptsOn: true }, card: undefined },
    { name: "asks nobody who isn't signed in", state: { token: null, allowed: ["Zoom"] }, card: undefined },
  ])("$name", async ({ state, card, starts = false }) => {
    const desk = start();
    Object.assign(desk.state, state);
    // A full program path, as Windows names it. The registry reduces it to "zoom" before
    // comparing.
    await desk.hold("C:\\Program Files\\Zoom\\bin\\Zoom.exe");
    expect(desk.shown()).toEqual(card ? [card] : []);
    const started = { triggerProcess: { display_name: "Zoom" }, autoStartTriggered: true };
    // Extra fields in the payload are allowed, but the number of messages must match: an empty
    // list means that nothing was sent.
    expect(desk.sent).toMatchObject(starts ? [["start-recording-from-notification", started]] : []);
    // An automatic start suppresses further ones, so the flag must be set in just the rows that
    // sent the message.
    expect(desk.detection.isRecordingStartSuppressed()).toBe(starts);
    // The window hears of the busy microphone in every row, even where the application is excluded
    // or nobody is signed in.
    expect(desk.state.isMicActive).toBe(true);
  });

  it("offers nothing while notes begin or are taken, nor in place of another card", async () => {
    const desk = start();
    desk.detection.markRecordingStartRequested();
    await desk.hold(ZOOM);
    await desk.clock.advance(30_000);
    desk.record(0);
    // Every hold in this test adds one application to those before, so there is a newcomer each
    // time that could bring an offer.
    await desk.hold(ZOOM, CHROME);
    expect(desk.cards).toEqual([]);

    desk.state.recording = null;
    // Only one card fits now, and showing the offer would replace the push notification. Once the
    // window stacks again, the next newcomer's offer appears behind it.
    desk.state.isStacked = false;
    desk.cards.push({ type: "push-notification", title: "Hello" });
    await desk.hold(ZOOM, CHROME, "slack.exe");
    expect(desk.shown()).toEqual(["push-notification"]);
    desk.state.isStacked = true;
    await desk.hold(ZOOM, CHROME, "slack.exe", "arc.exe");
    expect(desk.shown()).toEqual(["push-notification", offered]);
  });
});
