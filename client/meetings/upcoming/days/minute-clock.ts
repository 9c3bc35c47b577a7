import { DateTime } from "luxon";
import { useSyncExternalStore } from "react";
import { MINUTE_MS } from "@/shared/durations";

let lastRead = DateTime.now();

/** The current time. Views that show it render again with every full minute. */
export function useMinuteClock(watchMinutes: (onMinute: () => void) => () => void = everyMinute): DateTime {
  return useSyncExternalStore(watchMinutes, currentMinute);
}

/** Calls back at every full minute, as long as it's wanted. Gives what ends it. */
export function everyMinute(onMinute: () => void, isWanted: () => boolean = () => true): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    if (isWanted()) timer = setTimeout(tell, MINUTE_MS - (Date.now() % MINUTE_MS));
  };
  const tell = () => {
    onMinute();
    wait();
  };
  wait();
  return () => clearTimeout(timer);
}

/** The same object for a whole minute, since a changed one draws its views again. */
function currentMinute(): DateTime {
  const minute = Math.floor(Date.now() / MINUTE_MS);
  if (minute !== Math.floor(lastRead.toMillis() / MINUTE_MS)) lastRead = DateTime.now();
  return lastRead;
}
