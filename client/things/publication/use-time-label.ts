import { DateTime } from "luxon";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

/** Says a moment of the service as the person reads the clock. */
export function useTimeLabel(): (time: string) => string {
  const uses24HourClock = useUses24HourClock();
  return (time) => formatDateTimeLabel(DateTime.fromISO(time), uses24HourClock);
}
