/*
 * Opens the speech-to-text connection of an audio source and decides what happens to what it
 * reports. Final words are buffered per channel and shown at once, then handed to the persistence
 * queue when their phrase, their utterance or the connection ends. The connection is kept in the
 * session's state of its source, where later callers find it. Two epochs guard the callbacks: the
 * session's tells whether the recording still runs, the connection's whether another connection
 * has taken over.
 */
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { sendLiveTranscript } from "../session/live-transcript";
import { isCurrent, type Recorder } from "../session/recorder";
import type { SessionContext, SpeechConnection } from "../session/session-state";
import { DEFAULT_TRANSCRIPTION_LANGUAGE } from "../session/stt-settings";
import { connectLiveTranscription } from "./connect-live-transcription";
import {
  bufferPendingDeepgramFinalTranscripts,
  flushPendingDeepgramFinalTranscripts,
} from "./final-transcripts";
import type { TranscriptEvent, UtteranceEndEvent } from "./receive-live-messages";

/** A grant that doesn't come is a failed attempt, so that the next one can begin. */
const GRANT_PATIENCE_MS = 10_000;

/** The source's one connection, shared by all who send, while it opens too. */
export async function getSTTClient(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
): Promise<SpeechConnection> {
  if (!isCurrent(recorder, session)) throw new Error("Attempted to get STT client for an inactive session");
  const state = session.sources[source];
  if (state.sttClient) return state.sttClient;

  const { sttProvider: provider } = recorder.switches;
  const { recording, keyterms = [] } = session;
  const language = recording.language ?? DEFAULT_TRANSCRIPTION_LANGUAGE;
  recorder.log.info(`[stt client ${source}] Building new STT client`, {
    source,
    provider,
    hasKeyterms: keyterms.length > 0,
    keytermsCount: keyterms.length,
    language,
  });
  if (provider !== "deepgram") {
    recorder.log.error("Invalid STT provider specified", { provider });
    throw new Error(`Invalid STT provider: ${provider}`);
  }
  // Nothing is awaited between the look at `sttClient` and this assignment, so two callers at the
  // same moment can't open two connections. What is kept is the promise, not the opened
  // connection.
  state.sttClient = buildDeepgramClient(recorder, source, session, language);
  return state.sttClient;
}

function buildDeepgramClient(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  language: string,
): Promise<SpeechConnection> {
  const { log, clock, switches } = recorder;
  const state = session.sources[source];
  // The epoch is copied here, at the time of building, and compared with the live one at each
  // callback. Reading it only later would make every connection look current.
  const { connectionEpoch, sampleRate, channelsCount } = state;
  // Zero counts as missing too. This throws before `sttClient` is set, so a later call can try
  // again once the sound's form is known.
  if (!sampleRate || !channelsCount) throw new Error(`[${source}] There is no sound to transcribe yet`);

  /** What the connection reports counts until another one takes its place, and after the recording's stop. */
  const unlessStale =
    <Event extends unknown[]>(event: string, handle: (...details: Event) => void) =>
    (...details: Event) => {
      // A connection built at epoch 1 is ignored once the state says 2 while the recording runs.
      // After the stop `isCurrent` is false and nothing is stale, so the last words still get
      // stored.
      const isStale = connectionEpoch !== state.connectionEpoch && isCurrent(recorder, session);
      if (!isStale) return handle(...details);
      log.debug(`[stt client ${source}] Ignored stale STT callback`, {
        source,
        event,
        connectionEpoch,
        currentConnectionEpoch: state.connectionEpoch,
      });
    };

  // The offset goes over in seconds: 7000 ms become 7, and a source without an offset starts at 0.
  return connectLiveTranscription(
    {
      source,
      sampleRate,
      channelsCount,
      keyterms: session.keyterms,
      language,
      transcriptionStartTime: session.transcriptionStartTime,
      streamStartOffsetSeconds: (state.currentStreamStartOffsetMs ?? 0) / 1000,
      transcriptCallback: unlessStale("Transcript", (event) => receiveTranscript(recorder, session, event)),
      utteranceEndCallback: unlessStale("UtteranceEnd", (event) => endUtterance(recorder, session, event)),
      closeCallback: unlessStale("Close", () => finishConnection(recorder, session, source)),
      errorCallback: unlessStale("Error", (error) => recorder.handleSTTError(source, error, session)),
    },
    { clock, log, region: switches.sttRegion, fetchDeepgramParams: () => fetchDeepgramParams(recorder) },
  );
}

/** A fresh access to the speech-to-text service, which ends by itself. */
export async function fetchDeepgramParams({ client }: Pick<Recorder, "client">) {
  const { data, response } = await client.POST("/ai_resources/deepgram/temporary_tokens", {
    signal: AbortSignal.timeout(GRANT_PATIENCE_MS),
  });
  if (!data)
    throw new Error(`The service granted no access to speech-to-text: it answered ${response.status}`);
  return data.data;
}

function receiveTranscript(recorder: Recorder, session: SessionContext, event: TranscriptEvent): void {
  const { source, isFinal, speechFinal, voice_model, voice_model_version, voice_model_uuid } = event;
  const transcripts = event.transcripts.map((segment) => ({
    ...segment,
    source,
    voice_model,
    voice_model_version,
    voice_model_uuid,
  }));
  // Interim words don't count for the language check, nor do the words that still arrive after the
  // stop.
  if (isFinal && isCurrent(recorder, session)) {
    recorder.neighbours.languageDetection?.checkStreamingConfidenceForRedetection(recorder, event.confidence);
  }
  const channel = channelOf(event.channelIndex, source, "Transcript");
  // Must come before `persistPhrase`, which stores from this buffer: otherwise the words that end
  // a phrase would miss their own flush. Interim words are never buffered, since a later message
  // replaces them.
  if (isFinal) bufferPendingDeepgramFinalTranscripts(source, session, channel, transcripts);
  sendLiveTranscript(recorder, source, session, channel, transcripts, !isFinal);
  if (isFinal && speechFinal) persistPhrase(recorder, source, session, { channel });
}

function endUtterance(recorder: Recorder, session: SessionContext, event: UtteranceEndEvent): void {
  const { source, lastWordEnd } = event;
  const channel = channelOf(event.channel, source, "UtteranceEnd");
  // The end time keeps back words that were spoken after this utterance. With an end at 12 s, a
  // word that starts at 12.5 s waits for the next flush.
  persistPhrase(recorder, source, session, { channel, maxEndSeconds: lastWordEnd });
}

function persistPhrase(
  recorder: Recorder,
  source: AudioSource,
  session: SessionContext,
  phrase: { readonly channel: number; readonly maxEndSeconds?: number },
): void {
  const persisted = flushPendingDeepgramFinalTranscripts(recorder, source, session, phrase);
  // An empty list clears the channel's live text. When nothing was stored the text stays, so an
  // utterance end without buffered words doesn't wipe interim words off the windows.
  if (persisted.length > 0) sendLiveTranscript(recorder, source, session, phrase.channel, []);
}

function finishConnection(recorder: Recorder, session: SessionContext, source: AudioSource): void {
  // Neither a channel nor an end time is given, because no later message of this connection will
  // end the phrases that are still open.
  flushPendingDeepgramFinalTranscripts(recorder, source, session);
  if (isCurrent(recorder, session)) {
    const channels = session.sources[source].channelsCount ?? 1;
    // Each channel is cleared by itself: two channels give 0 and 1.
    for (let channel = 0; channel < channels; channel += 1)
      sendLiveTranscript(recorder, source, session, channel, []);
    return;
  }
  // Reached when the recording is no longer the current one. The buffered words were added above,
  // so this flush includes them. It isn't awaited, and a failure ends in the log.
  session.transcriptionPersistenceQueue
    .flush()
    .catch((error) =>
      recorder.log.error("Error flushing transcription queue after Deepgram close:", { error }),
    );
}

/**
 * Takes the first number of the list: [1, 2] gives channel 1. Compared with `undefined` because 0
 * is a valid channel, and only an empty list throws.
 */
function channelOf([channel]: readonly number[], source: AudioSource, eventType: string): number {
  if (channel === undefined)
    throw new Error(`[${source}] Deepgram ${eventType} event is missing channel index`);
  return channel;
}
