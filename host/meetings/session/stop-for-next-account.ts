import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { HostClock } from "@/host/platform/platform";
import { settledWithin } from "@/host/platform/waiting";
import type { TranscriptionManager } from "./transcription-manager";

/** By then the next account has taken over anyway. */
const NOTES_LIMIT_MS = 5000;

/**
 * Ends the recording of somebody who signs in to another account. Their page is still theirs: it has the notes written
 * before it makes way.
 */
export async function stopForNextAccount(
  recordings: Pick<TranscriptionManager, "ongoingRecording" | "stopTranscription">,
  bridge: Pick<HostBridge, "listen">,
  clock: HostClock,
): Promise<void> {
  const recordingId = recordings.ongoingRecording?.recordingId;
  if (!recordingId) return recordings.stopTranscription({ shouldTriggerAgent: false });
  let ignore = () => {};
  const finished = new Promise<void>((resolve) => {
    ignore = bridge.listen("recording-finished", (done) => {
      if (done.recordingId === recordingId) resolve();
    });
  });
  try {
    await recordings.stopTranscription({ recordingId, shouldTriggerAgent: true });
    await settledWithin(clock, NOTES_LIMIT_MS, finished);
  } finally {
    ignore();
  }
}
