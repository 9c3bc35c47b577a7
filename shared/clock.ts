/** The time, asked for in one place so that a test can fix it. */
export interface Clock {
  /** Milliseconds since 1970. */
  now(): number;
  /** The same moment as records and requests write it. */
  iso(): string;
}

export function createClock(now: () => number): Clock {
  return { now, iso: () => new Date(now()).toISOString() };
}

export const systemClock = createClock(() => Date.now());
