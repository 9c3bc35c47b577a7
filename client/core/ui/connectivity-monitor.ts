import { isAbort } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";

export interface ConnectivityConfig {
  /** Asked now and then whether it answers. Without it nothing is asked. */
  readonly probeUrl?: string;
  /** In milliseconds, like the time-out. */
  readonly probeInterval?: number;
  readonly probeTimeout?: number;
  /** Failures in a row after which the page counts as offline. */
  readonly failureThreshold?: number;
}

export interface ConnectivityStatus {
  readonly isOnline: boolean;
  readonly lastOnlineTime: Date;
  readonly lastOfflineTime: Date | undefined;
  /** What the last change was learnt from. */
  readonly detectionMethod: "navigator" | "probe" | "request-failure";
}

type Subscriber = (status: ConnectivityStatus) => void;

const DEFAULT_PROBE_INTERVAL_MS = 30_000;
const DEFAULT_PROBE_TIMEOUT_MS = 5000;
const DEFAULT_FAILURE_THRESHOLD = 3;

/** Knows whether the page reaches the network, from the browser, from probes and from what callers report. */
export class ConnectivityMonitor {
  #config: ConnectivityConfig;
  #status: ConnectivityStatus;
  #failureCount = 0;
  #isDestroyed = false;
  readonly #subscribers = new Set<Subscriber>();
  /** Ends the timer and the probe under way; set while probing. */
  #probing: { readonly timer: ReturnType<typeof setInterval>; readonly stop: AbortController } | undefined;

  constructor(config: ConnectivityConfig = {}) {
    this.#config = config;
    this.#status = {
      isOnline: navigator.onLine,
      lastOnlineTime: new Date(),
      lastOfflineTime: undefined,
      detectionMethod: "navigator",
    };
    this.init();
  }

  init(): void {
    window.addEventListener("online", this.#onOnline);
    window.addEventListener("offline", this.#onOffline);
    this.#startProbing();
  }

  get isOnline(): boolean {
    return this.#status.isOnline;
  }

  get isOffline(): boolean {
    return !this.isOnline;
  }

  getStatus(): ConnectivityStatus {
    return { ...this.#status };
  }

  /** Tells the status at once and then whenever it flips. Gives the function that ends the subscription. */
  subscribe(subscriber: Subscriber): () => void {
    this.#subscribers.add(subscriber);
    subscriber(this.getStatus());
    return () => this.#subscribers.delete(subscriber);
  }

  /** Asks now. */
  async checkConnectivity(): Promise<boolean> {
    await this.#probe();
    return this.isOnline;
  }

  /** Counts a request that found no network. An answer, whatever its status, isn't one. */
  reportRequestFailure(error: unknown): void {
    const isUnreachable =
      error instanceof TypeError || isAbort(error) || (error instanceof Response && error.status === 0);
    if (isUnreachable) this.#countFailure();
  }

  reportRequestSuccess(): void {
    this.#countSuccess("request-failure");
  }

  updateConfig(change: ConnectivityConfig): void {
    this.#config = { ...this.#config, ...change };
    if (!this.#probing) return;
    this.#stopProbing();
    this.#startProbing();
  }

  destroy(): void {
    this.#isDestroyed = true;
    this.#stopProbing();
    window.removeEventListener("online", this.#onOnline);
    window.removeEventListener("offline", this.#onOffline);
    this.#subscribers.clear();
  }

  readonly #onOnline = () => {
    this.#failureCount = 0;
    this.#turn(true, "navigator");
    this.#startProbing();
  };

  readonly #onOffline = () => {
    this.#turn(false, "navigator");
    this.#stopProbing();
  };

  #startProbing(): void {
    if (this.#probing || this.#isDestroyed || !this.#config.probeUrl) return;
    const interval = this.#config.probeInterval || DEFAULT_PROBE_INTERVAL_MS;
    const timer = setInterval(() => void this.#probe(), interval);
    this.#probing = { timer, stop: new AbortController() };
    void this.#probe();
  }

  #stopProbing(): void {
    clearInterval(this.#probing?.timer);
    this.#probing?.stop.abort();
    this.#probing = undefined;
  }

  async #probe(): Promise<void> {
    const { probeUrl, probeTimeout } = this.#config;
    if (!probeUrl || this.#isDestroyed) return;
    const stopped = this.#probing?.stop.signal;
    const isReachable = await answers(probeUrl, probeTimeout || DEFAULT_PROBE_TIMEOUT_MS, stopped);
    // What ended the probing knows better than an answer that was under way.
    if (stopped?.aborted || this.#isDestroyed) return;
    if (isReachable) this.#countSuccess("probe");
    else this.#countFailure();
  }

  #countSuccess(detectionMethod: ConnectivityStatus["detectionMethod"]): void {
    this.#failureCount = 0;
    if (this.isOffline) this.#turn(true, detectionMethod);
  }

  #countFailure(): void {
    this.#failureCount += 1;
    const threshold = this.#config.failureThreshold || DEFAULT_FAILURE_THRESHOLD;
    if (this.isOnline && this.#failureCount >= threshold) this.#turn(false, "probe");
  }

  #turn(isOnline: boolean, detectionMethod: ConnectivityStatus["detectionMethod"]): void {
    const hasFlipped = isOnline !== this.isOnline;
    const time = isOnline ? { lastOnlineTime: new Date() } : { lastOfflineTime: new Date() };
    this.#status = { ...this.#status, ...time, isOnline, detectionMethod };
    if (!hasFlipped) return;
    for (const subscriber of [...this.#subscribers]) {
      try {
        subscriber(this.getStatus());
      } catch (error) {
        appBridge.logger.error("Error in offline detection callback", { error });
      }
    }
  }
}

async function answers(
  address: string,
  timeoutMs: number,
  stopped: AbortSignal | undefined,
): Promise<boolean> {
  const timeout = new AbortController();
  const timer = setTimeout(() => timeout.abort(), timeoutMs);
  const signal = stopped ? AbortSignal.any([stopped, timeout.signal]) : timeout.signal;
  try {
    const response = await fetch(address, { method: "HEAD", cache: "no-store", mode: "cors", signal });
    return response.ok;
  } catch {
    // No answer is the answer.
    return false;
  } finally {
    clearTimeout(timer);
  }
}
