import { z } from "zod";

const word = z.object({
  word: z.string(),
  punctuated_word: z.string().nullish(),
  /** Seconds from the start of this connection's sound. */
  start: z.number(),
  end: z.number(),
  confidence: z.number(),
  speaker: z.number().int().nullish(),
  language: z.string().nullish(),
});

const alternative = z.object({
  transcript: z.string(),
  confidence: z.number(),
  words: z.array(word).default([]),
});

const results = z.object({
  type: z.literal("Results"),
  channel: z.object({ alternatives: z.array(alternative) }),
  /** The channel, and how many there are. */
  channel_index: z.array(z.number().int()).default([]),
  is_final: z.boolean().default(false),
  speech_final: z.boolean().default(false),
  metadata: z
    .object({
      model_info: z.object({ name: z.string().default(""), version: z.string().default("") }).prefault({}),
      model_uuid: z.string().default(""),
    })
    .prefault({}),
});

const utteranceEnd = z.object({
  type: z.literal("UtteranceEnd"),
  channel: z.array(z.number().int()).default([]),
  last_word_end: z.number(),
});

const metadata = z.object({ type: z.literal("Metadata"), request_id: z.string().nullish() });

const liveMessage = z.discriminatedUnion("type", [results, utteranceEnd, metadata]);

/** What the speech-to-text service says while it listens, as far as it matters here. */
export type LiveMessage = z.infer<typeof liveMessage>;
export type ResultsMessage = z.infer<typeof results>;
export type UtteranceEndMessage = z.infer<typeof utteranceEnd>;

const KNOWN_TYPES: ReadonlySet<unknown> = new Set(["Results", "UtteranceEnd", "Metadata"]);

/** Nothing for a kind of message that isn't listened to. Throws when a known kind doesn't have its form. */
export function readLiveMessage(text: string): LiveMessage | undefined {
  const message: unknown = JSON.parse(text);
  const type =
    typeof message === "object" && message !== null && "type" in message ? message.type : undefined;
  return KNOWN_TYPES.has(type) ? liveMessage.parse(message) : undefined;
}
