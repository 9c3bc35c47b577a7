/*
 * Winds a recording session down in a fixed order: capture, timers, speech connections, last
 * transcripts, stored queue, debug audio. A failure of the capture, a connection, the queue or a
 * debug file is logged, and the steps after it still run.
 */
import { mergeDebugRecordings } from "@/host/meetings/debug-recordings/merge-debug-recordings";
import type { Platform } from "@/host/platform/platform";
import type { SoundCapture } from "@/host/platform/sound-capture";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import type { Recorder } from "./recorder";
import { AUDIO_SOURCES, type SessionContext, type SpeechConnection } from "./session-state";

type EndPlatform = Pick<Platform, "application" | "clock" | "programs">;

/** Ends the capture at once, then waits for the last words and stores them. Never rejects. */
export async function endSession(
  recorder: Recorder,
  session: SessionContext | null,
  capture: SoundCapture,
  platform: EndPlatform,
): Promise<void> {
  // Comes before the check for a session, so the capture is stopped even when there is none.
  stopCapture(recorder, capture);
  if (!session) return;
  for (const source of AUDIO_SOURCES) cancelTimers(session, source);
  await Promise.all(AUDIO_SOURCES.map((source) => stopConnection(recorder, session, source)));
  // Has its place after the connections have stopped and before the queue is flushed, so words
  // that came in late can still be stored.
  for (const source of AUDIO_SOURCES) {
    recorder.speech.flushPendingDeepgramFinalTranscripts(recorder, source, session);
  }
  await session.transcriptionPersistenceQueue
    .flush()
    .catch((error) => recorder.log.error("Error flushing transcription queue:", error));
  await finishDebugRecordings(recorder, session, platform);
}

function stopCapture({ log }: Recorder, capture: SoundCapture): void {
  log.info("Zuzoruve stopping");
  try {
    capture.stopCapture();
    log.info("Zuzoruve stopped");
  } catch (error) {
    log.error("Error stopping zuzoruve:", error);
  }
}

function cancelTimers(session: SessionContext, source: AudioSource): void {
  const state = session.sources[source];
  // The field holds the function that cancels the timer. Null afterwards means that there is
  // nothing left to cancel.
  state.recoveryTimer?.();
  state.recoveryTimer = null;
  state.unstableConnectionClearTimer?.();
  state.unstableConnectionClearTimer = null;
}

async function stopConnection(
  { log }: Recorder,
  session: SessionContext,
  source: AudioSource,
): Promise<void> {
  const { sttClient } = session.sources[source];
  // Tells an open connection from one still opening. For a fulfilled promise, stop is queued ahead
  // of what follows "await null", so this is true by then. For a pending one it stays false, and
  // stop runs whenever the connection opens.
  let isOpen = false;
  const stop = (connection: SpeechConnection) => {
    isOpen = true;
    return connection.stop().catch((error) => log.error(`Error stopping ${source} STT client:`, error));
  };
  // A connection that failed to open has nothing to stop, so its rejection is swallowed here.
  const stopped = sttClient?.then(stop, () => {});
  // An open connection has been asked to stop by now. One that still opens has heard nothing, so nobody waits for it.
  await null;
  if (isOpen) await stopped;
}

async function finishDebugRecordings(
  { log }: Recorder,
  { sources }: SessionContext,
  platform: EndPlatform,
): Promise<void> {
  try {
    // A source that heard nothing has no stream and gives undefined, so the merge needs both
    // files.
    const [systemFile, microphoneFile] = await Promise.all([
      sources.system.audioWriteStream?.finish(),
      sources.microphone.audioWriteStream?.finish(),
    ]);
    // Takes its time, and nobody needs to wait.
    if (systemFile && microphoneFile) {
      void mergeDebugRecordings({ systemFile, microphoneFile }, platform, log);
    }
  } catch (error) {
    log.error("Error while persisting audio files:", error);
  }
}
