import { useInfiniteQuery } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import type { FeedItem } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { MINUTE_MS } from "@/shared/durations";
import { dropFeedItem, feedQueryOptions, refreshFeed } from "./feed-queries";
import { type ClosedFeedItem, mergeClosedFeedItems } from "./merge-closed-feed-items";

const REFRESH_MS = MINUTE_MS;
const UNDO_MS = 5000;
const NONE_CLOSED: ReadonlyMap<string, ClosedFeedItem> = new Map();

/** All findings of the feed, among them those that were closed a moment ago. */
export function useFeed(spaceKey: string | undefined) {
  const feed = useInfiniteQuery({ ...feedQueryOptions(spaceKey), refetchInterval: REFRESH_MS });
  const { data, hasNextPage, isFetchNextPageError, fetchNextPage } = feed;
  useEffect(() => {
    if (!hasNextPage || isFetchNextPageError) return;
    let isWanted = true;
    // Without asking whether the feed is being read: the answer, which comes every minute, would draw it anew.
    const readRest = async () => {
      while (isWanted) {
        const result = await fetchNextPage({ cancelRefetch: false });
        if (result.isFetchNextPageError) showErrorToast(result.error);
        if (result.isFetchNextPageError || !result.hasNextPage) return;
      }
    };
    void readRest();
    return () => {
      isWanted = false;
    };
  }, [hasNextPage, isFetchNextPageError, fetchNextPage]);

  const [closed, setClosed] = useState(NONE_CLOSED);
  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>());
  useEffect(() => {
    const running = timers.current;
    return () => {
      for (const timer of running.values()) clearTimeout(timer);
    };
  }, []);

  const items =
    data &&
    mergeClosedFeedItems(
      data.pages.flatMap((page) => page.data),
      closed,
    );
  const release = (id: string) => {
    clearTimeout(timers.current.get(id));
    timers.current.delete(id);
    setClosed((current) => new Map([...current].filter(([closedId]) => closedId !== id)));
  };
  const letGo = (id: string) => {
    // It would be seen as it was before, until the service has told how the feed is now.
    dropFeedItem(id);
    release(id);
    refreshFeed().catch(() => {});
  };
  return {
    items,
    hasAllPages: data !== undefined && !hasNextPage,
    hasFailed: feed.isError && !data,
    closed,
    /** Lets an item stand there struck through for as long as it can be brought back. */
    onClosed: (item: FeedItem) => {
      const index = items?.findIndex(({ id }) => id === item.id) ?? 0;
      setClosed((current) => new Map(current).set(item.id, { item, index: Math.max(index, 0) }));
      timers.current.set(
        item.id,
        setTimeout(() => letGo(item.id), UNDO_MS),
      );
    },
    onReopened: async ({ id }: FeedItem) => {
      clearTimeout(timers.current.get(id));
      // The feed may have been read without it meanwhile.
      await refreshFeed().catch(() => {});
      release(id);
    },
  };
}
