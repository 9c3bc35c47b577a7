/*
 * Runs one system log stream filtered for Mission Control and turns its text into events for a
 * single listener. The text passes through WholeLines, parseJson and readMissionControlLine, and
 * only lines with a known meaning reach the listener. When the stream fails or exits, the monitor
 * stops itself and then reports the failure.
 */
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import { type SystemLogStream, spawnSystemLogStream } from "@/host/system-log/system-log-stream";
import { WholeLines } from "@/host/system-log/whole-lines";
import { parseJson } from "@/shared/plain-values";
import {
  MISSION_CONTROL_PREDICATE,
  type MissionControlEvent,
  readMissionControlLine,
} from "./mission-control-events";

type Listener = (event: MissionControlEvent) => void;

/** Tells when Mission Control opens and closes, as the log of macOS has it. */
export class MissionControlMonitor {
  readonly #platform: Pick<Platform, "system" | "programs">;
  readonly #log: Log;
  #listener: Listener | undefined;
  #stream: SystemLogStream | undefined;
  /** Raised at every start: what an older stream still says is not heard. */
  #generation = 0;
  #lines = new WholeLines();

  constructor(platform: Pick<Platform, "system" | "programs">, log: Log) {
    this.#platform = platform;
    this.#log = log;
  }

  /** True when the monitor runs. */
  start(listener: Listener): boolean {
    if (this.#platform.system.name !== "macos") return false;
    // Set before the check for a running stream: a second start replaces the listener and opens no
    // second stream.
    this.#listener = listener;
    if (this.#stream) return true;
    this.#generation += 1;
    const generation = this.#generation;
    // Each callback keeps the number of its own start. After a first start (1) and a stop (2), a
    // late exit of that stream finds 1 unequal to 2 and reports nothing.
    const whileCurrent = (run: () => void) => {
      if (generation === this.#generation) run();
    };
    this.#lines = new WholeLines();
    try {
      this.#stream = spawnSystemLogStream(this.#platform, this.#log, {
        predicate: MISSION_CONTROL_PREDICATE,
        callback: (text) => whileCurrent(() => this.#read(text)),
        onError: () => whileCurrent(() => this.#fail()),
        onExit: () => whileCurrent(() => this.#fail()),
      });
      this.#log.info("Mission Control log stream monitor started");
      return true;
    } catch (error) {
      this.#listener = undefined;
      this.#log.error("Failed to start Mission Control log stream monitor", { error });
      return false;
    }
  }

  stop(): void {
    // Raised before the stream is stopped, so that the exit this causes isn't taken for a failure.
    this.#generation += 1;
    this.#listener = undefined;
    this.#stream?.stop();
    this.#stream = undefined;
  }

  #read(text: string): void {
    for (const line of this.#lines.read(text)) {
      // The tool also writes lines that are no records.
      const parsed = parseJson(line);
      const meaning = readMissionControlLine(parsed);
      if (meaning === "unrecognized") {
        const { eventMessage } = parsed as { eventMessage: string };
        this.#log.debug("Ignoring unrecognized Mission Control log message", { eventMessage });
      } else if (meaning) {
        // A listener that stops the monitor from here hears none of the remaining lines.
        this.#listener?.(meaning);
      }
    }
  }

  #fail(): void {
    // Kept aside because stop clears it. Stopping first lets the listener start the monitor again
    // from within the event.
    const listener = this.#listener;
    this.stop();
    listener?.("mission-control-monitor-failed");
  }
}
