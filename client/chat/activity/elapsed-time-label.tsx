import { formatElapsedDuration } from "./elapsed-time";
import { useNowMs } from "./use-now-ms";

interface ElapsedTimeLabelProps {
  readonly startMs: number | null | undefined;
}

/** How long a step of the assistant has been going on, and a dot before the words on what it does. */
export function ElapsedTimeLabel({ startMs }: ElapsedTimeLabelProps) {
  const hasStart = typeof startMs === "number";
  const nowMs = useNowMs(hasStart);
  if (!hasStart) return null;
  return (
    <span className="shrink-0 text-xs tabular-nums">
      {formatElapsedDuration(nowMs - startMs) ?? "0s"}
      <span aria-hidden className="mx-1">
        ·
      </span>
    </span>
  );
}
