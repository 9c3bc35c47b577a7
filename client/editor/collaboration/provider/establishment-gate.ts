/** Lets only so many documents open at the same time. The others wait in the order in which they asked. */
export class CollaborationEstablishmentGate<Key> {
  readonly #holders = new Map<Key, ReturnType<typeof setTimeout>>();
  readonly #waiting = new Map<Key, () => void>();
  readonly #limit: number;
  readonly #slotTimeoutMs: number;

  constructor(limit: number, slotTimeoutMs: number) {
    this.#limit = limit;
    this.#slotTimeoutMs = slotTimeoutMs;
  }

  /** Calls `grant` when there is a slot. It is taken until it is released, or for as long as a slot lasts. */
  request(key: Key, grant: () => void): void {
    this.release(key);
    this.#waiting.set(key, grant);
    this.#grantWaiting();
  }

  /** Gives a slot back, or ends the wait for one. */
  release(key: Key): void {
    this.#waiting.delete(key);
    const timer = this.#holders.get(key);
    if (timer === undefined) return;
    clearTimeout(timer);
    this.#holders.delete(key);
    this.#grantWaiting();
  }

  #grantWaiting(): void {
    for (const [key, grant] of this.#waiting) {
      if (this.#holders.size >= this.#limit) return;
      this.#waiting.delete(key);
      this.#holders.set(
        key,
        setTimeout(() => this.release(key), this.#slotTimeoutMs),
      );
      grant();
    }
  }
}
