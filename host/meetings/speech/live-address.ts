import type { SpeechAccessGrant } from "@/api/types";
import { env } from "@/shared/env/host-env";

export type SpeechRegion = "eu" | "us";

export interface LiveSound {
  readonly sampleRate: number;
  readonly channelsCount: number;
  readonly language: string;
  /** Words of the canvas that the service should expect. */
  readonly keyterms?: readonly string[] | undefined;
}

/** Silence of so many milliseconds ends a spoken phrase. */
const ENDPOINTING_MS = 500;
const UTTERANCE_END_MS = 1000;

/** Where a live connection goes. It says all that the speech-to-text service needs to know of the sound. */
export function liveAddress(deepgramParams: SpeechAccessGrant, region: SpeechRegion, sound: LiveSound): URL {
  const { base_url, eu_base_url, metadata = {}, tags = [] } = deepgramParams;
  const base = region === "eu" ? eu_base_url : base_url;
  const address = new URL(`${base.replace(/\/$/, "").replace(/^http/, "ws")}/v1/listen`);
  const parameters = Object.entries({
    punctuate: true,
    language: sound.language,
    encoding: "linear16",
    sample_rate: sound.sampleRate,
    channels: sound.channelsCount,
    diarize: true,
    smart_format: true,
    mip_opt_out: true,
    model: env.DEEPGRAM_TRANSCRIPTION_VOICE_MODEL,
    interim_results: true,
    endpointing: ENDPOINTING_MS,
    utterances: true,
    utterance_end_ms: UTTERANCE_END_MS,
  });
  for (const [name, value] of parameters) address.searchParams.append(name, String(value));
  for (const keyterm of sound.keyterms ?? []) address.searchParams.append("keyterm", keyterm);
  for (const tag of tags) address.searchParams.append("tag", tag);
  for (const [key, value] of Object.entries(metadata)) {
    if (value) address.searchParams.append("extra", `${key}:${value}`);
  }
  return address;
}
