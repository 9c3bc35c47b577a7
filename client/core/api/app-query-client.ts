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

  /** What is written here was told by the service. An answer that was on its way already would take it back. */
  override setQueryData: QueryClient["setQueryData"] = (queryKey, updater, options) => {
    const query = this.getQueryCache().find({ queryKey });
    const before = query?.state.data;
    // The package's types don't reach through a second call.
    const written = super.setQueryData(queryKey, updater as never, options) as never;
    // With a time of its own it is no newer than what was there: changes shown at once see to themselves.
    const isNews = before !== undefined && query?.state.data !== before && options?.updatedAt === undefined;
    if (query && isNews && query.state.fetchStatus !== "idle") this.#readAnew(query);
    return written;
  };

  #readAnew(query: Query): void {
    const read = isNextPage(query) ? this.#afterRead(query) : query.fetch(undefined, { cancelRefetch: true });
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
