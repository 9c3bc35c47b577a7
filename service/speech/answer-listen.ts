/*
 * Turns a whole recording sent over HTTP into one JSON transcript. A request passes the outage
 * switch, the grant check and a count per person before its body is read into memory. The body
 * then becomes a run of sounds, cut from plain samples or decoded from a browser's recording, and
 * a word listener and a language listener hear the same pieces side by side. The count is shared
 * by all requests in this process: it goes up before the body is awaited and comes down however
 * the work ends.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { setImmediate as letOthersWork } from "node:timers/promises";
import { z } from "zod";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { createListener, type HeardWord, type Listener } from "./listener";
import { speakerOf } from "./own-grant";
import { readPlainSamples, readRecording, type Sound, UnreadableRecording } from "./read-recording";
import { createLanguageListener, type LanguageListener } from "./spoken-language";
import { writeDown } from "./transcript";

/** Takes whole recordings and, over a socket, live sound. */
export const LISTEN_PATH = "/v1/listen";

/**
 * A body of exactly this size still passes: 26,214,400 bytes, about 13.6 minutes of plain samples
 * at 16,000 Hz with one channel.
 */
const MAX_RECORDING_BYTES = 25 * 1024 * 1024;
/** So many samples are heard before others get their turn. */
const TURN_SAMPLES = 50_000;
const SAMPLE_BYTES = 2;

/** Recordings that one person sends at the same time. Each is held in memory. */
const MOST_RECORDINGS = 4;
const sending = new Map<string, number>();

/** What it takes to read a recording that is nothing but samples. */
export const plainSamples = z.object({
  encoding: z.literal("linear16"),
  sample_rate: z.coerce.number().int().min(8000).max(192_000),
  channels: z.coerce.number().int().min(1).max(8).default(1),
});

/** Writes down a whole recording, in the form that the speech-to-text provider answers. */
export async function answerListen(
  service: ServiceContext,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  if (service.trialDesk.read().speech_outage) return void request.socket.destroy();
  const personId = speakerOf(service, request);
  if (!personId) return refuse(request, response, 401, "This access has ended.");
  // Nothing is awaited between this reading and the raised count, so two requests can't both take
  // the last place. With three under way a fourth gets in and a fifth is refused.
  const others = sending.get(personId) ?? 0;
  if (others >= MOST_RECORDINGS) return refuse(request, response, 429, "Too many recordings at once.");
  sending.set(personId, others + 1);
  try {
    await answerRecording(service, request, response);
  } finally {
    // Read again, because others may have come or gone meanwhile. If a second recording began
    // during this one, the count is 2 and must become 1, not the number from before.
    sending.set(personId, (sending.get(personId) ?? 1) - 1);
  }
}

async function answerRecording(
  service: ServiceContext,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const bytes = await readBody(request);
  if (!bytes) return refuse(request, response, 413, "This recording is longer than 25 MB.");
  const query = new URL(request.url ?? "/", service.contentAddress).searchParams;
  const plain = query.has("encoding") ? plainSamples.safeParse(Object.fromEntries(query)) : undefined;
  if (plain?.success === false) return refuse(request, response, 400, "There are no such samples.");
  try {
    // Both sources are generators, so a damaged recording throws only while it is listened to.
    // That is why the listening is awaited inside this try.
    const sounds = plain
      ? plainSounds(bytes, plain.data.sample_rate, plain.data.channels)
      : readRecording(bytes);
    sendJson(response, 200, transcriptAnswer(await listenTo(sounds)));
  } catch (error) {
    if (!(error instanceof UnreadableRecording)) throw error;
    refuse(request, response, 400, error.message);
  }
}

/** A long recording piece by piece. */
function* plainSounds(bytes: Buffer, sampleRate: number, channels: number): Generator<Sound> {
  // A multiple of one sample for every channel, so no cut falls within a sample: two channels give
  // 50,000 * 2 * 2 = 200,000 bytes.
  const step = TURN_SAMPLES * channels * SAMPLE_BYTES;
  for (let from = 0; from < bytes.length; from += step) {
    yield readPlainSamples(bytes.subarray(from, from + step), sampleRate, channels);
  }
}

async function listenTo(sounds: AsyncIterable<Sound> | Iterable<Sound>) {
  let listener: Listener | undefined;
  let languageListener: LanguageListener | undefined;
  const words: HeardWord[] = [];
  let seconds = 0;
  // Counted across sounds, since decoded packets are far shorter than a turn. At 8000 Hz a turn
  // comes after about 6.25 seconds of sound.
  let sinceTurn = 0;
  for await (const { sampleRate, samples } of sounds) {
    listener ??= createListener(sampleRate);
    languageListener ??= createLanguageListener(sampleRate);
    for (let from = 0; from < samples.length; from += TURN_SAMPLES) {
      const part = samples.subarray(from, from + TURN_SAMPLES);
      words.push(...listener.hear(part));
      languageListener.hear(part);
      seconds += part.length / sampleRate;
      sinceTurn += part.length;
      if (sinceTurn < TURN_SAMPLES) continue;
      sinceTurn = 0;
      // Waiting for a generator that has its next piece ready doesn't let input and output
      // proceed; this does.
      await letOthersWork();
    }
  }
  words.push(...(listener?.finish() ?? []));
  return { heard: words, duration: seconds, language: languageListener?.language() };
}

/**
 * Silence gives no language, and spreading undefined adds nothing, so both language fields are
 * then absent.
 */
function transcriptAnswer({ heard, duration, language }: Awaited<ReturnType<typeof listenTo>>) {
  const words = writeDown(heard);
  const transcript = words.map(({ punctuated_word }) => punctuated_word).join(" ");
  return {
    metadata: { request_id: createId("req"), duration, channels: 1 },
    results: {
      channels: [
        {
          alternatives: [{ transcript, confidence: words.length > 0 ? 0.99 : 0, words }],
          ...language,
        },
      ],
    },
  };
}

/** Nothing when it is too long. */
async function readBody(request: IncomingMessage): Promise<Buffer | undefined> {
  const chunks: Buffer[] = [];
  let length = 0;
  // A broken off request could be told nothing any more.
  for await (const chunk of request.iterator({ destroyOnReturn: false })) {
    length += chunk.length;
    if (length > MAX_RECORDING_BYTES) return undefined;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

function refuse(request: IncomingMessage, response: ServerResponse, status: number, reason: string): void {
  // What is still on its way is let go.
  request.resume();
  sendJson(response, status, { err_code: `HTTP_${status}`, err_msg: reason, request_id: createId("req") });
}

function sendJson(response: ServerResponse, status: number, body: object): void {
  response.writeHead(status, { "content-type": "application/json", "cache-control": "no-store" });
  response.end(JSON.stringify(body));
}
