import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import { MINUTE_MS } from "@/shared/durations";
import type { ComputerUseJob } from "./computer-use-job";

/** One chat may control the desktop until then. */
export interface Grant {
  readonly chatId: string;
  /** The turn that controls it now. */
  readonly runId: string;
  readonly startedAt: number;
  readonly expiresAt: number;
}

export interface ChatGrantOptions {
  readonly clock: HostClock;
  readonly log: Log;
  readonly onExpired: () => void;
}

/** Long enough for a task that one would watch, too short for a chat that was forgotten. */
const GRANT_PERIOD_MS = 30 * MINUTE_MS;

/** Keeps which chat controls the desktop. At most one does. */
export class ChatGrant {
  readonly #options: ChatGrantOptions;
  #grant: Grant | null = null;
  #cancelExpiry: Unsubscribe = () => {};

  constructor(options: ChatGrantOptions) {
    this.#options = options;
  }

  get current(): Grant | null {
    return this.#grant;
  }

  belongsTo(chatId: string): boolean {
    return this.#grant?.chatId === chatId;
  }

  isExpired(): boolean {
    return this.#grant !== null && this.#grant.expiresAt <= this.#options.clock.now();
  }

  /** False cancels the job. A grant that the chat has isn't extended. */
  ensureChatGrant(job: ComputerUseJob): boolean {
    const { chatId, runId } = job.notification;
    const isTaken = this.#grant !== null && !this.belongsTo(chatId);
    if (job.cancelRequested || isTaken || this.isExpired()) {
      job.cancelRequested = true;
      job.abort.abort();
      return false;
    }
    if (!this.#grant) this.#issue(chatId, runId);
    return true;
  }

  /** A later turn of the same chat goes on with it. */
  passToRun(chatId: string, runId: string): void {
    if (this.#grant?.chatId === chatId) this.#grant = { ...this.#grant, runId };
  }

  clear(): void {
    this.#cancelExpiry();
    this.#grant = null;
  }

  #issue(chatId: string, runId: string): void {
    const { clock, log, onExpired } = this.#options;
    log.info("Computer Use grant issued");
    this.clear();
    const startedAt = clock.now();
    this.#grant = { chatId, runId, startedAt, expiresAt: startedAt + GRANT_PERIOD_MS };
    this.#cancelExpiry = clock.after(GRANT_PERIOD_MS, () => {
      log.info("Computer Use ownership expired");
      onExpired();
    });
  }
}
