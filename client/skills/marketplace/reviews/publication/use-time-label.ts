import { DateTime } from "luxon";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useSession } from "@/client/core/session/session";

/** Says a moment of the service as the person reads the clock. */
export function useTimeLabel(): (time: string) => string {
  const uses24HourClock = useSession().user?.use_24h_clock ?? true;
  return (time) => formatDateTimeLabel(DateTime.fromISO(time), uses24HourClock);
}
