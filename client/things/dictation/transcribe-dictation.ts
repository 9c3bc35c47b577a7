/*
 * Sends a recording to the speech-to-text service and gives back its text. Each attempt asks the
 * API for a temporary token, posts the audio with it and reads the first alternative of the first
 * channel. A refusal of either request becomes one error type that carries the response, from
 * which the retry logic takes the status and the retry-after header. Other errors pass through as
 * they are, and among them only type errors and request timeouts lead to another attempt.
 */
import { z } from "zod";
import { apiClient } from "@/client/core/api/api-client";
import { createApiFetch, RequestTimeoutError } from "@/client/core/api/api-fetch";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { env } from "@/shared/env/page-env";

const ATTEMPTS = 3;
const RETRIED_STATUSES: readonly number[] = [408, 429, 500, 502, 503];
/** After the first failed attempt, and after the second. */
const RETRY_DELAYS_MS: readonly number[] = [1000, 3000];
const LONGEST_WAIT_MS = 10_000;

/** The service or the speech-to-text service refused. */
export class DictationRequestError extends Error {
  override readonly name = "DictationRequestError";
  readonly response: Response;

  constructor(message: string, response: Response, cause?: unknown) {
    super(message, { cause });
    this.response = response;
  }
}

interface TranscriptionOptions {
  readonly useEuEndpoint: boolean;
  readonly mimeType?: string;
  /** Words that are likely to be heard. */
  readonly keyterms?: readonly string[];
  readonly signal?: AbortSignal;
}

/** Has a recording written down. Tries again where that may help, each time with a new access. */
export async function transcribeDictation(
  audio: ArrayBuffer,
  options: TranscriptionOptions,
): Promise<string> {
  // The loop needs no end condition: each pass returns, throws or waits, and on the third attempt
  // the delay is null, so the last error reaches the caller.
  for (let attempt = 1; ; attempt++) {
    try {
      return await transcribe(audio, options);
    } catch (error) {
      const delay = attempt < ATTEMPTS ? dictationRetryDelay(error, attempt) : null;
      if (delay === null || options.signal?.aborted) throw error;
      await new Promise((resolve) => setTimeout(resolve, delay));
      // The timer doesn't listen to the signal, so a cancel during the wait takes effect here,
      // before another token is requested.
      options.signal?.throwIfAborted();
    }
  }
}

/** How long to wait before the next attempt; nothing when another one is of no use. */
export function dictationRetryDelay(error: unknown, attempt: number): number | null {
  if (error instanceof DictationRequestError) {
    const { status, headers } = error.response;
    if (!RETRIED_STATUSES.includes(status)) return null;
    const asked = askedDelay(headers.get("retry-after"));
    // A wait the server asks for replaces our own delays. With 5 seconds asked, 5000 is returned;
    // with 30 seconds, 30000 exceeds the longest wait and the retries end; a date already past
    // gives 0.
    if (asked !== null) return asked <= LONGEST_WAIT_MS ? Math.max(0, asked) : null;
  } else if (!isNetworkFailure(error)) {
    return null;
  }
  // Varies the delay by up to a fifth either way, so that clients failing together don't all
  // return together: 800 to 1200 ms after the first attempt, 2400 to 3600 ms after the second.
  return (RETRY_DELAYS_MS[attempt - 1] ?? 0) * (0.8 + Math.random() * 0.4);
}

function askedDelay(header: string | null): number | null {
  // Number turns blank text into 0, which would mean retrying at once, so a blank header counts as
  // absent.
  if (!header?.trim()) return null;
  const seconds = Number(header);
  // The header holds seconds or a date: "3" gives 3000, a date gives the time left until then.
  // Text that is neither ends up as NaN, then null, and our own delays apply.
  const delay = Number.isNaN(seconds) ? Date.parse(header) - Date.now() : seconds * 1000;
  return Number.isFinite(delay) ? delay : null;
}

/** There was no answer at all. */
function isNetworkFailure(error: unknown): boolean {
  return error instanceof TypeError || error instanceof RequestTimeoutError;
}

async function transcribe(
  audio: ArrayBuffer,
  { useEuEndpoint, mimeType = "audio/webm", keyterms = [], signal }: TranscriptionOptions,
): Promise<string> {
  const grant = await apiClient.POST("/ai_resources/deepgram/temporary_tokens", {
    fetch: createApiFetch({ limit: 0 }),
  });
  if (!grant.data) {
    throw new DictationRequestError("Failed to get Deepgram token", grant.response, grant.error);
  }
  const { access_token, base_url, eu_base_url } = grant.data.data;
  appBridge.logger.info("Dictation: starting transcription", { audioSize: audio.byteLength });
  const response = await fetch(`${useEuEndpoint ? eu_base_url : base_url}/v1/listen?${queryFor(keyterms)}`, {
    method: "POST",
    headers: { authorization: `Bearer ${access_token}`, "content-type": mimeType },
    body: audio,
    signal: signal ?? null,
  });
  if (!response.ok) {
    throw new DictationRequestError(`Deepgram error: ${response.status} ${response.statusText}`, response);
  }
  return readTranscript(await response.json());
}

function queryFor(keyterms: readonly string[]): URLSearchParams {
  return new URLSearchParams([
    ["smart_format", "true"],
    ["punctuate", "true"],
    ["model", env.DEEPGRAM_TRANSCRIPTION_VOICE_MODEL],
    ["detect_language", "true"],
    ["mip_opt_out", "true"],
    ...keyterms.map((term) => ["keyterm", term]),
  ]);
}

/** A recording without a word may come back without any of it. */
const answerShape = z.object({
  metadata: z.object({ request_id: z.unknown().optional() }).partial().nullish(),
  results: z
    .object({
      channels: z.array(
        z.object({
          alternatives: z.array(z.object({ transcript: z.string().nullish() })).nullish(),
          // Only logged: the words count whatever stands here.
          detected_language: z.unknown().optional(),
          language_confidence: z.unknown().optional(),
        }),
      ),
    })
    .partial()
    .nullish(),
});

/**
 * Missing levels of the answer give an empty transcript, which is a valid result. An answer of the
 * wrong shape throws in parse, and that error is not retried.
 */
function readTranscript(answer: unknown): string {
  const { metadata, results } = answerShape.parse(answer);
  const channel = results?.channels?.[0];
  const transcript = channel?.alternatives?.[0]?.transcript ?? "";
  // Logs the length of the transcript, not its words.
  appBridge.logger.info("Dictation: transcription complete", {
    request_id: metadata?.request_id,
    transcriptLength: transcript.length,
    detected_language: channel?.detected_language,
    language_confidence: channel?.language_confidence,
  });
  return transcript;
}
