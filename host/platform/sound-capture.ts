import type { AudioSource, InputDevice } from "@/shared/bridge/payloads/meetings";
import type { EventSource } from "./events";

/** Hears each captured piece at once, so it must not wait. Samples of several channels alternate. */
export type HearChunk = (
  samples: Int16Array,
  sampleRate: number,
  channelsCount: number,
  source: AudioSource,
) => void;

/** Hears what the computer plays and what its microphone picks up. */
export interface SoundCapture {
  /** Resolves once both sources are heard, and rejects when they can't be. A newer capture ends the older one. */
  captureAudio(hear: HearChunk, options?: { readonly echoCancellation?: boolean }): Promise<void>;
  /** Ends it at once: nothing is heard afterwards. */
  stopCapture(): void;
}

export interface SoundEvents {
  /** The system gives programs another microphone, or has none left. */
  "input-changed": undefined;
}

export interface SystemSound extends SoundCapture, EventSource<SoundEvents> {
  /** The microphone that programs hear unless they choose another; null when there is none. */
  defaultInput(): InputDevice | null;
  /**
   * Captures without anyone hearing it, until `stopCapture`: the system then asks the user for what the client may
   * not do yet. With `bothSources` that includes the microphone.
   */
  testAudioCapture(bothSources: boolean): void;
}
