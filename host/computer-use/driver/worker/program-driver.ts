/*
 * Runs the driver as a child program and talks to it in lines of JSON, one request or reply to a
 * line. A request carries a number, and its promise waits in a map under that number until a reply
 * with the same one arrives, the program ends, or a cancelled call runs out of time. Replies may
 * therefore come in any order. A worker is handed out only after its start request was answered,
 * and once the program has ended, requests are answered here without being written.
 */
import type { z } from "zod";
import type { HostClock, Programs, RunningProgram } from "@/host/platform/platform";
import { withinLimit } from "@/host/platform/time-limit";
import { WholeLines } from "@/host/system-log/whole-lines";
import {
  type ActionCompletion,
  ComputerUseActionInterruptedError,
  type DriverAnswer,
} from "../driver-connection";
import {
  type DriverReply,
  type DriverRequest,
  driverAnswer,
  driverReply,
  startResult,
  workerMetadata,
} from "./driver-protocol";
import type { DriverModule, DriverWorker, WorkerMetadata, WorkerOptions } from "./driver-worker";

/** The name under which the client ships the driver. */
const PROGRAM = "cua-driver";
const ENVIRONMENT = { CUA_DRIVER_RS_TELEMETRY_ENABLED: "false" };

/** An interrupted action tells how far it came, if the driver still answers at all. */
const INTERRUPTED_ANSWER_MS = 200;

interface Surroundings {
  readonly programs: Programs;
  readonly clock: HostClock;
}

/** The driver as a program of its own, which ends with the client at the latest. */
export function programDriver({ programs, clock }: Surroundings): DriverModule {
  return {
    async createPrivateWorker(options, signal) {
      const program = programs.resolveBundledExecutable(PROGRAM);
      if (!program) throw new Error("This client came without the Cua Driver.");
      const running = programs.start(program, [], { input: true, environment: ENVIRONMENT });
      const worker = new ProgramWorker(running, clock);
      try {
        // The limit covers the answer to the start request too, so a program that runs but stays
        // silent also fails here.
        await withinLimit({ clock, ms: options.startLimitMs, signal }, () => worker.start(options));
        return worker;
      } catch (error) {
        // Nobody else holds the worker yet, so it has to be stopped here. The caller gets the
        // error only once the program is gone.
        worker.release();
        await worker.ended;
        throw error;
      }
    },
  };
}

type Settle = (reply: Pick<DriverReply, "result" | "failure">) => void;

class ProgramWorker implements DriverWorker {
  /**
   * Empty until start has its answer.
   */
  executionMode = "";
  readonly ended: Promise<void>;
  readonly #running: RunningProgram;
  readonly #clock: HostClock;
  /**
   * Requests that still lack an answer, by id. An entry leaves with its first answer, so a second
   * one for the same id finds nothing and is dropped.
   */
  readonly #waiting = new Map<number, Settle>();
  #lastId = 0;
  #hasEnded = false;

  constructor(running: RunningProgram, clock: HostClock) {
    this.#running = running;
    this.#clock = clock;
    const lines = new WholeLines();
    running.on("output", (text) => {
      for (const line of lines.read(text)) this.#receive(line);
    });
    this.ended = new Promise((resolve) => {
      const end = () => {
        this.#hasEnded = true;
        // Whatever still waits would otherwise hang for good. An action among them counts as
        // unknown, since it was already written.
        for (const settle of this.#waiting.values()) settle(ENDED);
        this.#waiting.clear();
        resolve();
      };
      running.on("exit", end);
      // One that couldn't start has no exit.
      running.on("error", ({ source }) => source === "start" && end());
    });
  }

  async start({ hostApplication, session }: WorkerOptions): Promise<void> {
    const { permissionMode, limitMs, idleLimitMs } = session;
    const options = { hostApplication, permissionMode, sessionLimitMs: limitMs, idleLimitMs };
    const result = await this.#ask(startResult, { method: "start", id: this.#nextId(), ...options });
    this.executionMode = result.executionMode;
  }

  metadata(): Promise<WorkerMetadata> {
    return this.#ask(workerMetadata, { method: "metadata", id: this.#nextId() });
  }

  async catalogueJson(): Promise<string> {
    const { result } = await this.#send({ method: "catalogue", id: this.#nextId() });
    // For a missing result JSON.stringify alone would give undefined, which is no string.
    return JSON.stringify(result ?? null);
  }

  /**
   * An abort doesn't reject at once. It asks the driver to cancel and leaves the call open for
   * INTERRUPTED_ANSWER_MS more. A reply after 150 ms still decides the outcome; after 200 ms
   * without one the call fails as unknown, and a later reply is ignored.
   */
  async callTool(name: string, argumentsJson: string, signal: AbortSignal): Promise<DriverAnswer> {
    const id = this.#nextId();
    let giveUp: (() => void) | undefined;
    const cancel = () => {
      this.#write({ method: "cancel", id });
      giveUp = this.#clock.after(INTERRUPTED_ANSWER_MS, () => this.#settle(id, UNANSWERED));
    };
    signal.addEventListener("abort", cancel, { once: true });
    try {
      return await this.#ask(driverAnswer, { method: "call", id, name, argumentsJson });
    } finally {
      signal.removeEventListener("abort", cancel);
      giveUp?.();
    }
  }

  async shutdown(): Promise<void> {
    this.#write({ method: "shutdown", id: this.#nextId() });
    // Its answer could be a promise that it doesn't keep.
    await this.ended;
  }

  /**
   * Doesn't wait for the end; ended tells when it has come.
   */
  release(): void {
    if (!this.#hasEnded) this.#running.stop();
  }

  /**
   * A failure goes before the result. For a call it is turned into an error that can tell how far
   * the action came, for other methods only its message is kept.
   */
  async #ask<Result>(schema: z.ZodType<Result>, request: DriverRequest): Promise<Result> {
    const { result, failure } = await this.#send(request);
    if (failure) throw request.method === "call" ? readInterruption(failure) : new Error(failure.message);
    const checked = schema.safeParse(result);
    if (!checked.success) {
      throw new Error("Cua Driver gave an answer of an unknown form", { cause: checked.error });
    }
    return checked.data;
  }

  #send(request: DriverRequest): Promise<Pick<DriverReply, "result" | "failure">> {
    return new Promise((resolve) => {
      // This request was never written, so its action can't have begun. ENDED alone would call it
      // unknown.
      if (this.#hasEnded)
        return resolve({ result: null, failure: { ...ENDED.failure, completion: "not_started" } });
      this.#waiting.set(request.id, resolve);
      this.#write(request);
    });
  }

  #write(request: DriverRequest): void {
    // JSON.stringify escapes line breaks inside strings, so the one added here is the only one and
    // marks the end of the request.
    if (!this.#hasEnded) this.#running.write(`${JSON.stringify(request)}\n`);
  }

  #receive(line: string): void {
    const reply = readReply(line);
    if (reply) this.#settle(reply.id, reply);
  }

  #settle(id: number, reply: Pick<DriverReply, "result" | "failure">): void {
    this.#waiting.get(id)?.(reply);
    this.#waiting.delete(id);
  }

  #nextId(): number {
    this.#lastId += 1;
    return this.#lastId;
  }
}

const ENDED = { result: null, failure: { message: "The Cua Driver has ended", completion: "unknown" } };
const UNANSWERED = {
  result: null,
  failure: { message: "The Cua Driver didn't say how far the action came", completion: "unknown" },
};

/** Undefined for whatever else a program may print. */
function readReply(line: string): DriverReply | undefined {
  try {
    // JSON that is no reply gives undefined data as well; only text that isn't JSON gets to the
    // catch.
    return driverReply.safeParse(JSON.parse(line)).data;
  } catch {
    return undefined;
  }
}

/** A failure without a word on how far the action came is an ordinary one. */
function readInterruption(failure: NonNullable<DriverReply["failure"]>): Error {
  const { message, completion } = failure;
  if (completion === undefined) return new Error(message);
  // Any other word of the driver, such as "partly", becomes unknown.
  const known: readonly ActionCompletion[] = ["not_started", "completed"];
  const reported = known.find((value) => value === completion) ?? "unknown";
  return new ComputerUseActionInterruptedError(reported, message, failure);
}
