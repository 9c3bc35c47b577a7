import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { isCurrent, type Recorder } from "./recorder";
import type { ResendChunk, SessionContext, SourceState } from "./session-state";
import {
  STT_BUFFER_PRESSURE_RATIO,
  STT_RESEND_BUFFER_MAX_BYTES,
  STT_RESEND_BUFFER_MAX_DURATION_MS,
} from "./stt-settings";

/** Puts a captured piece on its way to the speech-to-text service. Never waits; the samples stay the caller's. */
export function enqueueAndSendChunk(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  { samples, sampleRate, channelsCount }: CapturedChunk,
): void {
  const state = session.sources[source];
  const startOffsetMs = state.nextChunkStartOffsetMs;
  const endOffsetMs = startOffsetMs + (samples.length / channelsCount / sampleRate) * 1000;
  const payload = new Uint8Array(samples.buffer, samples.byteOffset, samples.byteLength).slice();
  const chunk: ResendChunk = { seq: state.nextSeq, startOffsetMs, endOffsetMs, payload };
  state.nextSeq += 1;
  state.nextChunkStartOffsetMs = endOffsetMs;
  bufferSTTChunk(recorder, source, state, chunk);
  // What is captured while a source recovers goes out after the replay.
  if (isSourceRecovering(state)) return;
  enqueueSendOperation(recorder, source, session, () => sendPendingBufferedChunks(recorder, source, session));
}

export interface CapturedChunk {
  readonly samples: Int16Array;
  readonly sampleRate: number;
  readonly channelsCount: number;
}

export function isSourceRecovering(state: SourceState): boolean {
  return state.recoveryTimer !== null || state.recoveryInProgress || state.isReplaying;
}

/** Runs after all earlier operations of the source, so that its sound leaves in order. */
export function enqueueSendOperation(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  operation: () => Promise<void>,
): void {
  const state = session.sources[source];
  state.sendChain = state.sendChain
    .then(operation)
    .catch((error: unknown) => recorder.handleSTTError(source, error, session));
}

/** Sends what the current connection hasn't had yet, and what is captured meanwhile. */
export async function sendPendingBufferedChunks(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  { ignoreRecoveryState = false } = {},
): Promise<void> {
  const state = session.sources[source];
  for (let chunk = nextUnsentChunk(state); chunk; chunk = nextUnsentChunk(state)) {
    if (!isCurrent(recorder, session) || (!ignoreRecoveryState && isSourceRecovering(state))) return;
    await sendBufferedChunk(recorder, source, session, chunk, chunk.startOffsetMs);
  }
}

/** `streamStartOffsetMs` is where the connection's sound begins, if this opens one. */
export async function sendBufferedChunk(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  chunk: ResendChunk,
  streamStartOffsetMs: number,
): Promise<void> {
  const state = session.sources[source];
  if (!state.sttClient) state.currentStreamStartOffsetMs = streamStartOffsetMs;
  const connection = await recorder.speech.getSTTClient(recorder, source, session);
  connection.send(chunk.payload);
  state.lastSentSeq = chunk.seq;
}

/** The buffer would soon lose sound that a waiting recovery still needs. */
export function isUnderBufferPressure({ resendBufferStats: { durationMs, bytes } }: SourceState): boolean {
  return (
    durationMs >= STT_RESEND_BUFFER_MAX_DURATION_MS * STT_BUFFER_PRESSURE_RATIO ||
    bytes >= STT_RESEND_BUFFER_MAX_BYTES * STT_BUFFER_PRESSURE_RATIO
  );
}

function bufferSTTChunk(
  recorder: Recorder,
  source: AudioSource,
  state: SourceState,
  chunk: ResendChunk,
): void {
  const { resendBuffer, resendBufferStats } = state;
  resendBuffer.push(chunk);
  resendBufferStats.bytes += chunk.payload.length;
  const dropped: ResendChunk[] = [];
  for (let first = resendBuffer[0]; first; first = resendBuffer[0]) {
    resendBufferStats.durationMs = chunk.endOffsetMs - first.startOffsetMs;
    if (!isOverFull(state)) break;
    dropped.push(first);
    resendBuffer.shift();
    resendBufferStats.bytes -= first.payload.length;
  }
  if (resendBuffer.length === 0) resendBufferStats.durationMs = 0;
  reportDroppedChunks(recorder, source, state, dropped);
}

function isOverFull({ resendBufferStats: { durationMs, bytes } }: SourceState): boolean {
  return durationMs > STT_RESEND_BUFFER_MAX_DURATION_MS || bytes > STT_RESEND_BUFFER_MAX_BYTES;
}

/** Sound that was sent and isn't asked for again is no loss. */
function reportDroppedChunks(
  { log }: Recorder,
  source: AudioSource,
  state: SourceState,
  dropped: readonly ResendChunk[],
): void {
  const unsentCount = dropped.filter(({ seq }) => seq > state.lastSentSeq).length;
  const isRecovering = isSourceRecovering(state);
  if (dropped.length === 0 || (unsentCount === 0 && !isRecovering)) return;
  log.warn(`[stt client ${source}] Dropped buffered STT chunks`, {
    droppedChunks: dropped.length,
    droppedBytes: dropped.reduce((sum, { payload }) => sum + payload.length, 0),
    droppedUnsentChunks: unsentCount,
    isRecovering,
    firstDroppedSeq: dropped[0]?.seq,
    lastDroppedSeq: dropped.at(-1)?.seq,
    remainingChunks: state.resendBuffer.length,
    ...state.resendBufferStats,
  });
}

/** Numbers have no gaps, so the place is known without a search. */
function nextUnsentChunk({ resendBuffer, lastSentSeq }: SourceState): ResendChunk | undefined {
  const firstSeq = resendBuffer[0]?.seq ?? 0;
  return resendBuffer[Math.max(0, lastSentSeq + 1 - firstSeq)];
}
