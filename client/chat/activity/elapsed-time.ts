import type { ChatTranscriptItem } from "@/client/chat/transcript/transcript-item";
import { SECOND_MS } from "@/shared/durations";

/** A duration as short as it can be told, such as "14s" or "2m 5s"; nothing below a second. */
export function formatElapsedDuration(durationMs: number): string | undefined {
  const seconds = Math.floor(durationMs / SECOND_MS);
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  if (!(seconds >= 1)) return undefined;
  if (minutes === 0) return `${seconds}s`;
  return hours === 0 ? inUnits(minutes, "m", seconds % 60, "s") : inUnits(hours, "h", minutes % 60, "m");
}

function inUnits(large: number, largeUnit: string, small: number, smallUnit: string): string {
  return small === 0 ? `${large}${largeUnit}` : `${large}${largeUnit} ${small}${smallUnit}`;
}

/** From the first step to the end of the last one; 0 when no end is known. */
export function workedMs(steps: readonly ChatTranscriptItem[]): number {
  const starts = steps.map(({ createdAt }) => Date.parse(createdAt)).filter(Number.isFinite);
  const end = Math.max(0, ...starts, ...steps.map(endOf));
  return starts.length > 0 ? end - Math.min(...starts) : 0;
}

/** The time at which the newest step began: steps of one message follow each other. */
export function newestStepStartMs(steps: readonly ChatTranscriptItem[]): number | undefined {
  const newest = steps.at(-1);
  const start = Math.max(Date.parse(newest?.createdAt ?? ""), ...steps.slice(0, -1).map(endOf));
  return Number.isFinite(start) ? start : undefined;
}

function endOf({ block }: ChatTranscriptItem): number {
  return block.type === "tool_use" ? (block.stop_ms ?? 0) : 0;
}
