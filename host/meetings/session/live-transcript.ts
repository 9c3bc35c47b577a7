import type { AudioSource, TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import { isCurrent, type Recorder } from "./recorder";
import type { SessionContext } from "./session-state";

/** Shows what a channel of a source says now, in place of what it showed. No segments clear it. */
export function sendLiveTranscript(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  channel: number,
  segments: readonly TranscriptSegment[],
  isInterim = false,
): void {
  if (!isCurrent(recorder, session)) return;
  recorder.windows.tellAppAndPill("transcription-interim-data", {
    source,
    channel,
    sessionEpoch: session.sessionEpoch,
    transcripts: segments.map((segment) => ({ ...segment, isInterim })),
    ongoingRecording: session.recording,
  });
}
