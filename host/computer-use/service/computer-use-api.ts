import type {
  ComputerUseCancelRequest,
  ComputerUseNotification,
  ComputerUseRequest,
  ComputerUseResult,
} from "@/api/types";
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import { withinLimit } from "@/host/platform/time-limit";
import { pause } from "@/host/platform/waiting";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { FetchClient } from "@/shared/service-client/create-api-client";
import type { ComputerUseJob } from "./computer-use-job";

export interface ComputerUseApiOptions {
  readonly client: Pick<MainApiClient, "asActiveAccount" | "headersWithCapabilities">;
  readonly clock: HostClock;
  readonly log: Log;
  /** Tells this process from the person's other clients. */
  readonly clientInstanceId: string;
}

export interface Claim {
  readonly request: ComputerUseRequest;
  /** Milliseconds since 1970. */
  readonly deadline: number;
}

const CLAIM_LIMIT_MS = 10_000;
const RESULT_LIMIT_MS = 10_000;
const CANCEL_LIMIT_MS = 5000;
const INTERRUPT_LIMIT_MS = 5000;
/** The service answers a little earlier when nothing has changed. */
const STATUS_LIMIT_MS = 25_000;
const STATUS_WAIT_S = 20;
const RETRY_PAUSE_MS = 500;

/** The service answered, but not what was asked for. */
export class ExchangeError extends Error {
  readonly status: number;

  constructor(status: number) {
    super(`The service answered with status ${status}`);
    this.status = status;
  }
}

/** Speaks with the service for the account that was active when it was made: another one has no right to its chats. */
export class ComputerUseApi {
  readonly #options: ComputerUseApiOptions;
  readonly #client: FetchClient;

  constructor(options: ComputerUseApiOptions) {
    this.#options = options;
    this.#client = options.client.asActiveAccount();
  }

  /** Null when the request isn't to be had any more: another client took it, or it is over. */
  claim(notification: ComputerUseNotification, signal: AbortSignal): Promise<Claim | null> {
    const { clock, clientInstanceId } = this.#options;
    const body = { claim_secret: notification.claimSecret, client_instance_id: clientInstanceId };
    const attempt = async (attemptSignal: AbortSignal): Promise<Claim | null> => {
      const attemptedAt = clock.now();
      const { data, response } = await this.#client.POST(
        "/chats/{chat_id}/computer_use/{computer_request_id}/claim",
        { ...this.#requestOf(notification), body, signal: attemptSignal },
      );
      if (response.status === 409) return null;
      if (!data?.data) throw new ExchangeError(response.status);
      // Without a time, the execution finds the request to be over.
      return { request: data.data, deadline: attemptedAt + (Number(data.data.expires_in_ms) || 0) };
    };
    return withinLimit({ clock, ms: CLAIM_LIMIT_MS, signal }, (limited) =>
      this.#repeat(() => attempt(limited), Number.POSITIVE_INFINITY, limited),
    );
  }

  /** Tries until the deadline, at least once. */
  async deliver(
    { notification, executionToken }: ComputerUseJob,
    result: ComputerUseResult,
    { deadline, signal }: { readonly deadline: number; readonly signal?: AbortSignal },
  ): Promise<void> {
    const { clock } = this.#options;
    const body = { execution_token: executionToken ?? "", result };
    const attempt = async (attemptSignal: AbortSignal) => {
      const { data, response } = await this.#client.POST(
        "/chats/{chat_id}/computer_use/{computer_request_id}/result",
        { ...this.#requestOf(notification), body, signal: attemptSignal },
      );
      if (!data) throw new ExchangeError(response.status);
    };
    await this.#repeat(() => withinLimit({ clock, ms: RESULT_LIMIT_MS, signal }, attempt), deadline, signal);
  }

  /** Gives the request back without a result. False when the service didn't confirm it; never rejects. */
  async cancel(
    notification: ComputerUseNotification,
    reason: ComputerUseCancelRequest["reason"] = "user_stop",
    executionToken: string | null = null,
  ): Promise<boolean> {
    const body = { reason, ...(executionToken && { execution_token: executionToken }) };
    try {
      const { data, response } = await withinLimit(
        { clock: this.#options.clock, ms: CANCEL_LIMIT_MS },
        (signal) =>
          this.#client.POST("/chats/{chat_id}/computer_use/{computer_request_id}/cancel", {
            ...this.#requestOf(notification),
            body,
            signal,
          }),
      );
      if (data || response.status === 404) return true;
      this.logFailure(notification, "cancel", new ExchangeError(response.status));
    } catch (error) {
      this.logFailure(notification, "cancel", error);
    }
    return false;
  }

  /** Cancels the job when the service does. Ends with the request, the job or the signal; never rejects. */
  async monitorCancellation(job: ComputerUseJob, monitorSignal: AbortSignal): Promise<void> {
    const signal = AbortSignal.any([job.abort.signal, monitorSignal]);
    while (!signal.aborted) {
      const status = await this.#awaitStatus(job.notification, signal);
      if (signal.aborted || status === "completed" || status === "gone") return;
      if (status === "cancelled") {
        job.cancelRequested = true;
        job.abort.abort();
      } else if (status === null) await pause(this.#options.clock, RETRY_PAUSE_MS, signal);
    }
  }

  /** Ends the turn that controlled the desktop, so that it doesn't go on without. Never rejects. */
  async interruptChat({ chatId }: { readonly chatId: string }): Promise<void> {
    const { clock, log } = this.#options;
    try {
      const { data, response } = await withinLimit({ clock, ms: INTERRUPT_LIMIT_MS }, (signal) =>
        this.#client.POST("/chats/{chat_id}/interrupt", {
          params: { path: { chat_id: chatId } },
          headers: this.#options.client.headersWithCapabilities(),
          signal,
        }),
      );
      if (!data) throw new ExchangeError(response.status);
    } catch (error) {
      log.warn("Could not interrupt the stopped Computer Use turn", { chatId, error });
    }
  }

  logFailure({ requestId }: ComputerUseNotification, stage: string, error: unknown): void {
    const status = error instanceof ExchangeError ? error.status : undefined;
    this.#options.log.warn("Computer Use API exchange failed", { requestId, stage, status });
  }

  /** Null when nobody knows. */
  async #awaitStatus(notification: ComputerUseNotification, signal: AbortSignal): Promise<string | null> {
    const { params, headers } = this.#requestOf(notification);
    try {
      const { data, response } = await withinLimit(
        { clock: this.#options.clock, ms: STATUS_LIMIT_MS, signal },
        (pollSignal) =>
          this.#client.GET("/chats/{chat_id}/computer_use/{computer_request_id}/status", {
            params: { ...params, query: { wait_seconds: STATUS_WAIT_S } },
            headers,
            signal: pollSignal,
          }),
      );
      if (response.status === 404) return "gone";
      return data?.data?.status ?? null;
    } catch {
      // The service is away for a moment, or the wait was ended.
      return null;
    }
  }

  async #repeat<Result>(
    attempt: () => Promise<Result>,
    deadline: number,
    signal: AbortSignal | undefined,
  ): Promise<Result> {
    const { clock } = this.#options;
    for (;;) {
      try {
        return await attempt();
      } catch (error) {
        const isLastAttempt = clock.now() + RETRY_PAUSE_MS >= deadline;
        if (signal?.aborted || isLastAttempt || !mayPass(error)) throw error;
      }
      await pause(clock, RETRY_PAUSE_MS, signal);
    }
  }

  #requestOf({ chatId, requestId }: ComputerUseNotification) {
    return {
      params: { path: { chat_id: chatId, computer_request_id: requestId } },
      headers: this.#options.client.headersWithCapabilities(),
    };
  }
}

/** What the service refuses, it refuses again. */
function mayPass(error: unknown): boolean {
  if (!(error instanceof ExchangeError)) return true;
  return error.status >= 500 || error.status === 408 || error.status === 429;
}
