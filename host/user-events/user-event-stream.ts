import { EventSourceParserStream } from "eventsource-parser/stream";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import { MINUTE_MS } from "@/shared/durations";

export interface UserEventStreamOptions {
  readonly client: Pick<MainApiClient, "GET" | "headersWithCapabilities">;
  readonly log: Log;
  readonly clock: HostClock;
  readonly onOpen: () => void;
  readonly onEvent: (event: { event: string; data: unknown }) => void;
  /** From 0 up to 1: spreads the clients of an outage over the time after it. */
  readonly random?: () => number;
}

/** "stopped": the host ended the connection or the service refused it. "failed": it never opened. */
type Outcome = "stopped" | "dropped" | "failed";

const RETRY_BASE_DELAY_MS = 1000;
const RETRY_MAX_DELAY_MS = MINUTE_MS;
/** A connection that had been open usually comes back at once. */
const DROPPED_MAX_DELAY_MS = 5000;
/** In characters. Events tell that something has changed, not what. */
const LONGEST_EVENT = 2 ** 20;

/** The host's one connection on which the service tells it what happens to its user. */
export class UserEventStream {
  readonly #options: UserEventStreamOptions;
  readonly #random: () => number;
  #isEnabled = false;
  #isSuspended = false;
  #wasRefused = false;
  #connection: AbortController | undefined;
  #cancelRetry: Unsubscribe | undefined;
  #failures = 0;
  #lastReset = Number.NEGATIVE_INFINITY;
  #lastEntryId: string | undefined;

  constructor(options: UserEventStreamOptions) {
    this.#options = options;
    this.#random = options.random ?? Math.random;
  }

  /** Follows the features: a repeated "on" tries again after a refusal and changes nothing otherwise. */
  setEnabled(isEnabled: boolean): void {
    if (isEnabled === this.#isEnabled) {
      if (isEnabled && this.#wasRefused) this.connect();
      return;
    }
    this.#options.log.info(isEnabled ? "User event stream enabled" : "User event stream disabled");
    this.#isEnabled = isEnabled;
    this.#lastEntryId = undefined;
    this.#failures = 0;
    if (isEnabled) this.connect();
    else this.disconnect();
  }

  suspend(): void {
    this.#options.log.info("User event stream suspended for sleep");
    this.#isSuspended = true;
    this.disconnect();
  }

  resume(): void {
    this.#options.log.info("User event stream resumed after sleep");
    this.#isSuspended = false;
    this.#failures = 0;
    this.connect();
  }

  /** The service learns of this client's capabilities only when a connection opens. */
  reconnect(): void {
    if (!this.#isEnabled || this.#isSuspended) return;
    this.#options.log.info("User event stream reconnecting for new client info");
    this.#failures = 0;
    this.connect();
  }

  disconnect(): void {
    this.#cancelRetry?.();
    this.#cancelRetry = undefined;
    this.#connection?.abort();
    this.#connection = undefined;
  }

  connect(): void {
    this.disconnect();
    this.#wasRefused = false;
    if (!this.#isEnabled || this.#isSuspended) return;
    const connection = new AbortController();
    this.#connection = connection;
    this.#run(connection.signal)
      .then((outcome) => {
        if (connection.signal.aborted) return;
        this.#connection = undefined;
        this.#scheduleReconnect(outcome);
      })
      .catch((error) => this.#options.log.error("User event stream stopped unexpectedly", { error }));
  }

  async #run(signal: AbortSignal): Promise<Outcome> {
    const { log, onOpen } = this.#options;
    let hasOpened = false;
    try {
      const { data: body, response } = await this.#request(signal);
      if (signal.aborted) return "stopped";
      const { status } = response;
      if (status === 401 || status === 403) {
        log.info("User event stream refused", { status });
        this.#wasRefused = true;
        return "stopped";
      }
      if (!body) {
        log.warn("User event stream failed to connect", { status });
        return "failed";
      }
      hasOpened = true;
      log.info("User event stream connected", { after: this.#lastEntryId });
      this.#failures = 0;
      onOpen();
      const events = body
        // Without the signal, a stream that was ended can read on once its request has been forgotten.
        .pipeThrough(new TextDecoderStream(), { signal })
        .pipeThrough(new EventSourceParserStream({ maxBufferSize: LONGEST_EVENT }));
      for await (const event of events) this.#receive(event, signal);
      log.info("User event stream closed by the server");
    } catch (error) {
      if (signal.aborted) return "stopped";
      log.warn("User event stream disconnected", { error });
    }
    return hasOpened ? "dropped" : "failed";
  }

  #request(signal: AbortSignal) {
    const { client } = this.#options;
    return client.GET("/users/me/events/stream", {
      params: { query: { after: this.#lastEntryId } },
      headers: client.headersWithCapabilities(),
      parseAs: "stream",
      signal,
    });
  }

  #receive({ id, event, data }: { id?: string; event?: string; data: string }, signal: AbortSignal): void {
    const { log, onEvent } = this.#options;
    if (signal.aborted) return;
    if (event === "soft_reset") {
      log.info("User event stream soft reset", { after: this.#lastEntryId });
      this.#startAnew();
      return;
    }
    if (id) this.#lastEntryId = id;
    if (!event) return;
    log.info("User event received", { event, id });
    try {
      onEvent({ event, data: JSON.parse(data) });
    } catch (error) {
      log.error("Failed to handle a user event", { event, error });
    }
  }

  /** At once, unless the service said the same a moment ago. */
  #startAnew(): void {
    const now = this.#options.clock.now();
    const isRepeated = now - this.#lastReset < DROPPED_MAX_DELAY_MS;
    this.#lastReset = now;
    if (isRepeated) {
      this.disconnect();
      this.#scheduleReconnect("dropped");
    } else this.connect();
  }

  #scheduleReconnect(outcome: Outcome): void {
    if (outcome === "stopped") return;
    if (outcome === "failed") this.#failures++;
    const ceiling =
      outcome === "dropped"
        ? DROPPED_MAX_DELAY_MS
        : Math.min(RETRY_BASE_DELAY_MS * 2 ** (this.#failures - 1), RETRY_MAX_DELAY_MS);
    const delayMs = Math.round(this.#random() * ceiling);
    this.#options.log.info("User event stream reconnecting", { outcome, delayMs, failures: this.#failures });
    this.#cancelRetry = this.#options.clock.after(delayMs, () => this.connect());
  }
}
