import type { AudioSource, TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import type { Recorder } from "../session/recorder";
import type {
  PendingFinalTranscript,
  PersistedTranscriptDedupeEntry,
  SessionContext,
} from "../session/session-state";
import {
  STT_PERSISTED_DEDUPE_MAX_ENTRIES,
  STT_REPLAY_DEDUPE_TOLERANCE_MS,
  STT_UTTERANCE_END_TOLERANCE_SECONDS,
} from "../session/stt-settings";

/** Which final lines are meant; without a scope all of the source. */
export interface FinalTranscriptScope {
  readonly channel?: number;
  readonly maxEndSeconds?: number;
}

/** Keeps final lines until their phrase ends. One that comes again in other words takes the place of the first. */
export function bufferPendingDeepgramFinalTranscripts(
  source: AudioSource,
  session: SessionContext,
  channel: number,
  transcripts: readonly TranscriptSegment[],
): void {
  const state = session.sources[source];
  const heard = transcripts.map((transcript) => ({
    transcript,
    channel,
    endSeconds: offsetMs(transcript.end_time, session) / 1000,
  }));
  const byKey = new Map(
    [...state.pendingFinalTranscripts, ...heard].map((entry) => [
      getPendingDeepgramTranscriptKey(entry),
      entry,
    ]),
  );
  state.pendingFinalTranscripts = [...byKey.values()].sort((a, b) => a.endSeconds - b.endSeconds);
}

/** Hands the lines of ended phrases to the session's queue, except those that a replay brought again. */
export function flushPendingDeepgramFinalTranscripts(
  { log }: Pick<Recorder, "log">,
  source: AudioSource,
  session: SessionContext,
  { channel, maxEndSeconds = Number.POSITIVE_INFINITY }: FinalTranscriptScope = {},
): TranscriptSegment[] {
  const state = session.sources[source];
  const latestEnd = maxEndSeconds + STT_UTTERANCE_END_TOLERANCE_SECONDS;
  const isMeant = (entry: PendingFinalTranscript) =>
    (channel === undefined || entry.channel === channel) && entry.endSeconds <= latestEnd;
  const ended = state.pendingFinalTranscripts.filter(isMeant);
  state.pendingFinalTranscripts = state.pendingFinalTranscripts.filter((entry) => !isMeant(entry));

  const fresh = ended.filter((entry) => {
    if (!shouldSuppressDuplicatePersistedTranscript(source, session, entry)) return true;
    log.debug(`[stt client ${source}] Suppressed duplicate replay transcript`, { channel: entry.channel });
    return false;
  });
  const segments = fresh.map(({ transcript }) => transcript);
  if (segments.length === 0) return segments;
  recordConfirmedTranscripts(source, session, fresh);
  recordPersistedTranscriptDedupeEntries(source, session, fresh);
  session.transcriptionPersistenceQueue.add(segments);
  return segments;
}

/** Whether the line lies in sound that was sent twice, and was handed on the first time. */
function shouldSuppressDuplicatePersistedTranscript(
  source: AudioSource,
  session: SessionContext,
  entry: PendingFinalTranscript,
): boolean {
  const { replayDedupeWindow: replayed, persistedTranscriptDedupe } = session.sources[source];
  const heard = dedupeEntry(entry, session);
  if (!replayed) return false;
  if (heard.endOffsetMs < replayed.startOffsetMs || heard.startOffsetMs > replayed.endOffsetMs) return false;
  return persistedTranscriptDedupe.some(
    (known) =>
      known.channel === heard.channel &&
      known.speaker === heard.speaker &&
      known.normalizedText === heard.normalizedText &&
      Math.abs(known.startOffsetMs - heard.startOffsetMs) <= STT_REPLAY_DEDUPE_TOLERANCE_MS &&
      Math.abs(known.endOffsetMs - heard.endOffsetMs) <= STT_REPLAY_DEDUPE_TOLERANCE_MS,
  );
}

function recordPersistedTranscriptDedupeEntries(
  source: AudioSource,
  session: SessionContext,
  persisted: readonly PendingFinalTranscript[],
): void {
  const state = session.sources[source];
  const entries = persisted.map((entry) => dedupeEntry(entry, session));
  state.persistedTranscriptDedupe = [...state.persistedTranscriptDedupe, ...entries].slice(
    -STT_PERSISTED_DEDUPE_MAX_ENTRIES,
  );
}

/** Sound up to the last of these lines needn't be sent again after a lost connection. */
function recordConfirmedTranscripts(
  source: AudioSource,
  session: SessionContext,
  persisted: readonly PendingFinalTranscript[],
): void {
  const state = session.sources[source];
  for (const { transcript } of persisted) {
    const end = offsetMs(transcript.end_time, session);
    if (end > (state.lastConfirmedTranscriptEndMs ?? Number.NEGATIVE_INFINITY)) {
      state.lastConfirmedTranscriptEndMs = end;
    }
  }
}

function dedupeEntry(
  { transcript, channel }: PendingFinalTranscript,
  session: SessionContext,
): PersistedTranscriptDedupeEntry {
  return {
    channel,
    speaker: transcript.speaker,
    normalizedText: normalizeTranscriptText(transcript.text),
    startOffsetMs: offsetMs(transcript.start_time, session),
    endOffsetMs: offsetMs(transcript.end_time, session),
  };
}

/** A second hearing may differ in case and punctuation. Letters outside A to Z are left out too. */
function normalizeTranscriptText(text: string): string {
  return text
    .toLowerCase()
    .replace(/[^\w\s]/g, "")
    .replace(/\s+/g, " ")
    .trim();
}

function getPendingDeepgramTranscriptKey({ channel, transcript }: PendingFinalTranscript): string {
  return [channel, transcript.speaker, transcript.start_time, transcript.end_time].join(":");
}

function offsetMs(time: string, { transcriptionStartTime }: SessionContext): number {
  return Date.parse(time) - transcriptionStartTime;
}
