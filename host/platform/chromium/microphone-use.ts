import type { MicrophoneHolder } from "@/shared/local-service/desktop-control";
import { Emitter } from "../events";
import type { MicrophoneActivity, ProgramEvents, RunningProgram } from "../platform";

/** How macOS begins the line that names who uses microphone and location. */
const ATTRIBUTIONS = "Active activity attributions changed to ";

/** Which programs use the microphone. The trial desk says it; the client hears of it as its system tells it. */
export class MicrophoneUse implements MicrophoneActivity {
  #holders: readonly MicrophoneHolder[] = [];
  readonly #logs = new Set<MicrophoneLog>();
  #callback: ((processIds: readonly string[]) => void) | undefined;

  get holders(): readonly MicrophoneHolder[] {
    return this.#holders;
  }

  holdBy(holders: readonly MicrophoneHolder[]): void {
    this.#holders = holders;
    this.#callback?.(holders.map(({ program }) => program));
    for (const log of this.#logs) log.tell(holders);
  }

  startMonitoring(callback: (processIds: readonly string[]) => void): void {
    this.#callback = callback;
    callback(this.#holders.map(({ program }) => program));
  }

  stopMonitoring(): void {
    this.#callback = undefined;
  }

  /** Whether a program that is to be started is the log tool of macOS, asked about the microphone. */
  isToldBy(program: string, args: readonly string[]): boolean {
    return program.endsWith("/log") && args.some((argument) => argument.includes(ATTRIBUTIONS));
  }

  followLog(): RunningProgram {
    const log = new MicrophoneLog(() => this.#logs.delete(log));
    this.#logs.add(log);
    return log;
  }
}

class MicrophoneLog extends Emitter<ProgramEvents> implements RunningProgram {
  readonly #end: () => void;

  constructor(end: () => void) {
    super();
    this.#end = end;
  }

  write(): void {}

  tell(holders: readonly MicrophoneHolder[]): void {
    const attributions = holders.map(({ bundle }) => `mic:${bundle}`);
    const eventMessage = ATTRIBUTIONS + JSON.stringify(attributions);
    this.emit("output", `${JSON.stringify({ eventMessage, subsystem: "com.apple.controlcenter" })}\n`);
  }

  stop(): void {
    this.#end();
    this.emit("exit", { code: null, signal: "SIGTERM" });
  }
}
