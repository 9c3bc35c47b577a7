import { DateTime } from "luxon";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

/** The day and the hour at which something was connected. */
export function ConnectionTime({ time }: { readonly time: string }) {
  const hourCycle = useUses24HourClock() ? "h23" : "h12";
  return (
    <time dateTime={time}>
      {DateTime.fromISO(time).toLocaleString({ ...DateTime.DATETIME_MED, hourCycle })}
    </time>
  );
}
