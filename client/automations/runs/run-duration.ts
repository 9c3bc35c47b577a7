/*
 * Turns the times of a run into text, as a clock or in units, and reads those times from the run.
 * Times that are missing or can't be parsed come out as undefined, which callers must handle
 * before they format.
 */
import { SECOND_MS } from "@/shared/durations";
import type { BlueprintRun } from "./run-status";

/** "0:21", "12:05" or "1:02:05". */
export function formatElapsedTime(startMs: number, endMs: number): string {
  // An end before the start counts as zero.
  const seconds = Math.max(0, Math.floor((endMs - startMs) / SECOND_MS));
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
  // Drops the hours when they are zero: 21 seconds give 0, 0, 21 and then "0:21".
  const [first, ...rest] = parts[0] === 0 ? parts.slice(1) : parts;
  return [first, ...rest.map((part) => String(part).padStart(2, "0"))].join(":");
}

/** "12s", "3m 20s" or "1h 5m": begins with the number of the largest unit. */
export function formatCompactDuration(durationMs: number): string {
  // Rounds before splitting, so 59.6 seconds become "1m" and not "60s". The least is "1s".
  const seconds = Math.max(1, Math.round(durationMs / SECOND_MS));
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  if (hours > 0) return joinUnits(`${hours}h`, minutes % 60, "m");
  return minutes > 0 ? joinUnits(`${minutes}m`, seconds % 60, "s") : `${seconds}s`;
}

function joinUnits(large: string, small: number, unit: string): string {
  return small === 0 ? large : `${large} ${small}${unit}`;
}

/** When a run began and, once it is over, when it ended. */
export function runSpan({ blueprint_workflow_run: started, agent_execution }: BlueprintRun) {
  return { startMs: readTime(started?.created_at), endMs: readTime(agent_execution?.status_changed_at) };
}

export function readTime(text: string | null | undefined): number | undefined {
  const time = Date.parse(text ?? "");
  return Number.isNaN(time) ? undefined : time;
}
