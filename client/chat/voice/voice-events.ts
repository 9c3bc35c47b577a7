/*
 * Describes the voice service's events as schemas and turns raw channel messages into typed ones.
 * A message is first read only for its type; known types are then checked in full, and others are
 * passed over. Function calls inside output items are told apart by a separate guard, since items
 * of other kinds are let through as well.
 */
import { z } from "zod";

const callItem = z.object({
  type: z.literal("function_call"),
  call_id: z.string(),
  name: z.string().optional(),
  arguments: z.string().optional(),
});
const otherItem = z.object({ type: z.string() });
/**
 * The first match wins, so callItem has to come first: otherItem would accept a call as well and
 * strip its call_id.
 */
const item = z.union([callItem, otherItem]);

/** What the voice service tells over the data channel, as far as it matters here. */
export const voiceEvent = z.discriminatedUnion("type", [
  z.object({ type: z.literal("error"), error: z.object({ message: z.string() }) }),
  z.object({ type: z.literal("response.created") }),
  z.object({
    type: z.literal("response.output_audio_transcript.delta"),
    item_id: z.string().optional(),
    response_id: z.string().optional(),
    delta: z.string(),
  }),
  z.object({
    type: z.literal("response.output_audio_transcript.done"),
    item_id: z.string().optional(),
    response_id: z.string().optional(),
    transcript: z.string(),
  }),
  z.object({
    type: z.literal("input_audio_buffer.committed"),
    item_id: z.string().optional(),
    previous_item_id: z.string().nullish(),
  }),
  z.object({
    type: z.literal("conversation.item.input_audio_transcription.delta"),
    item_id: z.string().optional(),
    delta: z.string().optional(),
  }),
  z.object({
    type: z.literal("conversation.item.input_audio_transcription.completed"),
    item_id: z.string().optional(),
    transcript: z.string(),
  }),
  z.object({ type: z.literal("response.output_item.added"), item }),
  z.object({ type: z.literal("response.output_item.done"), item }),
  z.object({
    type: z.literal("response.function_call_arguments.done"),
    call_id: z.string(),
    arguments: z.string(),
  }),
]);

export type VoiceEvent = z.infer<typeof voiceEvent>;
export type VoiceCall = z.infer<typeof callItem>;

/**
 * Taken from the union itself, so an event added there is recognized without a second list.
 */
const KNOWN_TYPES = new Set<string>(voiceEvent.options.map(({ shape }) => shape.type.value));

/** Reads a message of the data channel. Kinds that nobody here needs give nothing. */
export function parseVoiceEvent(data: unknown): VoiceEvent | undefined {
  // Loose, so that the other fields survive for the full check. Bad JSON, a missing type or a
  // known type with wrong fields throws, and the caller has to catch it.
  const event = z.looseObject({ type: z.string() }).parse(JSON.parse(String(data)));
  return KNOWN_TYPES.has(event.type) ? voiceEvent.parse(event) : undefined;
}

/**
 * The type alone isn't enough: a function_call without a call_id still parses as otherItem, and it
 * couldn't be answered.
 */
export function isCall(item: { readonly type: string }): item is VoiceCall {
  return item.type === "function_call" && "call_id" in item;
}
