import { createListener, type HeardWord } from "./listener";
import { writeDown } from "./transcript";

export interface LiveSpeech {
  readonly sampleRate: number;
  readonly channels: number;
  /** Tells what is heard before it is certain. */
  readonly hasInterimResults: boolean;
  /** So many seconds of silence end a phrase. */
  readonly endpointing: number;
  /** After so many the end of the utterance is told too; null tells none. */
  readonly utteranceEnd: number | null;
  readonly model: string;
  readonly requestId: string;
}

/** Of a phrase without a pause, so many seconds stay open: the rest won't change any more. */
const OPEN_SECONDS = 5;

/**
 * Writes speech down while it is spoken, in the messages that the speech-to-text provider sends. Times count from the
 * first sample.
 */
export function createLiveTranscript(speech: LiveSpeech) {
  const listener = createListener(speech.sampleRate);
  /** The words since the last pause, of which the first ones are told for good. */
  let phrase: HeardWord[] = [];
  let told = 0;
  let lastWordEnd: number | null = null;

  const results = (kind: { isFinal: boolean; isOver: boolean; isAsked?: boolean }) => {
    const words = writeDown(phrase, kind)
      .slice(told)
      .map((word) => ({ ...word, speaker: 0, language: "en" }));
    const start = words[0]?.start ?? 0;
    return {
      type: "Results",
      channel_index: [0, speech.channels],
      start,
      duration: (words.at(-1)?.end ?? start) - start,
      is_final: kind.isFinal,
      speech_final: kind.isOver,
      from_finalize: kind.isAsked ?? false,
      channel: {
        alternatives: [
          { transcript: words.map((word) => word.punctuated_word).join(" "), confidence: 0.99, words },
        ],
      },
      metadata: {
        request_id: speech.requestId,
        model_info: { name: speech.model, version: "local", arch: speech.model },
        model_uuid: "00000000-0000-0000-0000-000000000000",
      },
    };
  };

  const endPhrase = (isAsked: boolean) => {
    const ended = phrase.length > told ? [results({ isFinal: true, isOver: true, isAsked })] : [];
    phrase = [];
    told = 0;
    return ended;
  };

  return {
    hear(samples: Float32Array): object[] {
      const words = listener.hear(samples);
      const messages: object[] = [];
      if (words.length > 0) {
        phrase.push(...words);
        lastWordEnd = words.at(-1)?.end ?? null;
        const isFinal = (lastWordEnd ?? 0) - (phrase[told]?.start ?? 0) >= OPEN_SECONDS;
        if (isFinal || speech.hasInterimResults) messages.push(results({ isFinal, isOver: false }));
        if (isFinal) told = phrase.length;
      }
      const silence = listener.silence();
      if (phrase.length > 0 && silence >= speech.endpointing) messages.push(...endPhrase(false));
      if (lastWordEnd !== null && speech.utteranceEnd !== null && silence >= speech.utteranceEnd) {
        messages.push({ type: "UtteranceEnd", channel: [0, speech.channels], last_word_end: lastWordEnd });
        lastWordEnd = null;
      }
      return messages;
    },
    /** What was heard until now, as if the speaker had paused. */
    finalize(): object[] {
      phrase.push(...listener.finish());
      return endPhrase(true);
    },
  };
}
