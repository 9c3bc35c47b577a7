import { DateTime } from "luxon";
import { useSyncExternalStore } from "react";
import { MINUTE_MS } from "@/shared/durations";

/** Timers stand still while the computer sleeps. A night later the new day mustn't be hours late. */
const LONGEST_WAIT_MS = MINUTE_MS;

let today = startOfToday();

/** The start of the current day. Views that show it render again at midnight. */
export function useToday(): Date {
  return useSyncExternalStore(watchMidnight, currentDay);
}

/** The same object all day long. */
function currentDay(): Date {
  const start = startOfToday();
  if (start.getTime() !== today.getTime()) today = start;
  return today;
}

function watchMidnight(onMaybeNewDay: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const waitForMidnight = () => {
    const midnight = DateTime.now().startOf("day").plus({ days: 1 });
    timer = setTimeout(
      () => {
        onMaybeNewDay();
        waitForMidnight();
      },
      Math.min(midnight.diffNow().toMillis(), LONGEST_WAIT_MS),
    );
  };
  waitForMidnight();
  return () => clearTimeout(timer);
}

function startOfToday(): Date {
  return DateTime.now().startOf("day").toJSDate();
}
