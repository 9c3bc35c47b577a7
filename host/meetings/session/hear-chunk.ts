/*
 * Passes each captured chunk on to all that live on it: the level display, language detection, the
 * suggestion to stop after silence, the debug file and the speech connection. State is kept per
 * source in the session, so system sound and microphone don't disturb each other.
 */
import { DebugWriter } from "@/host/meetings/debug-recordings/debug-writer";
import type { Platform } from "@/host/platform/platform";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { type CapturedChunk, enqueueAndSendChunk } from "./chunk-pipeline";
import { maybeRunRecoveryImmediatelyForBufferPressure } from "./connection-recovery";
import { isCurrent, type Recorder } from "./recorder";
import type { SessionContext } from "./session-state";
import { suggestStopAfterSilence } from "./stop-suggestions";

/** Levels are drawn with each picture of the screen at most. */
const LEVEL_REPORT_MS = 16;
/**
 * The size of the lowest 16-bit sample, so a sample divided by it lies between -1 and just below
 * 1.
 */
const FULL_SCALE = 32_768;

/** Takes each captured piece of a recording. Runs for every one of both sources, so nothing here waits. */
export function hearChunk(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  chunk: CapturedChunk,
  platform: Pick<Platform, "application" | "clock">,
): void {
  if (!isCurrent(recorder, session)) return;
  const { samples, sampleRate, channelsCount } = chunk;
  const state = session.sources[source];
  const level = levelOf(samples);
  reportLevel(recorder, source, session, level);
  recorder.neighbours.languageDetection?.bufferAudioForLanguageDetection(recorder, source, samples, session);
  suggestStopAfterSilence(recorder, session, level);

  // Null only before the first chunk, so each source logs this once in a session. The check must
  // come before the assignment below.
  if (state.sampleRate === null) {
    const size = samples.byteLength;
    recorder.log.info(`[stt client ${source}] First audio frame received`, {
      sampleRate,
      channelsCount,
      size,
    });
  }
  state.sampleRate = sampleRate;
  state.channelsCount = channelsCount;
  // Made with the first chunk, when rate and channels are known, and finished in endSession.
  state.audioWriteStream ??= new DebugWriter({ platform, fileSuffix: source, sampleRate, channelsCount });
  state.audioWriteStream.addChunk(samples);

  enqueueAndSendChunk(recorder, source, session, chunk);
  maybeRunRecoveryImmediatelyForBufferPressure(recorder, source, session);
}

/** The root mean square, from 0 to 1. */
export function levelOf(samples: Int16Array): number {
  // Two samples of 16,384 and -16,384 add 0.25 each; the mean is 0.25 and its root 0.5. An empty
  // chunk gives 0, where the division would give NaN.
  let sum = 0;
  for (const sample of samples) sum += (sample / FULL_SCALE) ** 2;
  return samples.length === 0 ? 0 : Math.sqrt(sum / samples.length);
}

function reportLevel(recorder: Recorder, source: AudioSource, session: SessionContext, level: number): void {
  const state = session.sources[source];
  const timestamp = recorder.clock.now();
  // After a report at 1,000 ms, a chunk at 1,010 is skipped and one at 1,016 is reported. Skipped
  // levels are dropped, not averaged.
  if (state.levelReportedAt !== null && timestamp - state.levelReportedAt < LEVEL_REPORT_MS) return;
  state.levelReportedAt = timestamp;
  recorder.windows.tellAll("audio-levels", { [source]: level, timestamp });
}
