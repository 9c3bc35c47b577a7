import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import type { HearChunk, SoundCapture } from "@/host/platform/sound-capture";
import type { CapturedAudio } from "@/shared/bridge/payloads/meetings";

/** Takes what the speakers play out of what the microphone hears. Knows 16 kHz mono only. */
export interface EchoCanceller {
  /** False when it can't work on this machine. */
  init(sampleRate: number, channels: number): boolean;
  setHeadphonesConnected(connected: boolean): void;
  /** What the speakers play. */
  feedRender(samples: Int16Array): void;
  processCapture(samples: Int16Array): Int16Array;
  dispose(): void;
}

export interface WindowsAudioCaptureRelayOptions {
  getNativeWindowsAecClient(): EchoCanceller | undefined;
  isWindows(): boolean;
  logWarn(message: string, fields?: object): void;
  logError(message: string, error: unknown): void;
  captureException(error: Error): void;
  readonly clock: Pick<HostClock, "every">;
}

const AEC_SAMPLE_RATE = 16_000;
const AEC_CHANNELS = 1;

/** Pages send several pieces in a second, of silence too. */
const LOOK_AFTER_SOUND_MS = 20_000;
/** One look may come without any sound: the machine slept until then. */
const MOST_SILENT_LOOKS = 3;

/** Windows pages capture the sound of a recording. This hands it to whoever records, as if the host had heard it. */
export class WindowsAudioCaptureRelay implements SoundCapture {
  readonly #options: WindowsAudioCaptureRelayOptions;
  #captureCallback: HearChunk | null = null;
  #windowsAecEnabled = false;
  #windowsAecActive = false;
  #windowsHeadphonesConnected = false;
  #didLogUnsupportedWindowsAecFormat = false;
  #silentLooks = 0;
  #stopLooking: Unsubscribe = () => {};
  #reportLostSound = () => {};

  constructor(options: WindowsAudioCaptureRelayOptions) {
    this.#options = options;
  }

  async captureAudio(hear: HearChunk, { echoCancellation = false } = {}): Promise<void> {
    if (!this.#options.isWindows()) return;
    this.#captureCallback = hear;
    this.#startEchoCancellation(echoCancellation);
    this.#lookAfterSound();
  }

  /** Told when a page that should capture sends nothing: it never loaded, or has gone. */
  onLostSound(listener: () => void): void {
    this.#reportLostSound = listener;
  }

  stopCapture(): void {
    this.#captureCallback = null;
    this.#stopLooking();
    this.#stopEchoCancellation();
  }

  handleCaptureChunk({ chunk, sampleRate, channelsCount, source }: CapturedAudio): void {
    if (!this.#options.isWindows() || !this.#captureCallback) return;
    this.#silentLooks = 0;
    const samples = samplesOf(chunk);
    const canceller = this.#cancellerFor(sampleRate, channelsCount);
    if (source === "system") canceller?.feedRender(samples);
    const isCleaned = canceller !== undefined && source === "microphone";
    const heard = isCleaned ? canceller.processCapture(samples) : samples;
    this.#captureCallback(heard, sampleRate, channelsCount, source);
  }

  /** True when that ended a capture. */
  handleCaptureError(error: unknown): boolean {
    const { isWindows, logError, captureException } = this.#options;
    if (!isWindows() || !this.#captureCallback) return false;
    this.stopCapture();
    logError("Windows audio capture error", error);
    captureException(new Error("Windows audio capture error", { cause: error }));
    return true;
  }

  handleOutputState({ headphonesConnected }: { headphonesConnected: boolean }): void {
    if (!this.#options.isWindows()) return;
    this.#windowsHeadphonesConnected = headphonesConnected;
    if (this.#windowsAecActive) this.#canceller()?.setHeadphonesConnected(headphonesConnected);
  }

  #lookAfterSound(): void {
    this.#silentLooks = 0;
    this.#stopLooking();
    this.#stopLooking = this.#options.clock.every(LOOK_AFTER_SOUND_MS, () => {
      this.#silentLooks += 1;
      if (this.#silentLooks >= MOST_SILENT_LOOKS) this.#reportLostSound();
    });
  }

  #startEchoCancellation(isWanted: boolean): void {
    this.#windowsAecEnabled = isWanted;
    this.#windowsAecActive = false;
    this.#didLogUnsupportedWindowsAecFormat = false;
    const canceller = this.#canceller();
    if (!isWanted) {
      canceller?.dispose();
      return;
    }
    this.#windowsAecActive = canceller?.init(AEC_SAMPLE_RATE, AEC_CHANNELS) ?? false;
    if (this.#windowsAecActive) {
      canceller?.setHeadphonesConnected(this.#windowsHeadphonesConnected);
      return;
    }
    this.#options.logWarn("Windows AEC native bindings failed to initialize; echo cancellation is disabled");
    canceller?.dispose();
  }

  #stopEchoCancellation(): void {
    this.#windowsAecEnabled = false;
    this.#windowsAecActive = false;
    this.#canceller()?.dispose();
  }

  #canceller(): EchoCanceller | undefined {
    return this.#options.getNativeWindowsAecClient();
  }

  /** None for sound that it doesn't know, or while it is off. */
  #cancellerFor(sampleRate: number, channelsCount: number): EchoCanceller | undefined {
    if (!this.#windowsAecEnabled || !this.#windowsAecActive) return undefined;
    if (sampleRate === AEC_SAMPLE_RATE && channelsCount === AEC_CHANNELS) return this.#canceller();
    if (!this.#didLogUnsupportedWindowsAecFormat) {
      this.#didLogUnsupportedWindowsAecFormat = true;
      this.#options.logWarn("Windows AEC requires 16kHz mono audio; forwarding unprocessed chunks", {
        sampleRate,
        channelsCount,
      });
    }
    return undefined;
  }
}

/** Copied: the bytes may begin at an odd place of their memory, where no 16-bit sample can. */
function samplesOf(chunk: Uint8Array): Int16Array {
  const samples = new Int16Array(Math.floor(chunk.byteLength / Int16Array.BYTES_PER_ELEMENT));
  new Uint8Array(samples.buffer).set(chunk.subarray(0, samples.byteLength));
  return samples;
}
