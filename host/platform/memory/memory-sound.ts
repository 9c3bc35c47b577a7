import type { AudioSource, InputDevice } from "@/shared/bridge/payloads/meetings";
import { Emitter } from "../events";
import type { HearChunk, SoundEvents, SystemSound } from "../sound-capture";

/** The test says what is heard, and sees what was asked for. */
export class MemorySound extends Emitter<SoundEvents> implements SystemSound {
  input: InputDevice | null = null;
  defaultInput = () => this.input;
  /** Given while a capture runs. */
  hear: HearChunk | undefined;
  /** Why the next captures fail. */
  failure: Error | undefined;
  echoCancellation = false;
  /** What probe captures were asked for. */
  readonly tests: boolean[] = [];

  async captureAudio(hear: HearChunk, options: { readonly echoCancellation?: boolean } = {}): Promise<void> {
    if (this.failure) throw this.failure;
    this.hear = hear;
    this.echoCancellation = options.echoCancellation ?? false;
  }

  stopCapture(): void {
    this.hear = undefined;
  }

  testAudioCapture(bothSources: boolean): void {
    this.tests.push(bothSources);
  }

  /** One channel at 16 kHz unless given. */
  play(source: AudioSource, samples: Int16Array, sampleRate = 16_000, channelsCount = 1): void {
    this.hear?.(samples, sampleRate, channelsCount, source);
  }
}
