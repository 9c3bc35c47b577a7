import {
  type InvalidateOptions,
  type InvalidateQueryFilters,
  type Query,
  QueryClient,
  type QueryKey,
} from "@tanstack/react-query";

/**
 * A query cache in which a change that comes while something is read for the first time isn't lost. Such an answer may
 * be older than the change, but the package lets the read go on and takes what it brings for fresh: here it is read
 * once more then.
 */
export class AppQueryClient extends QueryClient {
  readonly #readAgain = new Map<Query, Promise<void>>();

  override async invalidateQueries<Key extends QueryKey = QueryKey>(
    filters?: InvalidateQueryFilters<Key>,
    options?: InvalidateOptions,
  ): Promise<void> {
    const firstReads = this.getQueryCache()
      .findAll(filters)
      .filter(({ state }) => state.fetchStatus !== "idle" && state.data === undefined);
    const others = super.invalidateQueries(filters, options);
    await Promise.all([others, ...firstReads.map((query) => this.#afterFirstRead(query))]);
  }

  /** However many changes come during one read, it is repeated once. */
  #afterFirstRead(query: Query): Promise<void> {
    const waiting = this.#readAgain.get(query);
    if (waiting) return waiting;
    const again = this.#invalidateOnceRead(query).finally(() => this.#readAgain.delete(query));
    this.#readAgain.set(query, again);
    return again;
  }

  async #invalidateOnceRead(query: Query): Promise<void> {
    try {
      // The read under way, not a new one.
      await query.fetch();
    } catch {
      // Its view tells the failure, and reads anew when it is tried again.
      return;
    }
    await super.invalidateQueries({ predicate: (each) => each === query });
  }
}
