import {
  createReadStream,
  createWriteStream,
  mkdirSync,
  openSync,
  readdirSync,
  statSync,
  type WriteStream,
} from "node:fs";
import { readdir, rm } from "node:fs/promises";
import { EOL } from "node:os";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import { createGzip } from "node:zlib";
import Transport from "winston-transport";
import type { Clock } from "@/shared/clock";
import { fileLine, type LogLine } from "./line-format";

interface DailyLogFileOptions {
  readonly folder: string;
  /** What a file's name begins with, before the day. */
  readonly prefix: string;
  readonly clock: Clock;
  /** Without them files grow as they will, and stay. */
  readonly limits?: { readonly fileBytes: number; readonly keptDays: number } | undefined;
}

interface OpenFile {
  readonly name: string;
  readonly stream: WriteStream;
  /** When the next day begins, and with it the next file. */
  readonly endsAt: number;
  bytes: number;
}

/** The day, and of a day with several files the number of each but the first. */
const NAME_END = /^(\d{4}-\d\d-\d\d)\.log(?:\.(\d+))?(\.gz)?$/;

/** Writes a file for each day. With limits, full ones are followed by another, and those that are done are compressed. */
export class DailyLogFile extends Transport {
  readonly #options: DailyLogFileOptions;
  #file: OpenFile | undefined;
  /** The names of the file in use, and of those whose last lines are still on their way to the disk. */
  readonly #unfinished = new Set<string>();
  #tidied = Promise.resolve();

  constructor(options: DailyLogFileOptions) {
    super();
    this.#options = options;
  }

  override log(line: LogLine, done: () => void): void {
    const text = fileLine(line) + EOL;
    const { clock, limits } = this.#options;
    const before = this.#file;
    if (before && (clock.now() >= before.endsAt || (limits && before.bytes >= limits.fileBytes))) {
      const finished = this.#end().then(() => void this.#unfinished.delete(before.name));
      this.#tidied = this.#tidied.then(() => finished);
    }
    this.#file ??= this.#open(before?.name);
    if (this.#file) {
      this.#file.bytes += Buffer.byteLength(text);
      this.#file.stream.write(text);
    }
    done();
  }

  override _final(done: () => void): void {
    void this.#end().then(done);
  }

  /** Resolves when every line is in the file. */
  #end(): Promise<void> {
    const { stream } = this.#file ?? {};
    this.#file = undefined;
    return new Promise((resolve) => (stream ? stream.end(() => resolve()) : resolve()));
  }

  /** Nothing where no file can be written, as on a full disk: that must not become a failure of the whole process. */
  #open(full: string | undefined): OpenFile | undefined {
    const { folder, prefix, clock, limits } = this.#options;
    const now = clock.now();
    try {
      mkdirSync(folder, { recursive: true });
      const { name, bytes } = this.#place(dayText(now), full);
      const stream = createWriteStream("", { fd: openSync(join(folder, name), "a") });
      stream.on("error", () => {
        // The next line tries again.
        if (this.#file?.stream === stream) this.#file = undefined;
      });
      this.#unfinished.add(name);
      if (limits) {
        const keptFrom = prefix + dayText(startOfDay(now, -limits.keptDays));
        this.#tidied = this.#tidied.then(() => this.#tidy(keptFrom)).catch(() => {});
      }
      return { name, stream, bytes, endsAt: startOfDay(now, 1) };
    } catch {
      return undefined;
    }
  }

  /** The day's last file as long as it has room, else one more. A full one may still be on its way to the disk. */
  #place(day: string, full: string | undefined): { name: string; bytes: number } {
    const { folder, prefix, limits } = this.#options;
    const nameOf = (part: number) => `${prefix}${day}.log${part ? `.${part}` : ""}`;
    const parts = readdirSync(folder).flatMap((name) => {
      const [, itsDay, part = "0", compressed] = this.#read(name) ?? [];
      return itsDay === day ? [{ part: Number(part), isFull: compressed !== undefined }] : [];
    });
    const last = Math.max(0, ...parts.map(({ part }) => part));
    const isCompressed = parts.some(({ part, isFull }) => part === last && isFull);
    const name = nameOf(last);
    const bytes = isCompressed ? 0 : (statSync(join(folder, name), { throwIfNoEntry: false })?.size ?? 0);
    const isFull = isCompressed || name === full || (limits && bytes >= limits.fileBytes);
    return isFull ? { name: nameOf(last + 1), bytes: 0 } : { name, bytes };
  }

  /** Deletes what is too old, and compresses what is finished. */
  async #tidy(keptFrom: string): Promise<void> {
    const { folder } = this.#options;
    for (const name of await readdir(folder)) {
      const parts = this.#read(name);
      if (!parts || this.#unfinished.has(name)) continue;
      const path = join(folder, name);
      if (name < keptFrom) await rm(path, { force: true });
      else if (!parts[3]) {
        // Cut off by the end of the process, it is done again: the file itself goes last.
        await pipeline(createReadStream(path), createGzip(), createWriteStream(`${path}.gz`));
        await rm(path, { force: true });
      }
    }
  }

  #read(name: string): RegExpExecArray | null {
    const { prefix } = this.#options;
    return name.startsWith(prefix) ? NAME_END.exec(name.slice(prefix.length)) : null;
  }
}

/** In local time, some days later or earlier. */
function startOfDay(time: number, days: number): number {
  const day = new Date(time);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days).getTime();
}

/** "2027-01-31", in local time. */
function dayText(time: number): string {
  const day = new Date(time);
  const twoDigits = (value: number) => String(value).padStart(2, "0");
  return `${day.getFullYear()}-${twoDigits(day.getMonth() + 1)}-${twoDigits(day.getDate())}`;
}
