/*
 * Shows a run's time as a clock that follows the current time while the run is in progress and
 * stops at its last status change afterwards; a dash stands where either end is unknown.
 */
import { useNowMs } from "@/client/chat/activity/use-now-ms";
import { formatElapsedTime, runSpan } from "./run-duration";
import { type BlueprintRun, isRunInProgress } from "./run-status";

/** How long a run took, or has taken so far. */
export function RunElapsedTime({ run }: { readonly run: BlueprintRun }) {
  const isInProgress = isRunInProgress(run);
  const nowMs = useNowMs(isInProgress);
  const { startMs, endMs } = runSpan(run);
  const untilMs = isInProgress ? nowMs : endMs;
  return (
    <span className="text-secondary-foreground tabular-nums">
      {startMs === undefined || untilMs === undefined ? "–" : formatElapsedTime(startMs, untilMs)}
    </span>
  );
}
