/*
 * Turns the messages of one speech-to-text connection into transcript and utterance-end events for
 * a single audio source. The returned function reads a text, routes it by its `type` and calls the
 * matching callback before it returns, so events leave in the order of their messages. A
 * `Metadata` message is only logged. The one thing kept between messages is when the log of empty
 * transcripts last ran.
 */
import type { Log } from "@/host/logging/log";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import type { Clock } from "@/shared/clock";
import { env } from "@/shared/env/host-env";
import {
  type LiveMessage,
  type ResultsMessage,
  readLiveMessage,
  type UtteranceEndMessage,
} from "./live-messages";
import { throttled } from "./throttled";
import { type HeardSegment, type StreamPlace, wordsToTranscriptSegments } from "./transcript-segments";

export interface TranscriptEvent {
  readonly source: AudioSource;
  readonly transcripts: readonly HeardSegment[];
  readonly voice_model: string;
  readonly voice_model_version: string;
  readonly voice_model_uuid: string;
  /** The words won't change any more. */
  readonly isFinal: boolean;
  /** The phrase has ended. */
  readonly speechFinal: boolean;
  /** The channel comes first. */
  readonly channelIndex: readonly number[];
  readonly confidence: number;
}

export interface UtteranceEndEvent {
  readonly source: AudioSource;
  /** The channel comes first. */
  readonly channel: readonly number[];
  /** In seconds after the recording's start. */
  readonly lastWordEnd: number;
}

export interface LiveMessageReceiver extends StreamPlace {
  readonly source: AudioSource;
  readonly transcriptCallback: (event: TranscriptEvent) => void;
  readonly utteranceEndCallback: (event: UtteranceEndEvent) => void;
}

const EMPTY_TRANSCRIPT_LOG_MS = 20_000;

/** Takes what the speech-to-text service says on one connection. A message that fails ends itself only. */
export function receiveLiveMessages(
  receiver: LiveMessageReceiver,
  log: Log,
  clock: Clock,
): (text: string) => void {
  const { source, streamStartOffsetSeconds } = receiver;
  const logEmptyTranscript = throttled(clock, EMPTY_TRANSCRIPT_LOG_MS, () =>
    log.info(`${source} received an empty transcript (this log is throttled)`),
  );

  function receiveResults(message: ResultsMessage): void {
    const [heard] = message.channel.alternatives;
    // Covers an empty list of alternatives as well as blank text. No event goes out then, not even
    // for a message with `speech_final`, so such a message doesn't end a phrase.
    if (!heard?.transcript.trim()) {
      logEmptyTranscript();
      return;
    }
    if (env.TRANSCRIPTION_DEBUGGING_LOGS) log.debug(`${source} Deepgram transcript`, { message });
    const { model_info, model_uuid } = message.metadata;
    receiver.transcriptCallback({
      source,
      transcripts: wordsToTranscriptSegments(message, receiver),
      voice_model: model_info.name,
      voice_model_version: model_info.version,
      voice_model_uuid: model_uuid,
      isFinal: message.is_final,
      speechFinal: message.speech_final,
      channelIndex: message.channel_index,
      confidence: heard.confidence,
    });
  }

  function receiveUtteranceEnd({ channel, last_word_end }: UtteranceEndMessage): void {
    // The service counts from the start of this connection's sound. In a stream that began 7 s
    // into the recording, a `last_word_end` of 5 becomes 12.
    receiver.utteranceEndCallback({ source, channel, lastWordEnd: streamStartOffsetSeconds + last_word_end });
  }

  function receive(message: LiveMessage): void {
    if (message.type === "Results") receiveResults(message);
    else if (message.type === "UtteranceEnd") receiveUtteranceEnd(message);
    else log.info(`${source} Deepgram request completed`, { request_id: message.request_id });
  }

  return (text) => {
    // The callbacks run inside this `try` too. What they throw, such as the error for a missing
    // channel index, is logged here and doesn't reach the caller that delivers the text.
    try {
      const message = readLiveMessage(text);
      if (message) receive(message);
    } catch (error) {
      log.error(`Error while handling a ${source} Deepgram message`, { error });
    }
  };
}
