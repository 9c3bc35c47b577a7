import { DateTime } from "luxon";
import { useSyncExternalStore } from "react";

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

function watchMidnight(onNewDay: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const waitForMidnight = () => {
    const midnight = DateTime.now().startOf("day").plus({ days: 1 });
    timer = setTimeout(() => {
      onNewDay();
      waitForMidnight();
    }, midnight.diffNow().toMillis());
  };
  waitForMidnight();
  return () => clearTimeout(timer);
}

function startOfToday(): Date {
  return DateTime.now().startOf("day").toJSDate();
}
