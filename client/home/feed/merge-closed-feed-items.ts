import type { FeedItem } from "@/api/types";

/** An item that was just closed, and the place at which it stood. */
export interface ClosedFeedItem {
  readonly item: FeedItem;
  readonly index: number;
}

/** Keeps items that can still be brought back where they were, whatever the service answers meanwhile. */
export function mergeClosedFeedItems(
  items: readonly FeedItem[],
  closed: ReadonlyMap<string, ClosedFeedItem>,
): readonly FeedItem[] {
  if (closed.size === 0) return items;
  const merged = items.filter(({ id }) => !closed.has(id));
  for (const { item, index } of [...closed.values()].sort((a, b) => a.index - b.index)) {
    merged.splice(index, 0, item);
  }
  return merged;
}
