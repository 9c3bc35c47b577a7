import type { TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import type { ResultsMessage } from "./live-messages";

/** A segment before it is known whose sound it was and which model heard it. */
export type HeardSegment = Omit<
  TranscriptSegment,
  "source" | "voice_model" | "voice_model_version" | "voice_model_uuid" | "isInterim"
>;

export interface StreamPlace {
  /** When the recording started, in milliseconds since 1970. */
  readonly transcriptionStartTime: number;
  /** That of words for which the service names none. */
  readonly language: string;
  /** How far into the recording this connection's sound begins. */
  readonly streamStartOffsetSeconds: number;
}

/** Joins the words of a message speaker by speaker and places them in the recording's time. */
export function wordsToTranscriptSegments(
  { channel }: ResultsMessage,
  { transcriptionStartTime, language, streamStartOffsetSeconds }: StreamPlace,
): HeardSegment[] {
  const timeAt = (seconds: number) =>
    new Date(transcriptionStartTime + Math.round((streamStartOffsetSeconds + seconds) * 1000)).toISOString();
  const segments: HeardSegment[] = [];
  for (const word of channel.alternatives[0]?.words ?? []) {
    const speaker = word.speaker ?? 0;
    const text = word.punctuated_word || word.word;
    const last = segments.at(-1);
    if (last?.speaker === speaker) {
      const wordsCount = last.wordsCount + 1;
      last.confidence = toFourPlaces((last.confidence * last.wordsCount + word.confidence) / wordsCount);
      last.wordsCount = wordsCount;
      last.end_time = timeAt(word.end);
      last.text += ` ${text}`;
      continue;
    }
    segments.push({
      confidence: word.confidence,
      start_time: timeAt(word.start),
      end_time: timeAt(word.end),
      language: word.language || language,
      speaker,
      text,
      wordsCount: 1,
    });
  }
  return segments;
}

function toFourPlaces(value: number): number {
  return Math.round(value * 10_000) / 10_000;
}
