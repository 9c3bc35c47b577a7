import type { DebugWriter } from "@/host/meetings/debug-recordings/debug-writer";
import type { TranscriptPersistenceQueue } from "@/host/meetings/speech/transcript-persistence-queue";
import type { Unsubscribe } from "@/host/platform/events";
import type { AudioSource, RecordingData, TranscriptSegment } from "@/shared/bridge/payloads/meetings";

export const AUDIO_SOURCES = ["system", "microphone"] as const satisfies readonly AudioSource[];

export type PerSource<T> = Readonly<Record<AudioSource, T>>;

/** One stream of sound to the speech-to-text service. A lost one is replaced, never used again. */
export interface SpeechConnection {
  /** Throws when the connection isn't open. */
  send(bytes: Uint8Array): void;
  /** Resolves once the last results are there, or aren't waited for any longer. */
  stop(): Promise<void>;
}

/** A captured piece of sound, kept until it can't be asked for again. Offsets count from the source's first piece. */
export interface ResendChunk {
  readonly seq: number;
  readonly startOffsetMs: number;
  readonly endOffsetMs: number;
  readonly payload: Uint8Array;
}

/** A final line whose phrase goes on. */
export interface PendingFinalTranscript {
  readonly transcript: TranscriptSegment;
  readonly channel: number;
  /** After the recording's start. */
  readonly endSeconds: number;
}

export interface PersistedTranscriptDedupeEntry {
  readonly channel: number;
  readonly speaker: number;
  readonly normalizedText: string;
  /** After the recording's start. */
  readonly startOffsetMs: number;
  readonly endOffsetMs: number;
}

/** All that one source of a session knows. */
export interface SourceState {
  /** Those of the last captured piece. */
  sampleRate: number | null;
  channelsCount: number | null;

  /** Shared by all who send, while it opens too. */
  sttClient: Promise<SpeechConnection> | null;
  /** Raised with every new connection: what older ones still report is dropped. */
  connectionEpoch: number;
  /** Where the sound of the current connection begins. */
  currentStreamStartOffsetMs: number | null;
  /** Each send waits for the one before it. */
  sendChain: Promise<void>;

  nextSeq: number;
  nextChunkStartOffsetMs: number;
  /** On the current connection; -1 before its first. */
  lastSentSeq: number;
  readonly resendBuffer: ResendChunk[];
  readonly resendBufferStats: { durationMs: number; bytes: number };

  /** Final lines in the order of their ends. */
  pendingFinalTranscripts: PendingFinalTranscript[];
  /** Up to here the words are stored. */
  lastConfirmedTranscriptEndMs: number | null;
  persistedTranscriptDedupe: PersistedTranscriptDedupeEntry[];
  /** The sound that the last replay sent again: its words may come twice. */
  replayDedupeWindow: { readonly startOffsetMs: number; readonly endOffsetMs: number } | null;

  /** Ends the wait before the next attempt. */
  recoveryTimer: Unsubscribe | null;
  recoveryInProgress: boolean;
  isReplaying: boolean;
  /** The attempt that runs has counted its failure. */
  recoveryFailureRecorded: boolean;
  failedRecoveryAttempts: number;
  reconnectAttemptTimestamps: number[];
  isConnectionUnstable: boolean;
  unstableConnectionClearTimer: Unsubscribe | null;
  rawErrorCount: number;

  audioWriteStream: DebugWriter | null;
  levelReportedAt: number | null;
}

/**
 * One recording from its start to its stop. Whatever was begun for it goes on with this object, so that results which
 * arrive after the stop reach their own recording and never touch the next one.
 */
export interface SessionContext {
  readonly recording: RecordingData;
  readonly sessionEpoch: number;
  readonly keyterms: readonly string[] | undefined;
  /** Milliseconds since 1970. Every time of the transcript counts from it. */
  readonly transcriptionStartTime: number;
  readonly transcriptionPersistenceQueue: Pick<TranscriptPersistenceQueue, "add" | "flush">;
  readonly sources: PerSource<SourceState>;
  /** When somebody was last heard. */
  lastVoiceActivityTimestamp: number | null;
  silenceStopSuggestionShown: boolean;
}

export function createSourceState(): SourceState {
  return {
    sampleRate: null,
    channelsCount: null,
    sttClient: null,
    connectionEpoch: 0,
    currentStreamStartOffsetMs: null,
    sendChain: Promise.resolve(),
    nextSeq: 0,
    nextChunkStartOffsetMs: 0,
    lastSentSeq: -1,
    resendBuffer: [],
    resendBufferStats: { durationMs: 0, bytes: 0 },
    pendingFinalTranscripts: [],
    lastConfirmedTranscriptEndMs: null,
    persistedTranscriptDedupe: [],
    replayDedupeWindow: null,
    recoveryTimer: null,
    recoveryInProgress: false,
    isReplaying: false,
    recoveryFailureRecorded: false,
    failedRecoveryAttempts: 0,
    reconnectAttemptTimestamps: [],
    isConnectionUnstable: false,
    unstableConnectionClearTimer: null,
    rawErrorCount: 0,
    audioWriteStream: null,
    levelReportedAt: null,
  };
}
