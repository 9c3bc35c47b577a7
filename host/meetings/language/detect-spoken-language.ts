/*
 * Sends a stretch of raw samples to the speech-to-text service in one request and brings back the
 * language it heard, with a confidence. Refusals, timeouts, malformed answers and answers without
 * a language are logged and become null, so a caller doesn't have to catch them. The answer goes
 * through a schema first, and of its channels just the first one counts.
 */
import { z } from "zod";
import type { Log } from "@/host/logging/log";
import type { DetectedLanguage } from "./suggest-language-change";

/**
 * Covers the reading of the body too, not just the wait for the first byte.
 */
const PATIENCE_MS = 15_000;

/**
 * Absent fields pass the parse, while one of a wrong type throws, which ends in null below.
 */
const detectionAnswer = z.object({
  metadata: z.object({ request_id: z.string() }).partial().optional(),
  results: z
    .object({
      channels: z.array(
        z.object({ detected_language: z.string(), language_confidence: z.number() }).partial(),
      ),
    })
    .optional(),
});

export interface DetectionOptions {
  /** That of the speech-to-text service's region. */
  readonly baseUrl: string;
  /**
   * Must be that of the samples, which carry no header to tell it.
   */
  readonly sampleRate: number;
  readonly channels: number;
  readonly logger: Log;
}

/** Asks the speech-to-text service which language is spoken in 16-bit samples. Null when it can't tell. */
export async function detectSpokenLanguage(
  pcm: Uint8Array<ArrayBuffer>,
  accessToken: string,
  { baseUrl, sampleRate, channels, logger }: DetectionOptions,
): Promise<DetectedLanguage | null> {
  const startedAt = performance.now();
  const duration = () => Math.round(performance.now() - startedAt);
  const address = new URL(`${baseUrl.replace(/\/$/, "")}/v1/listen`);
  address.search = new URLSearchParams({
    detect_language: "true",
    model: "nova-3",
    encoding: "linear16",
    sample_rate: String(sampleRate),
    channels: String(channels),
    mip_opt_out: "true",
  }).toString();

  try {
    const response = await fetch(address, {
      method: "POST",
      headers: { Authorization: `Bearer ${accessToken}`, "Content-Type": "application/octet-stream" },
      body: pcm,
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    if (!response.ok) {
      // A body that can't be read must not cost the log entry with the status.
      const body = await response.text().catch(() => "<unreadable>");
      const status = `${response.status} ${response.statusText}`;
      logger.error(`[language detection] Deepgram error ${status}`, {
        audioBytes: pcm.byteLength,
        body,
        durationMs: duration(),
      });
      return null;
    }
    const { metadata, results } = detectionAnswer.parse(await response.json());
    const requestId = metadata?.request_id;
    logger.info(`[language detection] Deepgram prerecorded responded in ${duration()}ms`, { requestId });
    const { detected_language: language, language_confidence: confidence } = results?.channels[0] ?? {};
    // Compared with undefined, since a confidence of 0 is an answer too.
    if (language && confidence !== undefined) return { language, confidence };
    logger.warn("[language detection] No language or confidence in response", { requestId });
    return null;
  } catch (error) {
    logger.error("[language detection] Unexpected error", { error, durationMs: duration() });
    return null;
  }
}
