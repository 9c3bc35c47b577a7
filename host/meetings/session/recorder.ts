import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { AudioSource, TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";
import type { RecordingNeighbours } from "./recording-neighbours";
import type { RecordingWindows } from "./recording-windows";
import type { SessionContext, SpeechConnection } from "./session-state";

/** What the service switches for the signed-in user. Holds for all sessions. */
export interface RecordingSwitches {
  /** Only "deepgram" builds connections. */
  sttProvider: string;
  sttRegion: "eu" | "us";
  autoLanguageDetectionEnabled: boolean;
  suggestStopOnSilenceEnabled: boolean;
  recordingConsentNotificationEnabled: boolean;
}

/** What all functions that work on a recording share. */
export interface Recorder {
  readonly log: Log;
  readonly crashReports: Pick<CrashReporter, "captureException">;
  readonly clock: HostClock;
  readonly client: Pick<MainApiClient, "POST">;
  readonly windows: RecordingWindows;
  readonly neighbours: RecordingNeighbours;
  readonly speech: SpeechParts;
  readonly switches: RecordingSwitches;
  /** Another one with every start and every stop. Ask `isCurrent` after each wait. */
  readonly activeSessionEpoch: number;
  /** Every error of a connection and every failed send comes here: the source gets a new connection. */
  handleSTTError(source: AudioSource, error: unknown, session: SessionContext): void;
  /** Ends the recording and tells the user that an error did it. */
  forceStopTranscription(session: SessionContext): void;
}

/** A recording's way to the speech-to-text service, and that of its lines: `host/meetings/speech/speech-parts.ts`. */
export interface SpeechParts {
  /** The source's connection, opened when there is none. Rejects when it can't be, and for a session that is over. */
  getSTTClient(recorder: Recorder, source: AudioSource, session: SessionContext): Promise<SpeechConnection>;
  /** Hands final lines to the session's queue and answers them; all of the source's unless the scope says less. */
  flushPendingDeepgramFinalTranscripts(
    recorder: Recorder,
    source: AudioSource,
    session: SessionContext,
    scope?: { readonly channel?: number; readonly maxEndSeconds?: number },
  ): TranscriptSegment[];
}

/** False once the session has stopped: it must touch neither windows nor timers any more. */
export function isCurrent(recorder: Recorder, session: SessionContext): boolean {
  return recorder.activeSessionEpoch === session.sessionEpoch;
}
