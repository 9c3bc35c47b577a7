import { useState } from "react";

/** A list that is read page by page, as `useApiInfiniteQuery` gives it. */
interface PagedList<Row> {
  readonly data: { readonly pages: readonly { readonly data: readonly Row[] }[] } | undefined;
  readonly hasNextPage: boolean;
  readonly isFetchingNextPage: boolean;
  readonly fetchNextPage: () => unknown;
}

/** Shows such a list one page at a time. Pages that were read once are turned to without asking again. */
export function useTurnedPages<Row>({
  data,
  hasNextPage,
  isFetchingNextPage,
  fetchNextPage,
}: PagedList<Row>) {
  const [wantedIndex, setWantedIndex] = useState(0);
  // The last page may have lost its only row.
  const pages = data?.pages.filter(({ data }) => data.length > 0) ?? [];
  // A page that was asked for shows as soon as it is there. Another search may find fewer pages.
  const index = Math.min(wantedIndex, Math.max(pages.length - 1, 0));
  const isLoaded = index + 1 < pages.length;
  return {
    rows: pages[index]?.data ?? [],
    index,
    isFetchingNext: isFetchingNextPage,
    hasNext: isLoaded || hasNextPage,
    showFirst: () => setWantedIndex(0),
    showPrevious: () => setWantedIndex(index - 1),
    showNext: () => {
      setWantedIndex(index + 1);
      if (!isLoaded) void fetchNextPage();
    },
  };
}
