/*
 * Turns changes in who holds the microphone into three decisions: whether to offer or start notes,
 * whether to stop the ongoing recording, and when to take offers away. The monitor stores the
 * holders at once and calls handleMicrophoneChange a second later, when they have settled; that
 * method judges the ongoing recording first, then new applications, then open offers. Stops and
 * closes may wait on the clock, so each such timer looks at the stored holders again before it
 * acts. A start requested from outside is marked here too and holds back offers until it is
 * cleared or 30 seconds have passed.
 */
import type { CalendarEvent, MeetingApp } from "@/api/types";
import type { SignedInAccounts } from "@/host/accounts/signed-in-accounts";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { NotificationWindow } from "@/host/meetings/notification-window/notification-window";
import type { TranscriptionWindow } from "@/host/meetings/pill-window/transcription-window";
import type { MeetingPreferences } from "@/host/meetings/preferences/meeting-preferences";
import type { TranscriptionManager } from "@/host/meetings/session/transcription-manager";
import type { Unsubscribe } from "@/host/platform/events";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { NotificationPayload, RecordingData } from "@/shared/bridge/payloads/meetings";
import { MINUTE_MS } from "@/shared/durations";
import { AUTO_STOP_POSTPONE_MS, AutoStopState } from "./auto-stop-state";
import { MeetingAppRegistry } from "./meeting-apps";
import type { MicActivityChange } from "./mic-activity";
import { type MicrophoneMonitor, type MonitorOptions, startMicrophoneMonitor } from "./microphone-monitor";
import { RecordingStartRequest } from "./recording-start-request";

/** People change devices and rooms in the first minutes: a free microphone isn't the end yet. */
const RECENT_RECORDING_MS = 3 * MINUTE_MS;
const STOP_GRACE_MS = MINUTE_MS;
/**
 * Counted from the settled change, which itself comes a second after the release, so an offer goes
 * about 3.5 seconds after the call.
 */
const INACTIVITY_CLOSE_MS = 2500;
/** How far from now a meeting may begin for a call to be that meeting. */
const NEARBY_EVENT_MINUTES = 5;

type MeetingCard = Extract<
  NotificationPayload,
  { type: "incoming-calendar-event" | "microphone-became-active" }
>;

export interface MeetingDetectionOptions {
  readonly platform: MonitorOptions["platform"];
  readonly log: Log;
  readonly bridge: Pick<HostBridge, "sendToPrimaryWindow">;
  readonly mainWindow: Pick<MainWindow, "ensureExists">;
  readonly accounts: { readonly stored: Pick<SignedInAccounts, "activeToken"> };
  readonly preferences: MeetingPreferences;
  readonly notificationWindow: Pick<
    NotificationWindow,
    | "close"
    | "currentNotificationType"
    | "dismissMicInactivityNotifications"
    | "dismissNotificationsByType"
    | "hasMicInactivityDismissibleNotification"
    | "isStacked"
    | "isVisible"
    | "setMicActive"
    | "show"
  >;
  readonly transcriptionWindow: Pick<
    TranscriptionWindow,
    "dismissMeetingPrompt" | "getState" | "showMeetingPrompt"
  >;
  /** Asked late: recordings and these rules know each other. */
  readonly recordings: () => Pick<TranscriptionManager, "ongoingRecording" | "stopTranscription">;
  /** The event that begins, or began, at most so many minutes from now. */
  readonly findClosestCalendarEvent: (withinMinutes: number) => CalendarEvent | undefined;
}

/**
 * Knows a meeting by the application that takes the microphone: offers to take notes or begins with them, and stops
 * when the application lets go.
 */
export class MeetingDetection {
  /**
   * The Windows monitor asks this registry anew at each report, so a list set while it runs counts
   * from the next one.
   */
  readonly apps = new MeetingAppRegistry();
  readonly #options: MeetingDetectionOptions;
  readonly #autoStop: AutoStopState;
  readonly #startRequest: RecordingStartRequest;
  /** Who holds the microphone at this moment. The rules hear of it a little later. */
  #holders: readonly MeetingApp[] = [];
  #cancelInactivityClose: Unsubscribe | undefined;

  constructor(options: MeetingDetectionOptions) {
    this.#options = options;
    this.#autoStop = new AutoStopState(options.platform.clock);
    this.#startRequest = new RecordingStartRequest(options.platform.clock);
  }

  startMicrophoneMonitor(): MicrophoneMonitor {
    return startMicrophoneMonitor({
      ...this.#options,
      apps: this.apps,
      // Comes before the rules do, so a timer that fires while a change is still settling judges
      // by the newest holders.
      onChange: ({ allProcesses }) => {
        this.#holders = allProcesses;
      },
      onSettled: (change) => this.handleMicrophoneChange(change),
    });
  }

  handleMicrophoneChange({ allProcesses, newProcesses }: MicActivityChange): void {
    this.#holders = allProcesses;
    // Read once: even if the next step stops this recording, the same value keeps
    // #evaluateMeetingStart from offering notes for this change.
    const { ongoingRecording } = this.#options.recordings();
    if (ongoingRecording) this.#evaluateAutoStop(ongoingRecording);
    // A stop that is merely planned, even by the step above, is taken back as soon as an
    // application newly takes the microphone.
    if (newProcesses.length > 0) {
      this.#forgetAutoStop();
      this.#evaluateMeetingStart(ongoingRecording, newProcesses);
    }
    this.#closeNotificationsOnMicInactivity();
    this.#options.notificationWindow.setMicActive(allProcesses.length > 0);
  }

  /** Nothing else starts a recording by itself for a while. */
  markRecordingStartRequested = () => this.#startRequest.markRecordingStartRequested();
  clearRecordingStartRequest = () => this.#startRequest.clearRecordingStartRequest();
  isRecordingStartSuppressed = () => this.#startRequest.isRecordingStartSuppressed();

  /** The user wants the recording to go on that was about to stop. */
  cancelAutoStopPostpone = () => this.#autoStop.cancelAutoStopPostpone();

  /** Forgets the recording that has ended, and the stop that was planned for it. */
  resetAfterRecording(): void {
    if (this.#autoStop.cancelPendingAutoStop()) {
      this.#options.log.info("Clearing pending stop recording timeout because transcription stopped");
    }
    this.#forgetAutoStop();
  }

  /**
   * The timer, the marks and the warning go together: a card left behind would announce a stop
   * that no longer comes.
   */
  #forgetAutoStop(): void {
    this.#autoStop.cancelPendingAutoStop();
    this.#autoStop.resetAutoStopState();
    this.#options.notificationWindow.dismissNotificationsByType("recording-will-auto-stop");
  }

  #evaluateAutoStop(recording: RecordingData): void {
    const { log, platform, preferences } = this.#options;
    const { recordingId, startTime } = recording;
    if (!this.#isMicrophoneReleased(recording)) {
      log.info("Microphone still active, continuing recording");
      return;
    }
    // Must leave before the cancel below, or a further change would throw away the timer of the
    // postponed stop.
    if (this.#autoStop.isAutoStopPostponed(recordingId)) return;
    if (this.#autoStop.isAutoStopPostponeCancelled(recordingId)) return;
    // Drops an earlier plan, so that repeated changes leave one timer, and none when the
    // preference has been switched off since.
    this.#autoStop.cancelPendingAutoStop();
    if (!preferences.getAutoStopRecordingsEnabled()) return;
    // Started at 10:00:00, a recording is recent at 10:02:59 and no longer at 10:03:00. A start
    // time that doesn't parse gives NaN, which compares as not recent.
    const isRecent = platform.clock.now() - Date.parse(startTime) < RECENT_RECORDING_MS;
    if (isRecent) this.#autoStop.scheduleAutoStop(() => this.#stopOrPostpone(), STOP_GRACE_MS);
    else this.#stopOrPostpone();
  }

  /**
   * With a known trigger only that application counts: if Zoom began the recording and Chrome
   * alone holds the microphone, it is released. Without one, any holder keeps the recording going.
   */
  #isMicrophoneReleased({ triggerProcess }: RecordingData): boolean {
    if (this.#holders.length === 0) return true;
    return triggerProcess !== null && !this.#holders.some(({ name }) => name === triggerProcess.name);
  }

  /** Undefined when there is nothing to stop any more: a wait may lie between the plan and this. */
  #recordingToStop(): RecordingData | undefined {
    const { log, preferences, recordings } = this.#options;
    // Asked anew, since the recording may have ended or given way to another during the wait.
    const { ongoingRecording } = recordings();
    if (!ongoingRecording || !preferences.getAutoStopRecordingsEnabled()) return undefined;
    if (this.#isMicrophoneReleased(ongoingRecording)) return ongoingRecording;
    log.info("Microphone is active again, continuing recording");
    return undefined;
  }

  #stopOrPostpone(): void {
    const recording = this.#recordingToStop();
    if (!recording) return;
    if (!this.#autoStop.shouldPostponeAutoStop(recording)) {
      this.#stop(recording);
      return;
    }
    // From now on #evaluateAutoStop passes over this recording and leaves the timer set next in
    // place.
    this.#autoStop.markAutoStopPostponed(recording.recordingId);
    // Calls #stop itself rather than this method again, so there is no second postponement. If
    // there is nothing to stop by then, the marks and the warning go.
    this.#autoStop.scheduleAutoStop(() => {
      const postponed = this.#recordingToStop();
      if (postponed) this.#stop(postponed);
      else this.#forgetAutoStop();
    }, AUTO_STOP_POSTPONE_MS);
    this.#options.notificationWindow.show({ type: "recording-will-auto-stop" });
  }

  #stop({ recordingId }: RecordingData): void {
    const { log, recordings } = this.#options;
    log.info("Stopping transcription. Microphone released.", { recordingId });
    recordings()
      .stopTranscription({ recordingId, shouldTriggerAgent: true })
      .catch((error) => log.error("Failed to stop transcription after the microphone was released", error));
  }

  /**
   * Tries three ways in order: the card or automatic start of a nearby event, the automatic start
   * of an allowed application, and last a plain offer. The first that fits ends the search.
   */
  #evaluateMeetingStart(recording: RecordingData | null, newProcesses: readonly MeetingApp[]): void {
    const { accounts, log, notificationWindow, preferences, transcriptionWindow } = this.#options;
    const isCardInTheWay = notificationWindow.isVisible() && !notificationWindow.isStacked();
    if (isCardInTheWay || recording || this.isRecordingStartSuppressed()) return;
    // Notes belong to somebody.
    if (accounts.stored.activeToken() === null) return;

    const excluded = preferences.getExcludedApps();
    const app = newProcesses.find(({ display_name }) => !excluded.includes(display_name));
    const calendarEvent = this.#options.findClosestCalendarEvent(NEARBY_EVENT_MINUTES);
    if (calendarEvent && app) {
      const card = { type: "incoming-calendar-event", calendarEvent, triggerProcess: app } as const;
      // Either yes is enough: false on the event still leaves the general preference to decide.
      const isAutomatic =
        calendarEvent.user_preferences?.auto_record || preferences.getAutoRecordCalendarEventsEnabled();
      if (isAutomatic) this.#startByItself(card);
      else notificationWindow.show(card);
      return;
    }
    if (calendarEvent) log.info("Every new meeting application is excluded from the calendar event's card");

    const allowed = preferences.getAutoRecordAppsAllowlist();
    // Searches all new applications, not just app, so one that is allowed starts even if it is
    // excluded as well.
    const allowedApp = newProcesses.find(({ display_name }) => allowed.includes(display_name));
    if (allowedApp) {
      this.#startByItself({ type: "microphone-became-active", triggerProcess: allowedApp });
      return;
    }
    // This preference governs just the plain offer; the ways above don't ask for it.
    if (!app || !preferences.getMeetingDetectionEnabled()) return;
    if (transcriptionWindow.showMeetingPrompt(app)) return;
    notificationWindow.show({ type: "microphone-became-active", triggerProcess: app });
  }

  #startByItself(given: MeetingCard): void {
    const { log, bridge, mainWindow, notificationWindow } = this.#options;
    const card = { ...given, autoStartTriggered: true };
    // Marked before the window is awaited, so another change meanwhile offers nothing. If the
    // start fails, the mark runs out after 30 seconds unless it is cleared.
    this.markRecordingStartRequested();
    // While the client works in the background there may be no page yet that could start the recording.
    mainWindow
      .ensureExists()
      .then(() => bridge.sendToPrimaryWindow("start-recording-from-notification", card))
      .catch((error) => log.error("Failed to start a recording by itself", error));
    notificationWindow.show(card);
  }

  /** A card that offers notes means nothing once the call is over. */
  #closeNotificationsOnMicInactivity(): void {
    const { platform } = this.#options;
    if (this.#holders.length > 0 || !(this.#hasCardToClose() || this.#promptToClose())) {
      this.#cancelInactivityClose?.();
      this.#cancelInactivityClose = undefined;
      return;
    }
    this.#cancelInactivityClose ??= platform.clock.after(INACTIVITY_CLOSE_MS, () => {
      this.#cancelInactivityClose = undefined;
      // Taken again 2 seconds into the wait, the microphone settles only at 3, after this fires at
      // 2.5; the stored holders know it already.
      if (this.#holders.length === 0) this.withdrawOffers();
    });
  }

  /** Takes away what offers notes, unless they begin already. */
  withdrawOffers(): void {
    const { notificationWindow, transcriptionWindow } = this.#options;
    const prompt = this.#promptToClose();
    if (prompt) transcriptionWindow.dismissMeetingPrompt(prompt.id);
    if (!this.#hasCardToClose()) return;
    // A stack may hold other cards, so just the fitting ones go; a single card closes with its
    // window.
    if (notificationWindow.isStacked()) notificationWindow.dismissMicInactivityNotifications();
    else notificationWindow.close();
  }

  #hasCardToClose(): boolean {
    const { notificationWindow } = this.#options;
    if (notificationWindow.isStacked()) return notificationWindow.hasMicInactivityDismissibleNotification();
    // The warning of a stop is shown because the microphone was released, so the release must not
    // close it.
    return (
      notificationWindow.isVisible() &&
      notificationWindow.currentNotificationType() !== "recording-will-auto-stop"
    );
  }

  #promptToClose() {
    const { meetingPrompt } = this.#options.transcriptionWindow.getState();
    // No prompt gives undefined here and a starting one gives true, so both are left alone.
    return meetingPrompt?.isStarting === false ? meetingPrompt : undefined;
  }
}
