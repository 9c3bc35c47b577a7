/** So long after the service has taken in a letter, every window in the document shows it, also one that gathers. */
const SHOWN_AFTER_MS = 1000;

/** Knows how many of the letters that this window wrote the others have surely seen. */
export class SeenLetters {
  #count = 0;
  readonly #safe: { readonly count: number; readonly since: number }[] = [];

  get count(): number {
    const isShown = ({ since }: { readonly since: number }) => performance.now() - since >= SHOWN_AFTER_MS;
    while (this.#safe[0] && isShown(this.#safe[0])) this.#count = this.#safe.shift()?.count ?? 0;
    return this.#count;
  }

  /** The service has so many of them by now. */
  confirm(count: number): void {
    if (count > this.count) this.#safe.push({ count, since: performance.now() });
  }
}
