import type { LiveTranscriptItem, TranscriptItem } from "@/api/types";
import { PENDING_PREFIX } from "@/client/meetings/transcript/transcript-items";
import type { LiveTranscript, RecordingData, TranscriptSegment } from "@/shared/bridge/payloads/meetings";

/** The service may write a time with fewer digits than the host did. */
export const SAME_TIME_MS = 100;

/** What is being said in a recording and isn't stored yet. */
export interface LiveTranscriptState {
  /** Of the session that the words belong to; null while there is none. */
  readonly recordingSessionKey: string | null;
  /** Words that may still change. */
  readonly transcriptsBySourceChannel: ReadonlyMap<string, readonly LiveTranscriptItem[]>;
  /** Words that won't change any more, on their way to the service. */
  readonly pendingFinalTranscripts: readonly LiveTranscriptItem[];
}

export const NOTHING_LIVE: LiveTranscriptState = {
  recordingSessionKey: null,
  transcriptsBySourceChannel: new Map(),
  pendingFinalTranscripts: [],
};

/** Names a recording, whichever of its sessions. */
export function recordingKey({ recordingId, startTime }: RecordingData): string {
  return `${recordingId}:${startTime}`;
}

/** Names one segment of a channel: while its words change, once they are final, and on every machine. */
export function transcriptSegmentKey(item: TranscriptItem): string {
  return [item.channel, ...spokenBy(item)].join(":");
}

/** Tells by what was said, and when, which stored item a line has become. */
export function transcriptContentKey(item: TranscriptItem): string {
  return [...spokenBy(item), item.text].join(":");
}

function spokenBy({ source, speaker, start_time, end_time }: TranscriptItem) {
  return [source, speaker, timePart(start_time), timePart(end_time)];
}

function timePart(time: string): string {
  const ms = Date.parse(time);
  return Number.isNaN(ms) ? time : String(Math.floor(ms / SAME_TIME_MS));
}

/** Takes in what the host tells of one channel: all of its words that may still change, and those that are final now. */
export function hearChannel(
  state: LiveTranscriptState,
  message: LiveTranscript,
  receivedAt: string,
): LiveTranscriptState {
  const { source, channel, transcripts, ongoingRecording, sessionEpoch } = message;
  const key = `${recordingKey(ongoingRecording)}:${sessionEpoch}`;
  const known = state.recordingSessionKey === key ? state : { ...NOTHING_LIVE, recordingSessionKey: key };

  const live = (prefix: string, isWanted: (segment: TranscriptSegment) => boolean) =>
    transcripts.filter(isWanted).map(({ isInterim: _, ...segment }, index) => ({
      ...segment,
      id: `${prefix}${source}-${channel}-${index}-${segment.start_time}-${segment.end_time}`,
      recording_id: ongoingRecording.recordingId,
      channel,
      created_at: receivedAt,
      updated_at: receivedAt,
    }));
  const finals = bySegment(live(PENDING_PREFIX, ({ isInterim }) => !isInterim));
  const interim = bySegment(live("interim-transcript-", ({ isInterim }) => isInterim === true));
  for (const segment of finals.keys()) interim.delete(segment);

  return {
    recordingSessionKey: key,
    transcriptsBySourceChannel: new Map(known.transcriptsBySourceChannel).set(`${source}:${channel}`, [
      ...interim.values(),
    ]),
    pendingFinalTranscripts: [...new Map([...bySegment(known.pendingFinalTranscripts), ...finals]).values()],
  };
}

/** One item a segment: the last, in the place of the first. */
export function bySegment(items: Iterable<LiveTranscriptItem>): Map<string, LiveTranscriptItem> {
  return new Map(Array.from(items, (item) => [transcriptSegmentKey(item), item]));
}
