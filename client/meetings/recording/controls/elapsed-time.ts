import { SECOND_MS } from "@/shared/durations";

const MINUTE_SECONDS = 60;
const HOUR_SECONDS = 60 * MINUTE_SECONDS;

/** "12:48", and "01:12:48" once it is more than an hour. */
export function formatElapsedTime(elapsedMs: number): string {
  // The other machine's clock may be ahead.
  const seconds = Math.max(0, Math.floor(elapsedMs / SECOND_MS));
  const isLong = seconds > HOUR_SECONDS;
  const minutes = Math.floor(seconds / MINUTE_SECONDS);
  const fields = isLong ? [Math.floor(minutes / 60), minutes % 60] : [minutes];
  return [...fields, seconds % MINUTE_SECONDS].map((field) => String(field).padStart(2, "0")).join(":");
}
