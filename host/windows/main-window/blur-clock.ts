import type { Log } from "@/host/logging/log";
import type { Clock } from "@/shared/clock";

/** For how long nobody has looked at the main window. Updates install themselves only when that is long enough. */
export class BlurClock {
  readonly #clock: Clock;
  readonly #log: Log;
  #blurredAt: number | undefined;
  #isLocked = false;

  constructor(clock: Clock, log: Log) {
    this.#clock = clock;
    this.#log = log;
  }

  /** Undefined while the window has the focus or a recording runs. */
  blurredTime(): number | undefined {
    return this.#blurredAt === undefined ? undefined : this.#clock.now() - this.#blurredAt;
  }

  didBlur(): void {
    if (!this.#isLocked) this.#blurredAt = this.#clock.now();
  }

  clearBlurredTime(): void {
    this.#blurredAt = undefined;
  }

  lockBlurredTime(): void {
    const hadBlurredTime = this.#blurredAt !== undefined;
    this.#log.debug("Locking blurred time", { wasLocked: this.#isLocked, hadBlurredTime });
    this.#isLocked = true;
    this.clearBlurredTime();
  }

  unlockBlurredTime(isFocused: boolean): void {
    const willSetBlurredTime = !isFocused;
    this.#log.debug("Unlocking blurred time", { wasLocked: this.#isLocked, isFocused, willSetBlurredTime });
    this.#isLocked = false;
    if (willSetBlurredTime) this.didBlur();
  }
}
