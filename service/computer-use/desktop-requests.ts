import type {
  ComputerUseCancelRequest,
  ComputerUseClaimRequest,
  ComputerUseImage,
  ComputerUseRequest,
  ComputerUseResult,
  ComputerUseResultRequest,
} from "@/api/types";
import { accountScopeOf } from "@/shared/computer-use/account-scope";
import { MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import { ServiceError } from "../contract/service-error";
import { isSameSecret, newSecret } from "../sessions/secrets";
import type { UserEvents } from "../streams/user-events";

/** What the assistant wants of somebody's desktop. */
export type DesktopOrder = Pick<
  ComputerUseRequest,
  "request_type" | "action" | "arguments" | "capture_after"
>;

/** The turn that needs a desktop, and the one person whose desktop it may be. */
export interface DesktopRun {
  readonly runId: string;
  readonly chatId: string;
  readonly userId: string;
}

/** Why there is no result. "lost": a client took the request and said nothing more. */
export type Ungiven = "stopped" | "unavailable" | "lost";

export type DesktopAnswer =
  { readonly result: ComputerUseResult } | { readonly result: null; readonly reason: Ungiven };

interface KnownRun extends DesktopRun {
  /** The client whose desktop it works. Windows and places seen there mean something else on the person's other ones. */
  clientId: string | undefined;
  /** What can be done there, as its client described it. */
  catalogue: unknown;
  /** What the desktop showed last. */
  picture: ComputerUseImage | undefined;
}

type Status = "waiting" | "claimed" | "completed" | "cancelled";

interface DesktopRequest {
  readonly id: string;
  readonly run: DesktopRun;
  readonly order: DesktopOrder;
  readonly secret: string;
  /** How many clients may still take it. */
  takers: number;
  claim?: { readonly clientId: string; readonly token: string; readonly expiresAt: number };
  status: Status;
  timer: NodeJS.Timeout;
  readonly settle: (answer: DesktopAnswer) => void;
  readonly waiting: Set<() => void>;
}

/** A client first ends what it does for the request before. */
const CLAIM_LIMIT_MS = 20_000;
/** Long enough for a slow application and a picture of it afterwards. */
const RESULT_LIMIT_MS = 120_000;
/** Clients may deliver or give back once more what they didn't hear an answer to. */
const REMEMBERED_MS = MINUTE_MS;
/** Clients give up a poll soon after. */
const LONGEST_WAIT_S = 20;

/** The requests of chats to work a person's desktop, on their way to a client there and back. None outlives the service. */
export class DesktopRequests {
  readonly #userEvents: UserEvents;
  readonly #requests = new Map<string, DesktopRequest>();
  /** By person, the connected clients that take requests. */
  readonly #clients = new Map<string, number>();
  /** The turns that have asked, until they end. */
  readonly #runs = new Map<string, KnownRun>();

  constructor(userEvents: UserEvents) {
    this.#userEvents = userEvents;
  }

  /** A client of the person that takes requests is there. Answers what ends it. */
  addClient(userId: string): () => void {
    const add = (count: number) => this.#clients.set(userId, this.#clientsOf(userId) + count);
    add(1);
    return () => void add(-1);
  }

  canReach(userId: string): boolean {
    return this.#clientsOf(userId) > 0;
  }

  /** Settles with what the desktop gave. Rejects only when the signal ends it, and with it the work there. */
  ask(run: DesktopRun, order: DesktopOrder, signal: AbortSignal): Promise<DesktopAnswer> {
    signal.throwIfAborted();
    const takers = this.#clientsOf(run.userId);
    if (takers === 0) return Promise.resolve({ result: null, reason: "unavailable" });
    if (!this.#runs.has(run.runId)) this.beginRun(run);
    return new Promise((resolve, reject) => {
      const request: DesktopRequest = {
        id: createId("desktop_request"),
        run,
        order,
        secret: newSecret(),
        takers,
        status: "waiting",
        timer: setTimeout(() => this.#giveUp(request, "unavailable"), CLAIM_LIMIT_MS),
        settle(answer) {
          signal.removeEventListener("abort", stop);
          resolve(answer);
        },
        waiting: new Set(),
      };
      const stop = () => {
        this.#end(request, "cancelled");
        reject(signal.reason);
      };
      signal.addEventListener("abort", stop, { once: true });
      this.#requests.set(request.id, request);
      const { id: requestId, secret: claimSecret } = request;
      const data = { requestId, chatId: run.chatId, runId: run.runId, claimSecret };
      this.#userEvents.publish(run.userId, { event: "computer_use_requested", data });
    });
  }

  /** The turn may work a desktop, or its chat does already: a client of the person's hears when it ends. */
  beginRun(run: DesktopRun): void {
    this.#runs.set(run.runId, { ...run, clientId: undefined, catalogue: undefined, picture: undefined });
  }

  /** What the turn has learned of the desktop until now. */
  known(runId: string): Pick<KnownRun, "catalogue" | "picture"> | undefined {
    return this.#runs.get(runId);
  }

  /** The turn is over: whoever let it work their desktop takes the control back. */
  endRun(runId: string): void {
    const run = this.#runs.get(runId);
    if (!run) return;
    this.#runs.delete(runId);
    this.#userEvents.publish(run.userId, { event: "chat_turn_settled", data: { chatId: run.chatId, runId } });
  }

  /**
   * The first client that knows the secret has it, and with it all that the turn asks for later. It may ask again when it
   * didn't hear the answer.
   */
  claim(id: string, by: Claimant, body: ComputerUseClaimRequest): ComputerUseRequest {
    const request = this.#find(id, by);
    const isKnown = request && isSameSecret(body.claim_secret, request.secret);
    const isOwn = request?.status === "claimed" && request.claim?.clientId === body.client_instance_id;
    if (!isKnown || (request.status !== "waiting" && !isOwn)) throw notToBeHad();
    const run = this.#runs.get(request.run.runId);
    if (run?.clientId !== undefined && run.clientId !== body.client_instance_id) throw notToBeHad();
    if (run) run.clientId = body.client_instance_id;
    if (!request.claim) {
      const expiresAt = Date.now() + RESULT_LIMIT_MS;
      request.claim = { clientId: body.client_instance_id, token: newSecret(), expiresAt };
      this.#limit(request, RESULT_LIMIT_MS, () => this.#giveUp(request, "lost"));
      this.#changeStatus(request, "claimed");
    }
    return {
      ...request.order,
      execution_token: request.claim.token,
      account_scope: accountScopeOf(request.run.userId),
      expires_in_ms: Math.max(0, request.claim.expiresAt - Date.now()),
    };
  }

  deliver(id: string, by: Claimant, { execution_token, result }: ComputerUseResultRequest): void {
    const request = this.#find(id, by);
    const isClaimant = request?.claim && isSameSecret(execution_token, request.claim.token);
    if (!isClaimant || request.status === "cancelled") throw notToBeHad();
    if (request.status === "completed") return;
    this.#end(request, "completed");
    const run = this.#runs.get(request.run.runId);
    if (run && request.order.request_type === "catalog") run.catalogue = result.structured;
    if (run) run.picture = result.capture?.images[0] ?? result.images[0] ?? run.picture;
    request.settle({ result });
  }

  cancel(id: string, by: Claimant, { reason, execution_token: token }: ComputerUseCancelRequest): void {
    const request = this.#find(id, by);
    if (!request) throw new ServiceError(404, "This request is over");
    if (request.status === "completed" || request.status === "cancelled") return;
    const isClaimant = request.claim && token && isSameSecret(token, request.claim.token);
    request.takers--;
    if (reason === "user_stop") this.#giveUp(request, "stopped");
    // Where somebody has several clients, another one may take it or has done so.
    else if (isClaimant || request.takers <= 0) this.#giveUp(request, "unavailable");
  }

  /** Answers with the next change of the status, or with the status as it is when the time is over. */
  async awaitStatus(id: string, by: Claimant, seconds: number, signal: AbortSignal): Promise<Status> {
    const request = this.#find(id, by);
    if (!request) throw new ServiceError(404, "This request is over");
    if (request.status !== "waiting" && request.status !== "claimed") return request.status;
    await new Promise<void>((resolve) => {
      const end = () => {
        clearTimeout(timer);
        request.waiting.delete(end);
        signal.removeEventListener("abort", end);
        resolve();
      };
      const timer = setTimeout(end, Math.min(Math.max(seconds, 0), LONGEST_WAIT_S) * 1000);
      request.waiting.add(end);
      signal.addEventListener("abort", end);
      if (signal.aborted) end();
    });
    return request.status;
  }

  /** The service ends. */
  close(): void {
    for (const request of this.#requests.values()) {
      clearTimeout(request.timer);
      for (const tell of [...request.waiting]) tell();
    }
    this.#requests.clear();
  }

  #clientsOf(userId: string): number {
    return this.#clients.get(userId) ?? 0;
  }

  /** Others mustn't even learn that there is such a request. */
  #find(id: string, { userId, chatId }: Claimant): DesktopRequest | undefined {
    const request = this.#requests.get(id);
    return request?.run.userId === userId && request.run.chatId === chatId ? request : undefined;
  }

  #giveUp(request: DesktopRequest, reason: Ungiven): void {
    this.#end(request, "cancelled");
    request.settle({ result: null, reason });
  }

  #end(request: DesktopRequest, status: "completed" | "cancelled"): void {
    this.#limit(request, REMEMBERED_MS, () => this.#requests.delete(request.id));
    this.#changeStatus(request, status);
  }

  #limit(request: DesktopRequest, ms: number, onEnd: () => void): void {
    clearTimeout(request.timer);
    request.timer = setTimeout(onEnd, ms);
    request.timer.unref();
  }

  #changeStatus(request: DesktopRequest, status: Status): void {
    request.status = status;
    for (const tell of [...request.waiting]) tell();
  }
}

/** Who asks for a request, and in which chat they think it is. */
interface Claimant {
  readonly userId: string;
  readonly chatId: string;
}

function notToBeHad(): ServiceError {
  return new ServiceError(409, "This request is no longer available");
}
