/*
 * Turns a start time into a text that is renewed each second while the component is mounted.
 */
import { useEffect, useState } from "react";
import { formatElapsedTime } from "./elapsed-time";

const REFRESH_MS = 1000;

/** How long it is since an ISO time; null without one. */
export function useRecordingElapsedTime(startTime: string | null | undefined): string | null {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!startTime) return undefined;
    const refresh = () => setNow(Date.now());
    // The stored time may be old when a start time arrives or changes, so it is renewed at once
    // instead of a second later.
    refresh();
    const timer = setInterval(refresh, REFRESH_MS);
    return () => clearInterval(timer);
  }, [startTime]);
  return startTime ? formatElapsedTime(now - Date.parse(startTime)) : null;
}
