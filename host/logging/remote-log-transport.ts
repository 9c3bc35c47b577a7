import Transport from "winston-transport";
import type { Application, HostClock } from "@/host/platform/platform";
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";
import { isNetworkError } from "@/shared/errors/network-error";
import { plainValue } from "@/shared/errors/plain-value";
import { type LogLine, messageText } from "./line-format";

export interface RemoteLogEntry {
  readonly level: string;
  readonly message: string;
  readonly meta: Readonly<Record<string, string>>;
}

export interface RemoteLogOptions {
  readonly url: string;
  readonly appVersion: string;
  readonly os: string;
  readonly clock: HostClock;
  readonly application: Pick<Application, "on" | "quit">;
  readonly reports: CrashReporter;
}

/** While the endpoint is away only the newest lines are kept, so that memory stays bounded. */
export const BUFFER_LIMIT = 1000;
export const BATCH_SIZE = 100;
const FLUSH_INTERVAL_MS = 10_000;
/** How long a quit may wait for the last lines. */
const QUIT_FLUSH_TIMEOUT_MS = 2000;
/** A client that still runs this long after its last lines were sent isn't quitting. */
const QUIT_LIMIT_MS = 5000;
const RETRY_LIMIT = 3;
const RETRY_BASE_DELAY_MS = 1000;
export const RETRY_MAX_DELAY_MS = 30_000;

/** Sends log lines to the ingest endpoint in batches. Logging never waits for it. */
export class RemoteLogTransport extends Transport {
  readonly #options: RemoteLogOptions;
  #buffer: RemoteLogEntry[] = [];
  #userId: string | undefined;
  #stopTimer: (() => void) | undefined;
  #quitFlushState: "idle" | "flushing" | "done" = "idle";

  constructor(options: RemoteLogOptions) {
    super();
    this.#options = options;
    this.#startTimer();
    this.#flushBeforeQuit();
  }

  setUserId(id: string | undefined): void {
    this.#userId = id;
  }

  override log(line: LogLine, done: () => void): void {
    if (this.#buffer.length >= BUFFER_LIMIT) this.#buffer.shift();
    this.#buffer.push(this.#entry(line));
    // Exactly: after a failed flush the buffer holds more, and each further line would send it all again.
    if (this.#buffer.length === BATCH_SIZE) void this.flush();
    done();
  }

  /** Never rejects: what can't be sent goes back into the buffer. */
  async flush(timeoutMs?: number): Promise<void> {
    if (this.#buffer.length === 0) return;
    const batch = this.#buffer;
    this.#buffer = [];
    try {
      const response = await this.sendWith429Retries(batch, timeoutMs);
      if (!response.ok) throw new Error(`GCP log flush failed with status ${response.status}`);
    } catch (error) {
      this.#buffer = [...batch, ...this.#buffer].slice(-BUFFER_LIMIT);
      if (isNetworkError(error)) return;
      const extra = { error: plainValue(error), batchSize: batch.length };
      this.#options.reports.captureMessage("Failed to flush logs to GCP backend", "error", extra);
    }
  }

  /** With a timeout there is no time for a second attempt. */
  async sendWith429Retries(batch: readonly RemoteLogEntry[], timeoutMs?: number): Promise<Response> {
    const lastAttempt = timeoutMs === undefined ? RETRY_LIMIT : 0;
    for (let attempt = 0; ; attempt++) {
      const response = await this.#post(batch, timeoutMs);
      if (response.status !== 429 || attempt === lastAttempt) return response;
      const asked = parseRetryAfterMs(response.headers.get("Retry-After"), this.#options.clock.now());
      const delay = asked ?? RETRY_BASE_DELAY_MS * 2 ** attempt;
      await new Promise<void>((resume) => {
        this.#options.clock.after(Math.min(delay, RETRY_MAX_DELAY_MS), resume);
      });
    }
  }

  async #post(batch: readonly RemoteLogEntry[], timeoutMs: number | undefined): Promise<Response> {
    const abort = new AbortController();
    const cancelTimeout =
      timeoutMs === undefined ? undefined : this.#options.clock.after(timeoutMs, () => abort.abort());
    try {
      return await fetch(this.#options.url, {
        method: "POST",
        headers: { "Content-Type": "application/json" },
        body: JSON.stringify(batch),
        signal: abort.signal,
      });
    } finally {
      cancelTimeout?.();
    }
  }

  /** Holds the first quit back until the last lines are sent. */
  #flushBeforeQuit() {
    const { application, clock } = this.#options;
    application.on("before-quit", (event) => {
      this.#stopTimer?.();
      this.#stopTimer = undefined;
      if (this.#quitFlushState === "done") {
        // Others can still keep the client from ending; then its log goes on as before.
        clock.after(QUIT_LIMIT_MS, () => {
          this.#quitFlushState = "idle";
          this.#startTimer();
        });
        return;
      }
      event.cancel();
      if (this.#quitFlushState === "flushing") return;
      this.#quitFlushState = "flushing";
      void this.flush(QUIT_FLUSH_TIMEOUT_MS).finally(() => {
        this.#quitFlushState = "done";
        application.quit();
      });
    });
  }

  #startTimer() {
    this.#stopTimer ??= this.#options.clock.every(FLUSH_INTERVAL_MS, () => void this.flush());
  }

  #entry({ level, message, ...fields }: LogLine): RemoteLogEntry {
    const meta = Object.fromEntries(
      Object.entries(fields)
        .filter(([, value]) => value !== undefined)
        .map(([key, value]) => [key, messageText(value)]),
    );
    const firstOf = (...keys: string[]) => keys.map((key) => meta[key]).find((value) => value);
    const known = {
      user_id: firstOf("user_id", "userId") ?? this.#userId,
      canvas_id: firstOf("canvas_id", "canvasId", "memoId"),
      organization_id: firstOf("organization_id", "organizationId", "orgId"),
      appVersion: this.#options.appVersion,
      os: this.#options.os,
      timestamp: this.#options.clock.iso(),
    };
    for (const [key, value] of Object.entries(known)) if (value !== undefined) meta[key] = value;
    return { level, message: messageText(message), meta };
  }
}

/** How long an answer asks to wait: seconds or a date. */
export function parseRetryAfterMs(text: string | null, now: number): number | undefined {
  if (!text) return undefined;
  const seconds = Number(text);
  if (!Number.isNaN(seconds)) return seconds >= 0 ? seconds * 1000 : undefined;
  const date = Date.parse(text);
  return Number.isNaN(date) ? undefined : Math.max(0, date - now);
}
