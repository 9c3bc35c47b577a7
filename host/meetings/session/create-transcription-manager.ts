/*
 * Runs at most one meeting recording at a time and holds it in #run, from the start until a stop.
 * A start asks for permissions, builds a session and passes captured audio to hearChunk. A stop
 * clears #run before it waits for anything, so work that was waiting compares its own run with
 * #run and gives up when they differ. A change of language keeps the run but ends its session,
 * closes the old recording and begins a new one. Stops and session ends are remembered in
 * #stopInFlight, so a later stop can wait for them.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { ProcessLogger } from "@/host/logging/process-logger";
import type { RecordingPermissionChecker } from "@/host/meetings/bridge/recording-permissions";
import { persistTranscriptsWith } from "@/host/meetings/speech/persist-transcripts";
import { speechParts } from "@/host/meetings/speech/speech-parts";
import { TranscriptPersistenceQueue } from "@/host/meetings/speech/transcript-persistence-queue";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { SoundCapture } from "@/host/platform/sound-capture";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { AppWindowRegistry } from "@/host/windows/app-window-registry";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { env } from "@/shared/env/host-env";
import { isRecordingPossible } from "./availability";
import { handleSTTError } from "./connection-recovery";
import { endSession } from "./end-session";
import { hearChunk } from "./hear-chunk";
import type { OpenRecordings } from "./open-recordings";
import { isCurrent, type Recorder, type RecordingSwitches, type SpeechParts } from "./recorder";
import type { RecordingNeighbours } from "./recording-neighbours";
import { createRecording } from "./recording-service";
import { type RecordingPill, RecordingWindows } from "./recording-windows";
import { createSourceState, type SessionContext } from "./session-state";
import { LongRecordingSuggestion } from "./stop-suggestions";
import type { StartOptions, StopOptions, TranscriptionManager } from "./transcription-manager";

/**
 * The Pick lists name the members in use, so using another one means widening the list first.
 * Without neighbours an empty object stands in, and without speech the shared speechParts.
 */
export interface TranscriptionManagerOptions {
  readonly platform: Platform;
  readonly logger: Pick<ProcessLogger, "log" | "crashReports">;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindowRegistry;
  readonly mainWindow: Pick<MainWindow, "blurClock" | "isFocused" | "ensureExists" | "showMessageBox">;
  readonly client: Pick<MainApiClient, "POST">;
  readonly openRecordings: Pick<OpenRecordings, "add" | "close">;
  readonly capture: SoundCapture;
  readonly permissions: Pick<RecordingPermissionChecker, "getRecordingPermissions">;
  readonly transcriptionWindow: RecordingPill;
  readonly neighbours?: RecordingNeighbours;
  readonly speech?: SpeechParts;
}

export function createTranscriptionManager(options: TranscriptionManagerOptions): TranscriptionManager {
  return new RecordingManager(options);
}

/** From the wish to record until the stop. A change of language goes on with it in another recording. */
interface Run {
  /**
   * Replaced and never changed in place, so a session that holds the earlier object keeps the id
   * and language it began with.
   */
  recording: RecordingData;
  /** All that it was and is: a page may still name the one before a change of language. */
  readonly recordingIds: Set<string>;
  /** The service counts the recording as running. */
  isOpenAtService: boolean;
  /** The windows know of it. */
  isOngoing: boolean;
  /**
   * While this is set, another change only updates the language, and #announce leaves the cards of
   * the start alone.
   */
  isChangingLanguage: boolean;
  /**
   * Null until the permissions are granted, and null again as soon as #endSession has taken it.
   */
  session: SessionContext | null;
}

const RECORDING_ERROR = {
  title: "Recording error",
  message: "Your recording stopped because of an error. Please check your connection and try again.",
};
const MISSING_AUDIO_CAPTURE = {
  title: "Audio capture permission is required",
  message: "To continue recording, please grant access to audio capture in your system settings.",
};
const MISSING_MICROPHONE = {
  title: "Microphone permission is required",
  message: "To continue recording, please grant access to your microphone in your system settings.",
};

class RecordingManager implements TranscriptionManager {
  readonly #options: TranscriptionManagerOptions;
  readonly #recorder: Recorder;
  readonly #neighbours: RecordingNeighbours;
  readonly #longRecording: LongRecordingSuggestion;
  /**
   * The recorder holds this same object, so the setters write its fields in place. A replaced
   * object would leave the recorder with the old values.
   */
  readonly #switches: RecordingSwitches = {
    sttProvider: "deepgram",
    sttRegion: "us",
    autoLanguageDetectionEnabled: false,
    suggestStopOnSilenceEnabled: false,
    recordingConsentNotificationEnabled: false,
  };
  /**
   * Goes up when a session is created and again at each end, and never goes back: a first start
   * makes it 1, its stop 2, the next start 3. A session keeps the number it was created with.
   */
  #activeSessionEpoch = 0;
  /** Whoever waited finds another run here, or none, once a stop came meanwhile. */
  #run: Run | null = null;
  /**
   * The newest stop or session end that still runs. #tearDown waits for the one it finds here as
   * well as for its own.
   */
  #stopInFlight: Promise<void> | null = null;
  /**
   * Does nothing until a hold is taken and again after its release, so releasing twice or before
   * any start is harmless.
   */
  #releaseSuspension: Unsubscribe = () => {};

  constructor(options: TranscriptionManagerOptions) {
    this.#options = options;
    const { platform, logger, client, neighbours = {}, speech = speechParts } = options;
    // In the getter below, "this" is the recorder object, so the arrow function brings the manager
    // along. A plain property would stay at 0, the value it had at construction.
    const getEpoch = () => this.#activeSessionEpoch;
    this.#neighbours = neighbours;
    this.#recorder = {
      log: logger.log,
      crashReports: logger.crashReports,
      clock: platform.clock,
      client,
      windows: new RecordingWindows({ ...options, neighbours }),
      neighbours,
      speech,
      switches: this.#switches,
      get activeSessionEpoch() {
        return getEpoch();
      },
      // Looks up this.#recorder when called, because the field is not assigned yet while this
      // object is being built.
      handleSTTError: (...details) => handleSTTError(this.#recorder, ...details),
      forceStopTranscription: (session) => this.#forceStopTranscription(session),
    };
    // Passed as a question and not as a value, so the answer fits the moment it is asked.
    this.#longRecording = new LongRecordingSuggestion(this.#recorder, () => this.ongoingRecording !== null);
  }

  /**
   * Still null while a start waits for permissions. During a change of language it stays set, so
   * callers see no gap between the two recordings.
   */
  get ongoingRecording(): RecordingData | null {
    return this.#run?.isOngoing ? this.#run.recording : null;
  }

  isTranscriptionAvailable(): boolean {
    return isRecordingPossible(this.#options.platform.system);
  }

  async startTranscription({ recordingData, keyterms }: StartOptions): Promise<void> {
    // The same start, sent twice.
    if (this.#run?.recordingIds.has(recordingData.recordingId)) return;
    // The check for a repeated start has to stay above this. A refused recording is closed at the
    // service, and for a repeat that would close the very one that runs.
    const refusal = this.#refusal();
    if (refusal) {
      void this.#options.openRecordings.close(recordingData.recordingId);
      throw new Error(refusal);
    }
    const run: Run = {
      recording: recordingData,
      recordingIds: new Set([recordingData.recordingId]),
      isOpenAtService: true,
      isOngoing: false,
      isChangingLanguage: false,
      session: null,
    };
    // Before the first wait, so that a second start is refused and a stop drops this one.
    this.#run = run;
    this.#options.openRecordings.add(recordingData.recordingId);
    if (await this.#begin(run, keyterms)) return;
    // If a stop took the run during the wait, #tearDown closes it. What remains is a missing
    // permission, where #begin made no session and took no hold, so clearing the run and closing
    // the recording is enough.
    if (this.#run !== run) return;
    this.#run = null;
    void this.#closeAtService(run);
  }

  /**
   * A stop that names another recording ends nothing and only waits for a stop under way. With
   * neither a run nor such a stop it still tears down, so the windows hear of it again.
   */
  stopTranscription(options: StopOptions): Promise<void> {
    const run = this.#run;
    if (run && !isMeant(run, options)) {
      this.#recorder.log.info("Ignored the stop of another recording", { recordingId: options.recordingId });
      return this.#stopInFlight ?? Promise.resolve();
    }
    this.#neighbours.meetingDetection?.resetAfterRecording();
    // A second stop right after the first finds no run and gets the same promise. With a run there
    // is something left to end, even if an earlier end is still going on.
    if (!run && this.#stopInFlight) return this.#stopInFlight;
    // Cleared before any wait: code that resumes later sees that its run is over, and a new start
    // is no longer refused.
    this.#run = null;
    return this.#follow(this.#tearDown(run, options));
  }

  /**
   * Does nothing unless a recording is ongoing. If the restart fails, the run is stopped first and
   * then the error reaches the caller.
   */
  async changeTranscriptionLanguage(language: string): Promise<void> {
    const run = this.#run;
    if (!run?.isOngoing) return;
    const { log, windows } = this.#recorder;
    run.recording = { ...run.recording, language };
    windows.tellAll("ongoing-recording-created", run.recording);
    // The change that runs takes the newest language.
    if (run.isChangingLanguage) return;
    run.isChangingLanguage = true;
    log.info("Changing transcription language", { language });
    try {
      await this.#restartInLanguage(run);
    } catch (error) {
      // Somebody stopped meanwhile: nothing is missing.
      if (this.#run !== run) return;
      log.error("Error changing transcription language:", error);
      await this.stopTranscription({ shouldTriggerAgent: false });
      throw error;
    } finally {
      run.isChangingLanguage = false;
    }
  }

  scheduleLongRunningRecordingWarning(delayMs: number): void {
    this.#longRecording.schedule(delayMs);
  }

  setSTTProvider(provider: "deepgram"): void {
    this.#switches.sttProvider = provider;
  }

  setSTTRegion(region: "eu" | "us"): void {
    this.#switches.sttRegion = region;
  }

  setAutoLanguageDetectionEnabled(enabled: boolean): void {
    this.#switches.autoLanguageDetectionEnabled = enabled;
  }

  setSuggestStopOnSilenceEnabled(enabled: boolean): void {
    this.#switches.suggestStopOnSilenceEnabled = enabled;
  }

  setRecordingConsentNotificationEnabled(enabled: boolean): void {
    this.#switches.recordingConsentNotificationEnabled = enabled;
  }

  /**
   * Gives the reason why a start can't go ahead, or undefined when it can. Only #run counts, so a
   * start is accepted while the stop of the previous recording is still finishing.
   */
  #refusal(): string | undefined {
    const { log } = this.#recorder;
    if (!this.isTranscriptionAvailable()) {
      log.warn("Transcription is not available on this machine");
      return this.#options.platform.system.name === "macos"
        ? "Transcription requires macOS 14.2 or later"
        : "Transcription is not available on this platform";
    }
    if (!this.#run) return undefined;
    log.error("A recording is already in progress");
    return "A recording is already in progress. Stop the ongoing recording to start a new one.";
  }

  /** False when nothing began: a permission is missing, or the run was stopped meanwhile. */
  async #begin(run: Run, keyterms: readonly string[] | undefined): Promise<boolean> {
    const { log } = this.#recorder;
    // Asked at every begin, so also after a change of language, where a permission taken away
    // meanwhile ends the recording.
    const { audioCapture, microphone } = await this.#options.permissions.getRecordingPermissions();
    // A stop during the wait has already closed this run. Going on would occupy the machine and
    // capture sound for a recording that is over.
    if (this.#run !== run) return false;
    if (audioCapture !== "granted" || microphone !== "granted") {
      log.warn("Recording permission is missing", { audioCapture, microphone });
      // When both are missing, the message names audio capture, since the microphone text is
      // chosen only if audio capture is granted.
      this.#showError(audioCapture === "granted" ? MISSING_MICROPHONE : MISSING_AUDIO_CAPTURE);
      return false;
    }
    log.info("Starting transcription", { recordingId: run.recording.recordingId });
    const session = this.#createSession(run, keyterms);
    // Set before the capture starts, because a stop finds the session through the run. There is no
    // await between the check above and the capture, so no stop from elsewhere can slip in
    // halfway.
    run.session = session;
    run.isOngoing = true;
    this.#occupyMachine();
    this.#announce(run);
    const { capture, platform } = this.#options;
    // The callback is bound to this one session, so samples that arrive after its end are dropped
    // by the check in hearChunk and never reach the next session.
    await capture.captureAudio(
      (samples, sampleRate, channelsCount, source) =>
        hearChunk(this.#recorder, source, session, { samples, sampleRate, channelsCount }, platform),
      { echoCancellation: true },
    );
    return true;
  }

  #createSession({ recording }: Run, keyterms: readonly string[] | undefined): SessionContext {
    const { log, clock, client, windows } = this.#recorder;
    // Milliseconds, or NaN for a text that is no date. NaN would spoil every sum made with it, so
    // the clock steps in below.
    const startTime = Date.parse(recording.startTime);
    // Raised before the session is built, so that it takes the new number.
    this.#activeSessionEpoch += 1;
    const session: SessionContext = {
      recording,
      sessionEpoch: this.#activeSessionEpoch,
      keyterms,
      // Without a time to count from there would be no transcript.
      transcriptionStartTime: Number.isNaN(startTime) ? clock.now() : startTime,
      transcriptionPersistenceQueue: new TranscriptPersistenceQueue({
        recordingId: recording.recordingId,
        log,
        clock,
        persistTranscripts: persistTranscriptsWith(client),
        // Sends without asking whether the session is current. The flush in endSession runs after
        // the epoch has moved on, and such a check would hold back what it stores.
        onTranscriptsPersistedCallback: (items) =>
          windows.tellAppAndPill("transcription-data", {
            transcripts: [...items],
            ongoingRecording: recording,
          }),
        onForceStop: () => this.#forceStopTranscription(session),
        onRecordingStoppedCallback: () => this.#stopSession(session),
        // Unlike #forceStopTranscription, this shows its message even when the session is already
        // over.
        onRefusal: (message) => {
          this.#stopSession(session);
          this.#showError({ title: "Recording stopped", message });
        },
      }),
      sources: { system: createSourceState(), microphone: createSourceState() },
      lastVoiceActivityTimestamp: null,
      silenceStopSuggestionShown: false,
    };
    return session;
  }

  /** While it records, the machine stays awake and the client is never idle. */
  #occupyMachine(): void {
    const { platform, mainWindow } = this.#options;
    // The threshold is in seconds and the schedule in milliseconds, so 60 would become 60,000.
    this.scheduleLongRunningRecordingWarning(env.LONG_RUNNING_RECORDING_WARNING_THRESHOLD_SECONDS * 1000);
    // Lets go of an earlier hold first. Overwriting the field would lose the only way to release
    // it.
    this.#releaseSuspension();
    this.#releaseSuspension = platform.power.preventSuspension();
    this.#neighbours.menuBarTray?.setIsRecording(true);
    mainWindow.blurClock.lockBlurredTime();
  }

  /**
   * Also runs without a matching #occupyMachine, for a stop with no run or one that comes during a
   * change of language.
   */
  #releaseMachine(): void {
    const { mainWindow } = this.#options;
    this.#releaseSuspension();
    this.#releaseSuspension = () => {};
    this.#longRecording.cancel();
    this.#neighbours.menuBarTray?.setIsRecording(false);
    mainWindow.blurClock.unlockBlurredTime(mainWindow.isFocused());
  }

  #announce({ recording, isChangingLanguage }: Run): void {
    this.#neighbours.meetingDetection?.clearRecordingStartRequest();
    // For the user it is still the same recording: what its cards warn of holds, and they know that it runs.
    if (isChangingLanguage) {
      this.#neighbours.notificationWindow?.dismissNotificationsByType("language-detection-suggestion");
    } else this.#showCardsOfStart(recording);
    this.#recorder.windows.tellAll("ongoing-recording-created", recording);
    this.#options.transcriptionWindow.show();
  }

  /**
   * Closes the notification window unless the recording both came from a notification and belongs
   * to a calendar event. The reminder comes after that, or it would be closed at once.
   */
  #showCardsOfStart({ startedFromNotification, calendarEvent }: RecordingData): void {
    const { notificationWindow } = this.#neighbours;
    // The card of the event goes on to show the recording.
    if (!startedFromNotification || !calendarEvent) notificationWindow?.close();
    if (this.#switches.recordingConsentNotificationEnabled) {
      notificationWindow?.show({ type: "recording-consent-reminder" });
    }
  }

  /** Ends the session, if there is one, and tells everybody. */
  async #tearDown(run: Run | null, options: StopOptions): Promise<void> {
    const { shouldTriggerAgent, modeOverride, shouldNotifyRenderer = true } = options;
    const { log, windows } = this.#recorder;
    // Read before the first await, while #stopInFlight is still the earlier stop. Once #follow has
    // stored this one, waiting for the field would mean waiting for itself.
    const ends = [this.#stopInFlight, this.#endSession(run)];
    this.#releaseMachine();
    const isClosed = run && this.#closeAtService(run);
    windows.tellAll("ongoing-recording-stopped");
    // A page also stops what has ended by itself. By then the window may offer notes of the next meeting.
    if (run || options.recordingId === undefined) this.#options.transcriptionWindow.hide();
    await Promise.all(ends);
    // Sent after the session's end, when the last transcripts have had their chance to be stored.
    // It uses the run passed in, since #run may hold a newer one by now. A run that never became
    // ongoing is not reported.
    if (run?.isOngoing && shouldNotifyRenderer) {
      try {
        // Only the agent needs the window to exist, so other stops don't bring it up.
        if (shouldTriggerAgent) await this.#options.mainWindow.ensureExists();
        windows.tellStopped({ recording: run.recording, shouldTriggerAgent, modeOverride });
      } catch (error) {
        log.error("Error ensuring app window:", error);
      }
    }
    // The pages needn't wait for it, but a quit and a sign-out must.
    await isClosed;
  }

  #endSession(run: Run | null): Promise<void> {
    const { capture, platform } = this.#options;
    // Taken out of the run, so a stop during a change of language doesn't end the same session
    // twice. It passes null, and endSession then only stops the capture.
    const session = run?.session ?? null;
    if (run) run.session = null;
    // From here on all that was begun for the session knows that it is over.
    this.#activeSessionEpoch += 1;
    this.#neighbours.languageDetection?.reset();
    return endSession(this.#recorder, session, capture, platform);
  }

  /**
   * Puts a new session under a run that goes on. Each wait may let a stop in, so each is followed
   * by a check that the run is still the current one.
   */
  async #restartInLanguage(run: Run): Promise<void> {
    const { clock } = this.#recorder;
    // Followed like a stop, so that a stop arriving now waits for this end too.
    const isEnded = this.#follow(this.#endSession(run));
    this.#releaseMachine();
    this.#options.transcriptionWindow.storeWindowPosition();
    // The service lets nobody record twice at once.
    await Promise.all([isEnded, this.#closeAtService(run)]);
    if (this.#run !== run) return;
    const recordingId = await createRecording(this.#recorder, run.recording.canvasId);
    // Becomes the transcriptionStartTime of the new session, which counts from here and not from
    // the first start.
    const startTime = clock.iso();
    // The run still names the old recording, which is closed already. The stop couldn't know of
    // the new one, so it is closed here.
    if (this.#run !== run) return this.#options.openRecordings.close(recordingId);

    // Spread after the waits, so a language chosen during them is kept: with German under way and
    // French chosen while the recording is created, the new session gets French.
    run.recording = { ...run.recording, recordingId, startTime };
    run.recordingIds.add(recordingId);
    this.#options.openRecordings.add(recordingId);
    // Set once the new id is in place, because #closeAtService closes whichever id the run holds.
    run.isOpenAtService = true;
    const hasBegun = await this.#begin(run, undefined);
    // The run is still current, so a permission was missing and #begin has shown the message. The
    // old session is gone, so the run has to stop.
    if (!hasBegun && this.#run === run) await this.stopTranscription({ shouldTriggerAgent: false });
  }

  /**
   * The check comes before #stopSession, which makes the session outdated. If both sources fail,
   * the second call returns here and the user sees one message.
   */
  #forceStopTranscription(session: SessionContext): void {
    if (!isCurrent(this.#recorder, session)) return;
    this.#stopSession(session);
    this.#showError(RECORDING_ERROR);
  }

  /**
   * The stop names no recording and would hit whichever runs, so an outdated session must not get
   * that far.
   */
  #stopSession(session: SessionContext): void {
    if (isCurrent(this.#recorder, session)) void this.stopTranscription({ shouldTriggerAgent: false });
  }

  /** Remembers the stop for as long as it runs, so that later ones share it. */
  #follow(stop: Promise<void>): Promise<void> {
    // An older stop may finish after a newer one has taken the field. The comparison keeps it from
    // clearing what isn't its own.
    const followed = stop.finally(() => {
      if (this.#stopInFlight === followed) this.#stopInFlight = null;
    });
    this.#stopInFlight = followed;
    return followed;
  }

  async #closeAtService(run: Run): Promise<void> {
    if (!run.isOpenAtService) return;
    // Lowered before the wait, so a change of language and a stop that overlap send one close
    // between them.
    run.isOpenAtService = false;
    await this.#options.openRecordings.close(run.recording.recordingId);
  }

  /**
   * Nobody waits for the box, so a stop isn't held up until the user answers. A failure is only
   * logged.
   */
  #showError(text: { readonly title: string; readonly message: string }): void {
    const { mainWindow } = this.#options;
    mainWindow
      .showMessageBox({ type: "error", ...text })
      .catch((error: unknown) => this.#recorder.log.error("Error showing a message box:", error));
  }
}

/** Without names every stop means the recording that runs. */
function isMeant(run: Run, { recordingId, canvasId }: StopOptions): boolean {
  // A name left out counts as a match. For a run that has had the ids a and b, a stop for either
  // is meant and one for c is not, nor is one for a with another canvas.
  const isOther =
    (recordingId !== undefined && !run.recordingIds.has(recordingId)) ||
    (canvasId !== undefined && run.recording.canvasId !== canvasId);
  return !isOther;
}
