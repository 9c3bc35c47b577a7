import { type FileHandle, mkdir, open } from "node:fs/promises";
import { join } from "node:path";
import type { Platform } from "@/host/platform/platform";
import type { AudioSource } from "@/shared/bridge/payloads/meetings";
import { env } from "@/shared/env/host-env";

export interface DebugWriterOptions {
  readonly platform: Pick<Platform, "application" | "clock">;
  /** The source. */
  readonly fileSuffix: AudioSource;
  readonly sampleRate: number;
  readonly channelsCount: number;
  /** `PERSIST_RECORDINGS` unless given. */
  readonly isWanted?: boolean;
}

const HEADER_BYTES = 44;
const BYTES_PER_SAMPLE = 2;
/** Where the header counts what follows: the whole file's rest, and the samples alone. */
const REST_SIZE_OFFSET = 4;
const DATA_SIZE_OFFSET = 40;

/**
 * Keeps what one source of a recording sounded like, as a WAV file, for whoever looks into a bad transcript. Writes
 * nothing unless that is wanted.
 */
export class DebugWriter {
  readonly #options: DebugWriterOptions;
  #file: FileHandle | undefined;
  #path: string | null = null;
  #dataBytes = 0;
  /** One write after the other. The first failure ends them all, and `finish` tells it. */
  #work: Promise<void> = Promise.resolve();

  constructor(options: DebugWriterOptions) {
    this.#options = options;
  }

  /** Returns at once. */
  addChunk(samples: ArrayBufferView): void {
    const { isWanted = env.PERSIST_RECORDINGS } = this.#options;
    if (!isWanted) return;
    if (!this.#path) {
      const { platform, fileSuffix } = this.#options;
      const path = join(recordingsFolder(platform), `${fileTime(platform)}-${fileSuffix}.wav`);
      this.#path = path;
      this.#queue(() => this.#open(path));
    }
    // Whoever captures may use its memory again.
    const bytes = Buffer.from(new Uint8Array(samples.buffer, samples.byteOffset, samples.byteLength));
    this.#dataBytes += bytes.length;
    this.#queue(() => this.#file?.appendFile(bytes));
  }

  /** Answers the finished file's path, null when nothing was written. */
  async finish(): Promise<string | null> {
    try {
      await this.#work;
      await this.#writeSize(REST_SIZE_OFFSET, HEADER_BYTES - 8 + this.#dataBytes);
      await this.#writeSize(DATA_SIZE_OFFSET, this.#dataBytes);
    } finally {
      await this.#file?.close();
      this.#file = undefined;
    }
    return this.#path;
  }

  #queue(step: () => Promise<unknown> | undefined): void {
    this.#work = this.#work.then(async () => void (await step()));
    this.#work.catch(() => {});
  }

  async #open(path: string): Promise<void> {
    await mkdir(recordingsFolder(this.#options.platform), { recursive: true });
    this.#file = await open(path, "wx");
    await this.#file.appendFile(wavHeader(this.#options));
  }

  async #writeSize(offset: number, size: number): Promise<void> {
    const bytes = Buffer.alloc(4);
    bytes.writeUInt32LE(size);
    await this.#file?.write(bytes, 0, bytes.length, offset);
  }
}

/** Sizes are zero until the file is finished. */
function wavHeader({ sampleRate, channelsCount }: DebugWriterOptions): Buffer {
  const header = Buffer.alloc(HEADER_BYTES);
  const bytesPerFrame = channelsCount * BYTES_PER_SAMPLE;
  header.write("RIFF", 0);
  header.write("WAVE", 8);
  header.write("fmt ", 12);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(channelsCount, 22);
  header.writeUInt32LE(sampleRate, 24);
  header.writeUInt32LE(sampleRate * bytesPerFrame, 28);
  header.writeUInt16LE(bytesPerFrame, 32);
  header.writeUInt16LE(BYTES_PER_SAMPLE * 8, 34);
  header.write("data", 36);
  return header;
}

export function recordingsFolder({ application }: Pick<Platform, "application">): string {
  const { folders, isPackaged, start } = application;
  return isPackaged ? folders.userData : join(start.workingFolder, "recordings");
}

/** The time as it may stand in a file name on every system. */
export function fileTime({ clock }: Pick<Platform, "clock">): string {
  return clock.iso().replaceAll(/[:.]/g, "-");
}
