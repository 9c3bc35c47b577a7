import { type Doc, decodeStateVector, encodeStateVector, getState } from "yjs";

/** So long after the service has taken in a letter, every window in the document shows it, also one that gathers. */
const SHOWN_AFTER_MS = 1000;

/** For each window with letters that the others may not know: how many of its letters they have surely seen. */
export type SeenCounts = ReadonlyMap<number, number>;

/**
 * Knows which letters the others haven't seen yet: those that this window wrote just now, and those that it remembers
 * from before a reload and that never reached the service.
 */
export class SeenLetters {
  readonly #document: Doc;
  readonly #counts = new Map<number, number>();
  readonly #safe: { readonly counts: SeenCounts; readonly since: number }[] = [];

  constructor(document: Doc) {
    this.#document = document;
    this.#counts.set(document.clientID, 0);
  }

  get counts(): SeenCounts {
    const isShown = ({ since }: { readonly since: number }) => performance.now() - since >= SHOWN_AFTER_MS;
    while (this.#safe[0] && isShown(this.#safe[0])) {
      for (const [client, count] of this.#safe.shift()?.counts ?? []) this.#counts.set(client, count);
    }
    return this.#counts;
  }

  /** The service is about to bring both sides together, and has so many letters of each window. */
  compare(service: SeenCounts): void {
    for (const [client, count] of decodeStateVector(encodeStateVector(this.#document))) {
      const known = service.get(client) ?? 0;
      if (known < count && !this.#counts.has(client)) this.#counts.set(client, known);
    }
  }

  /** The service has all of them by now. */
  confirm(): void {
    const { store } = this.#document;
    const counts = new Map([...this.counts.keys()].map((client) => [client, getState(store, client)]));
    const isNews = [...counts].some(([client, count]) => count > (this.#counts.get(client) ?? 0));
    if (isNews) this.#safe.push({ counts, since: performance.now() });
  }
}
