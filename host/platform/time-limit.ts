import type { HostClock } from "./platform";

/**
 * Does something for as long as the signal allows and the limit lasts. What ends first ends the wait too, whether or
 * not the work heeds the signal that it is given.
 */
export async function withinLimit<Result>(
  { clock, ms, signal }: { readonly clock: HostClock; readonly ms: number; readonly signal?: AbortSignal },
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const limit = new AbortController();
  const cancelLimit = clock.after(ms, () => {
    limit.abort(new DOMException(`It took longer than ${ms / 1000} seconds.`, "TimeoutError"));
  });
  const either = signal ? AbortSignal.any([signal, limit.signal]) : limit.signal;
  try {
    either.throwIfAborted();
    return await untilAborted(work(either), either);
  } finally {
    cancelLimit();
  }
}

/** Waits for a promise until the signal ends the wait. What is waited for goes on. */
export function untilAborted<Result>(promise: Promise<Result>, signal: AbortSignal): Promise<Result> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(signal.reason);
    if (signal.aborted) abort();
    signal.addEventListener("abort", abort, { once: true });
    promise.then(resolve, reject).finally(() => signal.removeEventListener("abort", abort));
  });
}
