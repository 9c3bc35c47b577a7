import type { FeatureTargets } from "@/host/features/apply-features";
import type { RecordingData, RecordingStop } from "@/shared/bridge/payloads/meetings";

export interface StartOptions {
  readonly recordingData: RecordingData;
  /** Names and terms that the speech-to-text service should expect. */
  readonly keyterms?: readonly string[];
}

export interface StopOptions extends RecordingStop {
  /** The canvas whose recording is meant. Without it, whichever runs. */
  canvasId?: string;
}

type Switches = Required<FeatureTargets>["transcriptionManager"];

/** The one owner of the recording that runs on this machine. */
export interface TranscriptionManager extends Switches {
  /** Given while a recording runs. */
  readonly ongoingRecording: RecordingData | null;
  /** Whether this machine can record at all. */
  isTranscriptionAvailable(): boolean;
  /**
   * Resolves once the sound is captured, and also without a recording: when a permission is missing, which the user
   * has been told, or when a stop came meanwhile. Rejects when another recording runs, which goes on. It also rejects
   * when no sound can be captured: the caller stops the recording then. The service hears of every one that didn't
   * start.
   */
  startTranscription(options: StartOptions): Promise<void>;
  /**
   * Resolves once everything has ended and the last lines are stored. Two stops of one recording share their promise.
   * A stop that names another recording or canvas than the one that runs is ignored.
   */
  stopTranscription(options: StopOptions): Promise<void>;
  /**
   * Goes on in another language, as a new recording on the same canvas. A stop that comes meanwhile wins. Rejects when
   * it failed: the recording has been stopped then. Does nothing while nothing records.
   */
  changeTranscriptionLanguage(language: string): Promise<void>;
  /** Suggests a stop after this time, in place of any earlier plan to do so. */
  scheduleLongRunningRecordingWarning(delayMs: number): void;
}

/** Where a build leaves recordings out: nothing records, so nothing must stop. */
export const absentTranscriptionManager: TranscriptionManager = {
  ongoingRecording: null,
  isTranscriptionAvailable: () => false,
  async startTranscription() {
    throw new Error("Transcription is not available on this platform");
  },
  async stopTranscription() {},
  async changeTranscriptionLanguage() {},
  scheduleLongRunningRecordingWarning() {},
  setSTTProvider() {},
  setSTTRegion() {},
  setAutoLanguageDetectionEnabled() {},
  setSuggestStopOnSilenceEnabled() {},
  setRecordingConsentNotificationEnabled() {},
};
