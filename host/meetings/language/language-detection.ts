/*
 * Collects the sound of both sources while a session runs, has the louder one's language detected,
 * and shows a suggestion if it differs from the recording's. One state object carries a session
 * through this: buffering, one request in flight, then either another window or a sure answer that
 * stops the buffering. After a sure answer the confidence of the transcribed lines takes over, and
 * a run of low scores opens the buffering again. The limit on attempts spans all of it. `reset`
 * swaps the state object, and code that waits for an answer holds on to the one it began with.
 */
import { levelOf } from "@/host/meetings/session/hear-chunk";
import { isCurrent, type Recorder } from "@/host/meetings/session/recorder";
import { AUDIO_SOURCES, type PerSource, type SessionContext } from "@/host/meetings/session/session-state";
import { DEFAULT_TRANSCRIPTION_LANGUAGE } from "@/host/meetings/session/stt-settings";
import { fetchDeepgramParams } from "@/host/meetings/speech/stt-client";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { detectSpokenLanguage } from "./detect-spoken-language";
import {
  addScore,
  CONFIDENCE_THRESHOLD,
  type DetectedLanguage,
  shouldRedetectLanguage,
  suggestLanguageChange,
} from "./suggest-language-change";

/** Two or three sentences: less, and greetings and names decide. */
const LANGUAGE_DETECTION_BUFFER_SECONDS = 8;
/** Whoever can't be understood so often won't be later either. */
const LANGUAGE_DETECTION_MAX_ATTEMPTS = 5;
/**
 * A window whose louder source stays below this is dropped without using up an attempt.
 */
const QUIET_LEVEL = 0.05;
const SAMPLE_BYTES = 2;

/** All that is known of the running session's language. */
interface DetectionState {
  /**
   * Copies of the samples in the order of their arrival, for both sources since the last emptying.
   */
  languageDetectionBuffers: PerSource<Int16Array[]>;
  /**
   * The size of those copies, kept beside them so that fullness is known without merging. The two
   * must be emptied together.
   */
  readonly languageDetectionBufferBytes: Record<AudioSource, number>;
  /** The service was sure of the language. */
  languageDetectionCompleted: boolean;
  /**
   * Set from a full buffer until its attempt ends. Sound that comes in between isn't kept.
   */
  languageDetectionInFlight: boolean;
  /**
   * Counts the whole session: listening again later doesn't set it back.
   */
  languageDetectionAttemptCount: number;
  /**
   * Keeps the same language from being offered twice in a row.
   */
  languageDetectionLastSuggestedLanguage: string | null;
  /**
   * The latest scores, five at most, gathered once a detection was sure.
   */
  streamingConfidenceScores: readonly number[];
  /**
   * Also set by an attempt that brought no language. Null until the first one returns.
   */
  lastLanguageDetectionTimestamp: number | null;
}

interface Sound {
  readonly sampleRate: number;
  readonly channelsCount: number;
}

/** Listens for a language other than the one that a recording is written down in, and offers to switch to it. */
export class LanguageDetection {
  /** Another one with every session: what is still on its way for an older one changes nothing here. */
  #state = createState();

  /**
   * Drops buffered sound, attempts, scores and the last suggestion together. A request that is
   * under way keeps writing to the former object.
   */
  reset(): void {
    this.#state = createState();
  }

  /** Runs for every captured piece of sound. */
  bufferAudioForLanguageDetection(
    recorder: Recorder,
    source: AudioSource,
    samples: Int16Array,
    session: SessionContext,
  ): void {
    const state = this.#state;
    if (!recorder.switches.autoLanguageDetectionEnabled || state.languageDetectionCompleted) return;
    if (state.languageDetectionInFlight || !hasAttempts(state)) return;
    const { sampleRate, channelsCount } = session.sources[source];
    // Without these the size of a full window can't be told, so the sound is left out.
    if (!sampleRate || !channelsCount) return;

    const { log } = recorder;
    const chunks = state.languageDetectionBuffers[source];
    if (chunks.length === 0) log.info(`[language detection ${source}] Buffering started`);
    // The samples stay the caller's.
    chunks.push(samples.slice());
    state.languageDetectionBufferBytes[source] += samples.byteLength;
    // For one channel at 8000 Hz that is 8000 * 2 * 1 * 8 = 128,000 bytes.
    const fullBytes = sampleRate * SAMPLE_BYTES * channelsCount * LANGUAGE_DETECTION_BUFFER_SECONDS;
    // Whichever source is full first sets off the detection; the other one may hold less.
    if (state.languageDetectionBufferBytes[source] < fullBytes) return;

    const heard = AUDIO_SOURCES.map((each) => {
      const merged = mergeInt16Chunks(state.languageDetectionBuffers[each]);
      return { source: each, samples: merged, level: levelOf(merged) };
    });
    // Comes before the check for quiet, so that a quiet window is gone too and the next starts
    // from nothing.
    emptyBuffers(state);
    // On a tie the source that comes first in AUDIO_SOURCES wins.
    const louder = heard.reduce((best, other) => (other.level > best.level ? other : best));
    if (louder.level < QUIET_LEVEL) {
      log.info("[language detection] Audio too quiet, discarding buffer and retrying next window");
      return;
    }
    // Set before anything is awaited, or the next piece of sound could start a second detection.
    state.languageDetectionInFlight = true;
    log.info("[language detection] Buffer full, running detection", { source: louder.source });
    // The louder source may have another rate than the one that filled up, and its samples must go
    // out with their own.
    const known = session.sources[louder.source];
    void this.runLanguageDetection(recorder, louder.samples, session, {
      sampleRate: known.sampleRate ?? sampleRate,
      channelsCount: known.channelsCount ?? channelsCount,
    });
  }

  /** Never rejects: a recording goes on whatever happens here. */
  async runLanguageDetection(
    recorder: Recorder,
    samples: Int16Array<ArrayBuffer>,
    session: SessionContext,
    { sampleRate, channelsCount }: Sound,
  ): Promise<void> {
    // Still the caller's state, as nothing was awaited yet. Reading the field again after a wait
    // could give that of a newer session.
    const state = this.#state;
    const { log, switches } = recorder;
    try {
      // A failure here uses up no attempt, since the count goes up further down.
      const { access_token, base_url, eu_base_url } = await fetchDeepgramParams(recorder);
      // The recording may have ended during the wait.
      if (!isCurrent(recorder, session) || !hasAttempts(state)) return;
      // Counted before the request, so that a question without an answer counts as well.
      state.languageDetectionAttemptCount += 1;
      log.info("[language detection] Running prerecorded attempt", {
        attempt: state.languageDetectionAttemptCount,
        maxAttempts: LANGUAGE_DETECTION_MAX_ATTEMPTS,
      });
      // The whole buffer goes out, so the samples must fill it from end to end, as those of
      // `mergeInt16Chunks` do.
      const detected = await detectSpokenLanguage(new Uint8Array(samples.buffer), access_token, {
        baseUrl: switches.sttRegion === "eu" ? eu_base_url : base_url,
        sampleRate,
        channels: channelsCount,
        logger: log,
      });
      if (!isCurrent(recorder, session)) return;
      state.lastLanguageDetectionTimestamp = recorder.clock.now();
      if (detected) judge(recorder, session, state, detected);
      else log.info("[language detection] No result returned", { willRetry: hasAttempts(state) });
    } catch (error) {
      log.error("[language detection] Error", { error });
      recorder.crashReports.captureException(error);
    } finally {
      // Runs after the early returns too. If the flag stayed set, the session would buffer no more
      // sound.
      if (isCurrent(recorder, session)) {
        state.languageDetectionInFlight = false;
        if (!state.languageDetectionCompleted && !hasAttempts(state)) {
          log.info("[language detection] Attempt limit reached, stopping detection");
        }
      }
    }
  }

  /** Takes how sure the service is of each line that it has written down for good. */
  checkStreamingConfidenceForRedetection(recorder: Recorder, confidence: number): void {
    const state = this.#state;
    // Until a detection was sure, the buffering is still going on and needs no trigger.
    if (!recorder.switches.autoLanguageDetectionEnabled || !state.languageDetectionCompleted) return;
    if (state.languageDetectionInFlight || !hasAttempts(state)) return;
    state.streamingConfidenceScores = addScore(state.streamingConfidenceScores, confidence);
    const isUnsure = shouldRedetectLanguage({
      recentConfidences: state.streamingConfidenceScores,
      lastDetectionTimestamp: state.lastLanguageDetectionTimestamp,
      now: recorder.clock.now(),
    });
    if (!isUnsure) return;
    recorder.log.info("[language detection] Streaming confidence dropped, re-triggering detection");
    // This alone lets sound be buffered again.
    state.languageDetectionCompleted = false;
    // Five new lines are needed before the scores can count again.
    state.streamingConfidenceScores = [];
    emptyBuffers(state);
  }
}

/**
 * Turns an answer into one of three outcomes: too unsure, so that the next window asks again; sure
 * but with nothing to offer; or sure and offered. The latter two end the buffering.
 */
function judge(
  { log, neighbours }: Recorder,
  { recording }: SessionContext,
  state: DetectionState,
  { language: detectedLanguage, confidence }: DetectedLanguage,
): void {
  const currentLanguage = recording.language ?? DEFAULT_TRANSCRIPTION_LANGUAGE;
  const { suggest, languageCode } = suggestLanguageChange({
    detectedLanguage,
    confidence,
    currentLanguage,
    lastSuggestedLanguage: state.languageDetectionLastSuggestedLanguage,
  });
  log.info("[language detection] Detected language", {
    detectedLanguage,
    confidence,
    currentLanguage,
    suggest,
  });
  // Has to mirror the comparison in `suggestLanguageChange`, where 0.75 itself isn't enough
  // either.
  if (confidence <= CONFIDENCE_THRESHOLD) {
    const consequence = hasAttempts(state) ? ", retrying next window" : "";
    log.info(`[language detection] Confidence too low${consequence}`);
    return;
  }
  // Also when nothing is suggested: hearing the recording's own language settles the question.
  state.languageDetectionCompleted = true;
  if (!suggest) return;
  // The code without its region: "de-CH" is remembered and offered as "de".
  state.languageDetectionLastSuggestedLanguage = languageCode;
  neighbours.notificationWindow?.show({
    type: "language-detection-suggestion",
    detectedLanguage: languageCode,
    currentLanguage,
  });
}

/**
 * Joins the chunks in a buffer of its own that has exactly their length. Chunks of 3 and 2 samples
 * land at 0 and 3; no chunks give an empty array.
 */
export function mergeInt16Chunks(chunks: readonly Int16Array[]): Int16Array<ArrayBuffer> {
  const merged = new Int16Array(chunks.reduce((length, chunk) => length + chunk.length, 0));
  let offset = 0;
  for (const chunk of chunks) {
    merged.set(chunk, offset);
    offset += chunk.length;
  }
  return merged;
}

/**
 * True for counts from 0 to 4.
 */
function hasAttempts({ languageDetectionAttemptCount }: DetectionState): boolean {
  return languageDetectionAttemptCount < LANGUAGE_DETECTION_MAX_ATTEMPTS;
}

/**
 * Puts new arrays in place and sets both counts to zero, whichever source was full.
 */
function emptyBuffers(state: DetectionState): void {
  state.languageDetectionBuffers = { system: [], microphone: [] };
  for (const source of AUDIO_SOURCES) state.languageDetectionBufferBytes[source] = 0;
}

function createState(): DetectionState {
  return {
    languageDetectionBuffers: { system: [], microphone: [] },
    languageDetectionBufferBytes: { system: 0, microphone: 0 },
    languageDetectionCompleted: false,
    languageDetectionInFlight: false,
    languageDetectionAttemptCount: 0,
    languageDetectionLastSuggestedLanguage: null,
    streamingConfidenceScores: [],
    lastLanguageDetectionTimestamp: null,
  };
}
