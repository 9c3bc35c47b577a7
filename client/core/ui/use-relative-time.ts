import { DateTime } from "luxon";
import { useEffect, useState } from "react";
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from "@/shared/durations";

/** How long ago a time is, in words that stay true while they are shown; null without a time that can be read. */
export function useRelativeTime(isoTime: string | null | undefined): string | null {
  const [nowMs, setNowMs] = useState(() => Date.now());
  const timeMs = isoTime ? DateTime.fromISO(isoTime).toMillis() : Number.NaN;
  useEffect(() => {
    if (Number.isNaN(timeMs)) return undefined;
    const timer = setTimeout(() => setNowMs(Date.now()), nextRelativeTimeTick(timeMs, nowMs));
    return () => clearTimeout(timer);
  }, [timeMs, nowMs]);
  if (Number.isNaN(timeMs)) return null;
  // What has just come from the service is younger than the last look at the clock, and lies in the past all the same.
  const base = DateTime.fromMillis(Math.max(nowMs, timeMs + SECOND_MS));
  return DateTime.fromMillis(timeMs).toRelative({ base });
}

/** In how many milliseconds the words for a time change. */
export function nextRelativeTimeTick(timeMs: number, nowMs: number): number {
  const elapsed = Math.max(0, nowMs - timeMs);
  const unit = relativeUnit(elapsed);
  return Math.max(SECOND_MS, unit - (elapsed % unit));
}

function relativeUnit(elapsedMs: number): number {
  if (elapsedMs < MINUTE_MS) return SECOND_MS;
  if (elapsedMs < HOUR_MS) return MINUTE_MS;
  return elapsedMs < DAY_MS ? HOUR_MS : DAY_MS;
}
