import type { HostClock } from "@/host/platform/platform";
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

/** What the user is told about the control of the desktop, everywhere at once. */
export class Activity {
  readonly #clock: HostClock;
  readonly #announce: (activity: ComputerUseActivity | null) => void;
  #current: ComputerUseActivity | null = null;

  constructor(clock: HostClock, announce: (activity: ComputerUseActivity | null) => void) {
    this.#clock = clock;
    this.#announce = announce;
  }

  get current(): ComputerUseActivity | null {
    return this.#current;
  }

  set(activity: ComputerUseActivity | null): void {
    this.#current = activity;
    this.#announce(activity);
  }

  setPhase(phase: ComputerUseActivity["phase"]): void {
    if (this.#current && this.#current.phase !== phase) this.set({ ...this.#current, phase });
  }

  clear(): void {
    if (this.#current) this.set(null);
  }

  /** Control may go on although it was stopped. That is said even where nothing was shown before. */
  showStopFailure(): void {
    if (this.#current) this.setPhase("stop_failed");
    else this.set({ action: null, phase: "stop_failed", startedAt: this.#clock.now() });
  }
}
