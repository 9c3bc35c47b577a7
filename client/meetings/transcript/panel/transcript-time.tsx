/*
 * Shows an ISO time in the viewer's zone, with seconds, on a 12 or 24 hour clock as the session
 * has it. A time that can't be parsed draws nothing.
 */
import { DateTime } from "luxon";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

const TIME = { hour: "2-digit", minute: "2-digit", second: "2-digit" } as const;

/** When something was said, by the viewer's clock. */
export function TranscriptTime({ at, className }: { readonly at: string; readonly className?: string }) {
  const hourCycle = useUses24HourClock() ? "h23" : "h12";
  const time = DateTime.fromISO(at);
  if (!time.isValid) return null;
  return (
    <time dateTime={at} className={className}>
      {time.toLocaleString({ ...TIME, hourCycle })}
    </time>
  );
}
