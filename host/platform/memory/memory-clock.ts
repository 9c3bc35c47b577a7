import type { Unsubscribe } from "../events";
import type { HostClock } from "../platform";

interface Timer {
  readonly run: () => void;
  readonly period: number | undefined;
  due: number;
}

/** A clock that stands still until a test moves it on. */
export class MemoryClock implements HostClock {
  #now = Date.UTC(2026, 0, 5, 9);
  readonly #timers = new Set<Timer>();

  now = () => this.#now;
  iso = () => new Date(this.#now).toISOString();

  set(now: number): void {
    this.#now = now;
  }

  after(ms: number, run: () => void): Unsubscribe {
    return this.#add({ run, period: undefined, due: this.#now + ms });
  }

  every(ms: number, run: () => void): Unsubscribe {
    return this.#add({ run, period: ms, due: this.#now + ms });
  }

  /** Moves the time on, runs what falls due in its order and lets the promises of each step settle. */
  async advance(ms: number): Promise<void> {
    const end = this.#now + ms;
    await settled();
    for (let timer = this.#next(end); timer; timer = this.#next(end)) {
      this.#now = Math.max(this.#now, timer.due);
      if (timer.period === undefined) this.#timers.delete(timer);
      else timer.due += timer.period;
      timer.run();
      await settled();
    }
    this.#now = end;
  }

  #add(timer: Timer): Unsubscribe {
    this.#timers.add(timer);
    return () => void this.#timers.delete(timer);
  }

  #next(end: number): Timer | undefined {
    return [...this.#timers].filter((timer) => timer.due <= end).sort((a, b) => a.due - b.due)[0];
  }
}

/** Resolves once every promise that can settle without time passing has done so. */
export function settled(): Promise<void> {
  return new Promise((resolve) => setImmediate(resolve));
}
