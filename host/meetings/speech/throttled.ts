import type { Clock } from "@/shared/clock";

/** Runs at the first call, and then at most once in each period. */
export function throttled(clock: Clock, periodMs: number, run: () => void): () => void {
  let lastRunAt = Number.NEGATIVE_INFINITY;
  return () => {
    if (clock.now() - lastRunAt < periodMs) return;
    lastRunAt = clock.now();
    run();
  };
}
