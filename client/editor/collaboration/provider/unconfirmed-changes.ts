/**
 * Counts this window's changes that the service hasn't confirmed yet. It answers each message that carries changes,
 * in the order of sending, without saying which one it means.
 */
export class UnconfirmedChanges {
  #made = 0;
  #confirmed = 0;
  /** For each unanswered message, how many of the changes are safe once it is answered. */
  #unanswered: number[] = [];
  #hasHandedOver = false;

  get count(): number {
    return this.#made - this.#confirmed;
  }

  changed(): void {
    this.#made++;
  }

  /** A single change went out. Those made offline may still be missing, so that its answer proves little. */
  sentChange(): void {
    this.#unanswered.push(this.#hasHandedOver ? this.#made : 0);
  }

  /** Everything that the service lacked went out. */
  sentEverything(): void {
    this.#hasHandedOver = true;
    this.#unanswered.push(this.#made);
  }

  answered(): void {
    this.#confirmed = Math.max(this.#confirmed, this.#unanswered.shift() ?? 0);
  }

  disconnected(): void {
    this.#unanswered = [];
    this.#hasHandedOver = false;
  }
}
