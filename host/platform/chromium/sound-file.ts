import { readFile } from "node:fs/promises";
import type { InputDevice } from "@/shared/bridge/payloads/meetings";
import { Emitter, type Unsubscribe } from "../events";
import type { HostClock } from "../platform";
import type { HearChunk, SoundEvents, SystemSound } from "../sound-capture";
import { readWav, type Wav } from "./read-wav";

/** Short enough for levels that move smoothly. */
const CHUNK_MS = 40;
/** A process that stood still for longer has missed the rest, as with a real microphone. */
const LONGEST_CHUNK_MS = 1000;

const DEFAULT_MICROPHONE = "Built-in Microphone";

/** Plays a WAV file, over and over, as microphone and as the sound of the system. */
export class SoundFile extends Emitter<SoundEvents> implements SystemSound {
  readonly #file: string | undefined;
  readonly #clock: HostClock;
  /** A capture that was replaced or ended while its file was read must not begin. */
  #capture = 0;
  #end: Unsubscribe | undefined;
  #input: InputDevice | null = { name: DEFAULT_MICROPHONE };

  constructor(file: string | undefined, clock: HostClock) {
    super();
    this.#file = file;
    this.#clock = clock;
  }

  async captureAudio(hear: HearChunk): Promise<void> {
    this.stopCapture();
    const capture = this.#capture;
    if (!this.#file)
      throw new Error("There is no sound to record: the client was started without a WAV file.");
    const wav = readWav(await readFile(this.#file));
    if (capture === this.#capture) this.#end = play(wav, this.#clock, hear);
  }

  stopCapture(): void {
    this.#capture++;
    this.#end?.();
    this.#end = undefined;
  }

  defaultInput = () => this.#input;

  /** As the user does in the settings of the system, or by plugging one in. */
  chooseInput(name: string | null): void {
    this.#input = name === null ? null : { name };
    this.emit("input-changed", undefined);
  }

  /** No system stands between the client and a file, so none has to be asked. */
  testAudioCapture(): void {}
}

function play({ samples, sampleRate, channelsCount }: Wav, clock: HostClock, hear: HearChunk): Unsubscribe {
  const frames = samples.length / channelsCount;
  const longest = Math.round((LONGEST_CHUNK_MS / 1000) * sampleRate);
  const start = clock.now();
  /** Frames since the start that were heard or missed. */
  let passed = 0;
  return clock.every(CHUNK_MS, () => {
    const due = Math.floor(((clock.now() - start) / 1000) * sampleRate);
    const first = Math.max(passed, due - longest);
    passed = due;
    if (due <= first) return;
    const chunk = new Int16Array((due - first) * channelsCount);
    for (let frame = first, place = 0; frame < due; ) {
      const begin = frame % frames;
      const length = Math.min(due - frame, frames - begin);
      chunk.set(samples.subarray(begin * channelsCount, (begin + length) * channelsCount), place);
      place += length * channelsCount;
      frame += length;
    }
    hear(chunk, sampleRate, channelsCount, "system");
    // Each hears samples of its own, which it may keep or change.
    hear(chunk.slice(), sampleRate, channelsCount, "microphone");
  });
}
