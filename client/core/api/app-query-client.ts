import {
  type InvalidateOptions,
  type InvalidateQueryFilters,
  type Query,
  QueryClient,
  type QueryKey,
} from "@tanstack/react-query";
import { isNextPage } from "./shown-changes";

/**
 * A query cache in which a change that comes while something is read isn't lost. Such an answer may be older than the
 * change, but the package takes what it brings for fresh: here it is read once more then.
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
    await Promise.all([others, ...firstReads.map((query) => this.#afterRead(query))]);
  }

  /**
   * What is written here was told by the service. An answer that was on its way already would take it back, and one that
   * was old in other parts is so still.
   */
  override setQueryData: QueryClient["setQueryData"] = (queryKey, updater, options) => {
    const query = this.getQueryCache().find({ queryKey });
    const before = query?.state;
    // The package's types don't reach through a second call.
    const written = super.setQueryData(queryKey, updater as never, options) as never;
    // With a time of its own it is no newer than what was there: changes shown at once see to themselves.
    if (!query || !before || options?.updatedAt !== undefined) return written;
    const isNews = before.data === undefined || query.state.data !== before.data;
    if (before.fetchStatus !== "idle") {
      if (isNews) this.#readAnew(query);
    } else if (before.isInvalidated) {
      void super.invalidateQueries({ predicate: (each) => each === query });
    }
    return written;
  };

  #readAnew(query: Query): void {
    const canBeginAnew = query.state.data !== undefined && !isNextPage(query);
    const read = canBeginAnew ? query.fetch(undefined, { cancelRefetch: true }) : this.#afterRead(query);
    read.catch(() => {
      // Its view tells the failure.
    });
  }

  /** However many changes come during one read, it is repeated once. */
  #afterRead(query: Query): Promise<void> {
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
