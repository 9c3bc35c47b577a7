/** Sends what was asked for within one quiet period in one request. */
export type SendChanges<Changes, Outcome> = (changes: readonly Changes[]) => Promise<Outcome>;

interface Period<Changes, Outcome> {
  readonly changes: Changes[];
  readonly outcome: Promise<Outcome>;
  readonly end: () => void;
}

/**
 * Gives a function that waits until nothing more has been asked for during the delay. Each of its callers hears the
 * outcome of the request that carried the change. A new period doesn't wait for the request of the one before.
 */
export function createDebouncedSaver<Changes, Outcome>(
  send: SendChanges<Changes, Outcome>,
  delayMs: number,
): (change: Changes) => Promise<Outcome> {
  let current: Period<Changes, Outcome> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function startPeriod(): Period<Changes, Outcome> {
    const changes: Changes[] = [];
    let end = () => {};
    const quiet = new Promise<void>((resolve) => {
      end = resolve;
    });
    return { changes, outcome: quiet.then(() => send(changes)), end };
  }

  function endPeriod(): void {
    clearTimeout(timer);
    window.removeEventListener("pagehide", endPeriod);
    const period = current;
    current = undefined;
    period?.end();
  }

  return (change) => {
    current ??= startPeriod();
    const { changes, outcome } = current;
    changes.push(change);
    clearTimeout(timer);
    timer = setTimeout(endPeriod, delayMs);
    // Who closes the page right after a change has made it all the same.
    window.addEventListener("pagehide", endPeriod);
    return outcome;
  };
}
