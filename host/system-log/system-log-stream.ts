import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";

export interface SystemLogStreamOptions {
  /** Which lines of the system's log are wanted, in the log tool's own language. */
  readonly predicate: string;
  /** Gets the output as it comes: lines may arrive in pieces. */
  readonly callback: (text: string) => void;
  readonly onError?: (error: Error) => void;
  readonly onExit?: (code: number | null, signal: string | null) => void;
}

export interface SystemLogStream {
  stop(): void;
}

const LOG_TOOL = "/usr/bin/log";
/** The tool names the predicate that it filters by, and says so when it falls behind. */
const HARMLESS_MESSAGES = [/^Filtering the log data using /, /dropped.*messages/i];

/** Follows the log of macOS. On other systems nothing comes. */
export function spawnSystemLogStream(
  { system, programs }: Pick<Platform, "system" | "programs">,
  log: Log,
  { predicate, callback, onError, onExit }: SystemLogStreamOptions,
): SystemLogStream {
  if (system.name !== "macos") {
    log.info("Skipping system logs stream on non-mac platform", { platform: system.name });
    return { stop: () => {} };
  }
  const program = programs.start(LOG_TOOL, ["stream", "--style", "ndjson", "--predicate", predicate]);
  program.on("output", (text) => {
    try {
      callback(text);
    } catch (error) {
      log.error("Error in log stream callback:", error);
    }
  });
  program.on("error-output", (output) => {
    const text = output.trim();
    const isHarmless = HARMLESS_MESSAGES.some((message) => message.test(text));
    if (isHarmless) log.warn(`Log stream stderr is expected and ignored: ${text}`);
    else log.error("Log stream stderr:", { text });
  });
  program.on("error", ({ error, source }) => {
    log.error(FAILURES[source], error);
    onError?.(error);
  });
  program.on("exit", ({ code, signal }) => onExit?.(code, signal));
  return { stop: () => program.stop() };
}

const FAILURES = {
  start: "Error starting log stream process:",
  output: "Error in log stream stdout:",
  "error-output": "Error in log stream stderr:",
} as const;
