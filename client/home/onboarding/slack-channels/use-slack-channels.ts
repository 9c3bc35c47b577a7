import { useEffect } from "react";
import type { SlackChannelOption } from "@/api/types";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { MINUTE_MS } from "@/shared/durations";

const PAGE_SIZE = 200;
/** A window that somebody comes back to reads thousands of channels anew: not for every glance elsewhere. */
const FRESH_MS = MINUTE_MS;

const NONE: readonly SlackChannelOption[] = [];

/** All channels of the connected workspaces. They come page by page, so that searching them asks nobody. */
export function useSlackChannels() {
  const { data, error, hasNextPage, isFetching, isFetchNextPageError, fetchNextPage, refetch } =
    useApiInfiniteQuery(
      "get",
      "/integrations/slack/channels",
      { params: { query: { first: PAGE_SIZE } } },
      { staleTime: FRESH_MS, select: ({ pages }) => pages.flatMap((page) => page.data) },
    );
  const canGoOn = hasNextPage && !isFetching && !isFetchNextPageError;
  useEffect(() => {
    if (canGoOn) void fetchNextPage();
  }, [canGoOn, fetchNextPage]);
  return {
    channels: data ?? NONE,
    isComplete: data !== undefined && !hasNextPage,
    isFetching,
    /** Nothing is there, or not everything. */
    error: data === undefined || isFetchNextPageError ? error : null,
    retry: () => void (data ? fetchNextPage() : refetch()),
  };
}
