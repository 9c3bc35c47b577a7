import { DateTime } from "luxon";
import { formatFullDateTime } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

/** The day and the hour at which something was connected. */
export function ConnectionTime({ time }: { readonly time: string }) {
  const uses24HourClock = useUses24HourClock();
  return <time dateTime={time}>{formatFullDateTime(DateTime.fromISO(time), uses24HourClock)}</time>;
}
