/*
 * Gathers log calls in one array instead of writing them anywhere. Each level's method pushes onto
 * the same list, so the lines keep their call order across levels.
 */
import type { Log } from "./log";

export interface RecordedLine {
  readonly level: keyof Log;
  readonly message: unknown;
  readonly fields: unknown;
}

/** A log for tests that keeps its lines. */
export function recordingLog(): Log & { readonly lines: RecordedLine[] } {
  const lines: RecordedLine[] = [];
  const record = (level: keyof Log) => (message: unknown, fields?: unknown) =>
    void lines.push({ level, message, fields });
  return {
    lines,
    error: record("error"),
    warn: record("warn"),
    info: record("info"),
    debug: record("debug"),
  };
}
