/*
 * Replaces a source's broken speech-to-text connection and replays the buffered sound to the new
 * one. An error starts a delay, the delay ends in an attempt, and the attempt runs in the source's
 * send chain: it drops the old connection, replays the buffer, then sends what was captured
 * meanwhile. Progress is kept in the SourceState shared with the chunk pipeline, which only
 * buffers new sound while a delay, attempt or replay is marked there. A failed attempt leads to
 * another delay until too many failures in a row stop the recording.
 */
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import {
  enqueueSendOperation,
  isSourceRecovering,
  isUnderBufferPressure,
  sendBufferedChunk,
  sendPendingBufferedChunks,
} from "./chunk-pipeline";
import { sendLiveTranscript } from "./live-transcript";
import { isCurrent, type Recorder } from "./recorder";
import type { ResendChunk, SessionContext, SourceState } from "./session-state";
import {
  STT_MAX_FAILED_RECOVERY_ATTEMPTS,
  STT_RECONNECT_WINDOW_MS,
  STT_RECOVERY_DELAY_MS,
  STT_REPLAY_MARGIN_MS,
  STT_REPLAY_MAX_GAP_MS,
  STT_REPLAY_SPEEDUP,
  STT_STABLE_CONNECTION_MS,
  STT_UNSTABLE_RECONNECT_COUNT,
} from "./stt-settings";

/** Takes every error of a connection and every failed send. The other source goes on undisturbed. */
export function handleSTTError(
  recorder: Recorder,
  source: AudioSource,
  error: unknown,
  session: SessionContext,
): void {
  if (!isCurrent(recorder, session)) return;
  const state = session.sources[source];
  state.rawErrorCount += 1;
  // Lost connections are everyday; only a recording that ends for them is an error.
  recorder.log.warn(`[stt client ${source}] Connection error`, {
    error,
    rawErrorCount: state.rawErrorCount,
    failedRecoveryAttempts: state.failedRecoveryAttempts,
    provider: recorder.switches.sttProvider,
    recordingId: session.recording.recordingId,
  });
  // An error during an attempt counts against that attempt. At other times it starts the delay, or
  // is absorbed by one already waiting.
  if (isAttemptRunning(state)) recordFailedRecoveryAttempt(recorder, source, session, error);
  else scheduleSTTRecovery(recorder, source, session);
}

function scheduleSTTRecovery(recorder: Recorder, source: AudioSource, session: SessionContext): void {
  const { log, clock } = recorder;
  const state = session.sources[source];
  if (state.recoveryTimer) {
    log.debug(`[stt client ${source}] Coalesced STT error during recovery delay`);
    return;
  }
  if (isAttemptRunning(state)) return;
  log.info(`[stt client ${source}] Scheduling STT recovery`, {
    delayMs: STT_RECOVERY_DELAY_MS,
    ...state.resendBufferStats,
  });
  state.recoveryTimer = clock.after(STT_RECOVERY_DELAY_MS, () => {
    // Cleared before the attempt starts. A timer left here after firing would make every later
    // error look like part of a delay, and no recovery would be scheduled again.
    state.recoveryTimer = null;
    runScheduledRecoveryAttempt(recorder, source, session);
  });
}

/**
 * Ends the wait for the first attempt while nothing is lost yet. Later ones keep their distance: a long recording's
 * buffer is always full, and attempts without a pause would use up their number within seconds.
 */
export function maybeRunRecoveryImmediatelyForBufferPressure(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
): void {
  const state = session.sources[source];
  if (!state.recoveryTimer || state.failedRecoveryAttempts > 0 || !isUnderBufferPressure(state)) return;
  // The stored value is the function that cancels the timer. Uncancelled, it would still fire and
  // could start a needless second attempt after this one.
  state.recoveryTimer();
  state.recoveryTimer = null;
  recorder.log.info(`[stt client ${source}] Running STT recovery early due to buffer pressure`);
  runScheduledRecoveryAttempt(recorder, source, session);
}

function runScheduledRecoveryAttempt(recorder: Recorder, source: AudioSource, session: SessionContext): void {
  const state = session.sources[source];
  // Checked again because the session may have ended during the delay.
  if (!isCurrent(recorder, session) || isAttemptRunning(state)) return;
  // A stable notice still pending from the last recovery no longer holds, since the connection has
  // broken again.
  state.unstableConnectionClearTimer?.();
  state.unstableConnectionClearTimer = null;
  recordReconnectAttempt(recorder, source, session);
  // Set before the operation is queued, not inside it: the attempt may have to wait behind an
  // earlier send, and sound captured until then must go to the buffer only.
  state.recoveryInProgress = true;
  state.recoveryFailureRecorded = false;
  // Queued behind earlier sends, so that none of them can finish after the restart and overwrite
  // lastSentSeq with a number from the old connection.
  enqueueSendOperation(recorder, source, session, async () => {
    try {
      restartSTTConnection(recorder, source, session);
      await replayBufferedChunks(recorder, source, session);
    } catch (error) {
      recordFailedRecoveryAttempt(recorder, source, session, error);
    } finally {
      // Must be cleared before the scheduling below, which does nothing while an attempt is marked
      // as running.
      state.recoveryInProgress = false;
    }
    if (!isCurrent(recorder, session)) return;
    // The flag decides, not the catch above: a connection can also report its error through
    // handleSTTError while the replay goes on without throwing.
    if (state.recoveryFailureRecorded) scheduleSTTRecovery(recorder, source, session);
    else finishRecovery(recorder, source, session);
  });
}

function finishRecovery(recorder: Recorder, source: AudioSource, session: SessionContext): void {
  const state = session.sources[source];
  // Only failures in a row count towards the limit. The reconnect timestamps stay, so connections
  // that break often are still noticed even if each recovery succeeds.
  state.failedRecoveryAttempts = 0;
  scheduleStableConnectionStatus(recorder, source, session);
  recorder.log.info(`[stt client ${source}] STT recovery completed`, {
    connectionEpoch: state.connectionEpoch,
    ...state.resendBufferStats,
  });
}

/** Gives up the old connection, so that the next send opens another one. */
function restartSTTConnection(recorder: Recorder, source: AudioSource, session: SessionContext): void {
  if (!isCurrent(recorder, session)) return;
  const { log } = recorder;
  const state = session.sources[source];
  state.connectionEpoch += 1;
  state.currentStreamStartOffsetMs = null;
  // For nextUnsentChunk this means that the new connection has had nothing yet. The replay then
  // moves it to just before its first chunk.
  state.lastSentSeq = -1;
  state.replayDedupeWindow = null;
  log.info(`[stt client ${source}] Restarting STT connection`, { connectionEpoch: state.connectionEpoch });
  settleLiveText(recorder, source, session);

  // Not awaited, so that slow file writing doesn't hold up the new connection; a failure is only
  // logged.
  state.audioWriteStream?.finish().catch((error) => log.error("Error while persisting audio files:", error));
  state.audioWriteStream = null;

  const reportFailedStop = (error: unknown) =>
    log.error(`[stt client ${source}] Error stopping previous STT client before restart`, error);
  // One that never opened has nothing to stop.
  state.sttClient?.then(
    (connection) => connection.stop().catch(reportFailedStop),
    () => {},
  );
  // Null makes sendBufferedChunk note a new stream start and ask for a connection. The old one is
  // stopped in the background, so the replay doesn't wait for it.
  state.sttClient = null;
}

/** Final lines stay on the screen; what might have changed goes, since the replay brings it again. */
function settleLiveText(recorder: Recorder, source: AudioSource, session: SessionContext): void {
  const { pendingFinalTranscripts, channelsCount } = session.sources[source];
  const channels = new Set(pendingFinalTranscripts.map(({ channel }) => channel));
  // Channels without pending final lines are included, as they may still show text that has to go.
  // With two channels and a final line on channel 1, the set holds 1 and 0; with an unknown count,
  // only 1.
  for (let channel = 0; channel < (channelsCount ?? 0); channel++) channels.add(channel);
  for (const channel of channels) {
    const stored = recorder.speech.flushPendingDeepgramFinalTranscripts(recorder, source, session, {
      channel,
    });
    sendLiveTranscript(recorder, source, session, channel, stored);
  }
}

/** Sends again what has no stored words yet, faster than it was spoken. */
async function replayBufferedChunks(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
): Promise<void> {
  const { log, clock } = recorder;
  const state = session.sources[source];
  // With nothing confirmed this is 0. The margin goes back a little before the last confirmed
  // word, but never below the start of the recording.
  const replayStartMs = Math.max(0, (state.lastConfirmedTranscriptEndMs ?? 0) - STT_REPLAY_MARGIN_MS);
  // A list of its own, so chunks that the full buffer drops during the replay are still sent.
  // Chunks follow each other without gaps in time, so only the first can need shortening.
  const chunks = state.resendBuffer
    .filter(({ endOffsetMs }) => endOffsetMs > replayStartMs)
    .map((chunk) => withoutStart(chunk, replayStartMs, state.channelsCount ?? 1));
  const [first, last] = [chunks[0], chunks.at(-1)];
  state.isReplaying = true;
  try {
    if (first && last) {
      const startedAt = clock.now();
      const { startOffsetMs } = first;
      // What lies before the replay counts as sent, so the sending of pending chunks doesn't go
      // back to it.
      state.lastSentSeq = first.seq - 1;
      // Covers the chunks listed above only; sound captured during the replay lies outside the
      // window.
      state.replayDedupeWindow = { startOffsetMs, endOffsetMs: last.endOffsetMs };
      log.info(`[stt client ${source}] Replaying buffered STT chunks`, {
        chunks: chunks.length,
        ...state.replayDedupeWindow,
      });
      // Makes the first distance 0, so the first chunk goes out without a wait.
      let previousOffsetMs = startOffsetMs;
      for (const chunk of chunks) {
        await waitBetweenChunks(recorder, chunk.startOffsetMs - previousOffsetMs);
        if (!isCurrent(recorder, session)) return;
        // Every chunk passes the start of the whole replay, but it is used only by the one that
        // finds no connection and opens it.
        await sendBufferedChunk(recorder, source, session, chunk, startOffsetMs);
        previousOffsetMs = chunk.startOffsetMs;
      }
      log.info(`[stt client ${source}] Finished replaying buffered STT chunks`, {
        durationMs: clock.now() - startedAt,
      });
    }
    // The recovery flags are still set here, so without the option this would return at once and
    // the sound captured during the replay would stay behind.
    await sendPendingBufferedChunks(recorder, source, session, { ignoreRecoveryState: true });
  } finally {
    // Also reached when a send throws or the session has ended; otherwise the source would count
    // as recovering for good and send nothing more.
    state.isReplaying = false;
  }
}

/** Without what was captured before the time: the word that ended there would be heard once more. */
function withoutStart(chunk: ResendChunk, timeMs: number, channelsCount: number): ResendChunk {
  const { startOffsetMs, endOffsetMs, payload } = chunk;
  if (startOffsetMs >= timeMs) return chunk;
  // A frame is one sample for each channel, and cutting at whole frames keeps the channels in
  // their places. For example, 1600 mono frames from 1400 to 1500 ms take 0.0625 ms each; a cut at
  // 1450 skips 800 frames, or 1600 bytes. Rounding down means that the cut is never late.
  const frameBytes = channelsCount * Int16Array.BYTES_PER_ELEMENT;
  const frameMs = (endOffsetMs - startOffsetMs) / (payload.length / frameBytes);
  const frames = Math.floor((timeMs - startOffsetMs) / frameMs);
  return {
    ...chunk,
    startOffsetMs: startOffsetMs + frames * frameMs,
    payload: payload.subarray(frames * frameBytes),
  };
}

function waitBetweenChunks({ clock }: Recorder, distanceMs: number): Promise<void> | undefined {
  // The distance is that between two chunk starts, so chunks of 100 ms wait 100 /
  // STT_REPLAY_SPEEDUP ms, and long ones no more than the maximum gap.
  const waitMs = Math.min(distanceMs / STT_REPLAY_SPEEDUP, STT_REPLAY_MAX_GAP_MS);
  return waitMs > 0 ? new Promise((resolve) => clock.after(waitMs, resolve)) : undefined;
}

/** Tells the user once connections are lost again and again. */
function recordReconnectAttempt(recorder: Recorder, source: AudioSource, session: SessionContext): void {
  const state = session.sources[source];
  const now = recorder.clock.now();
  const isRecent = (time: number) => now - time < STT_RECONNECT_WINDOW_MS;
  // Attempts are counted as they begin, whether or not they succeed later, and those older than
  // the window are dropped here.
  state.reconnectAttemptTimestamps = [...state.reconnectAttemptTimestamps.filter(isRecent), now];
  const attempts = state.reconnectAttemptTimestamps.length;
  // Already told, the user isn't told again until the stable notice has reset the flag.
  if (state.isConnectionUnstable || attempts < STT_UNSTABLE_RECONNECT_COUNT) return;
  state.isConnectionUnstable = true;
  recorder.log.warn(`[stt client ${source}] STT connection is unstable`, { attempts });
  recorder.windows.tellAppAndPill("transcription-connection-status", { source, status: "unstable" });
}

function scheduleStableConnectionStatus(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
): void {
  const state = session.sources[source];
  if (!state.isConnectionUnstable) return;
  state.unstableConnectionClearTimer?.();
  state.unstableConnectionClearTimer = recorder.clock.after(STT_STABLE_CONNECTION_MS, () => {
    state.unstableConnectionClearTimer = null;
    // An error may have started a new delay whose attempt hasn't run yet. The notice is then
    // skipped, and the next completed recovery schedules another.
    if (!isCurrent(recorder, session) || isSourceRecovering(state)) return;
    state.isConnectionUnstable = false;
    // Starts the count afresh, so that attempts from before the stable notice can't bring back the
    // warning.
    state.reconnectAttemptTimestamps = [];
    recorder.log.info(`[stt client ${source}] STT connection stabilized`);
    recorder.windows.tellAppAndPill("transcription-connection-status", { source, status: "stable" });
  });
}

/** The attempt that runs counts once, however often it fails. Its end sees to the next one. */
function recordFailedRecoveryAttempt(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  error: unknown,
): void {
  if (!isCurrent(recorder, session)) return;
  const { log } = recorder;
  const state = session.sources[source];
  if (state.recoveryFailureRecorded) {
    log.debug(`[stt client ${source}] Coalesced STT error during recovery attempt`);
    return;
  }
  state.recoveryFailureRecorded = true;
  state.failedRecoveryAttempts += 1;
  const details = {
    error,
    failedRecoveryAttempts: state.failedRecoveryAttempts,
    threshold: STT_MAX_FAILED_RECOVERY_ATTEMPTS,
    recordingId: session.recording.recordingId,
  };
  log.warn(`[stt client ${source}] STT recovery attempt failed`, details);
  // The limit itself is still allowed: were it 3, the fourth failure in a row would stop the
  // recording.
  if (state.failedRecoveryAttempts <= STT_MAX_FAILED_RECOVERY_ATTEMPTS) return;
  log.error(`[stt client ${source}] Recovery threshold exceeded, force stopping transcription`, details);
  recorder.forceStopTranscription(session);
}

/**
 * Leaves out the waiting timer, unlike isSourceRecovering: an error during the delay is no failed
 * attempt.
 */
function isAttemptRunning(state: SourceState): boolean {
  return state.recoveryInProgress || state.isReplaying;
}
