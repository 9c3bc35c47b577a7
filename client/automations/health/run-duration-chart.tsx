import { formatDateParts } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { RunDurationEvent } from "./run-health";

const drawing = lateModule(() => import("./run-duration-drawing"));

export interface RunDurationPoint {
  readonly label: string;
  readonly duration: number;
  readonly startedText: string;
}

/** The durations of runs as a line, in the given order. One alone makes none. */
export function RunDurationChart({ events }: { readonly events: readonly RunDurationEvent[] }) {
  const uses24HourClock = useUses24HourClock();
  const Drawing = useLateModule(drawing)?.RunDurationDrawing;
  if (events.length < 2) return null;
  const points = events.map(({ durationMs, startedAt }, index): RunDurationPoint => {
    const { timeText, relativeText } = formatDateParts(startedAt, uses24HourClock);
    return { label: `Event ${index + 1}`, duration: durationMs, startedText: timeText || relativeText };
  });
  // The place is kept while the chart library loads.
  return <div className="h-16">{Drawing && <Drawing points={points} />}</div>;
}
