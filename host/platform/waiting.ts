import type { HostClock } from "./platform";

/** Resolves after the time, or as soon as the signal ends the wait. */
export function pause(clock: HostClock, ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    if (signal?.aborted) return resolve();
    const end = () => {
      cancel();
      signal?.removeEventListener("abort", end);
      resolve();
    };
    const cancel = clock.after(ms, end);
    signal?.addEventListener("abort", end);
  });
}

/** Resolves once the work has ended, well or not, but doesn't wait longer than that. */
export async function settledWithin(clock: HostClock, ms: number, work: Promise<unknown>): Promise<void> {
  const hasSettled = new AbortController();
  const end = () => hasSettled.abort();
  work.then(end, end);
  await pause(clock, ms, hasSettled.signal);
}
