import type { Clock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { ServiceError } from "../contract/service-error";

const MOST_RUNS = 60;
const PERIOD_MS = MINUTE_MS;

/**
 * Counts the runs that programs start, and refuses those that are too many: one that never stops calling, or that is
 * called by the runs it starts, must not bury everybody else's work.
 */
export function createRunRate(clock: Clock): (automationId: string) => void {
  const starts = new Map<string, readonly number[]>();
  return (automationId) => {
    const now = clock.now();
    const recent = (starts.get(automationId) ?? []).filter((time) => now - time < PERIOD_MS);
    const [first = now] = recent;
    if (recent.length >= MOST_RUNS) {
      const retryAfter = String(Math.ceil((first + PERIOD_MS - now) / 1000));
      throw new ServiceError(429, `At most ${MOST_RUNS} runs a minute can be started here`, { retryAfter });
    }
    starts.set(automationId, [...recent, now]);
  };
}
