import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { MarkerLine } from "./marker-line";
import { formatRelativeTime } from "./relative-time";

interface TimeSeparatorProps {
  readonly createdAt: string;
  readonly nowMs: number;
}

/** Stands between messages with some time between them and tells when the conversation went on. */
export function TimeSeparator({ createdAt, nowMs }: TimeSeparatorProps) {
  const text = formatRelativeTime(createdAt, nowMs, useUses24HourClock());
  if (text === "") return null;
  return (
    <MarkerLine className="my-3">
      <span className="truncate tabular-nums">{text}</span>
    </MarkerLine>
  );
}
