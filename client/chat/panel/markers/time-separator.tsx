import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { MarkerLine } from "./marker-line";
import { formatRelativeTime } from "./relative-time";

interface TimeSeparatorProps {
  readonly createdAt: string;
  readonly nowMs: number;
}

/** When the conversation went on after a while. */
export function TimeSeparator({ createdAt, nowMs }: TimeSeparatorProps) {
  const text = formatRelativeTime(createdAt, nowMs, useUses24HourClock());
  if (text === "") return null;
  return (
    <MarkerLine className="my-3">
      <span className="truncate tabular-nums">{text}</span>
    </MarkerLine>
  );
}
