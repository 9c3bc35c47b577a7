import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { KeptPlace } from "./kept-place";

export interface InfiniteListLoaderProps {
  hasNextPage: boolean;
  isFetchingNextPage: boolean;
  /** The promise tells whether the page came: as a query's does, it may fail by its result or by rejecting. */
  fetchNextPage: () => Promise<unknown>;
  loadingText?: ReactNode;
  /** The list's scroll container; the window without one. */
  scrollRootRef?: RefObject<HTMLElement | null> | undefined;
  /** How near to the container the list's end has to come. */
  rootMargin?: string;
  /** For lists that grow upwards: the rows in view stay where they are. */
  preserveScrollOnFetch?: boolean;
}

/** Loads a list's next page as its end comes into view. Stands where that page will, and draws nothing after the last. */
export function InfiniteListLoader({
  scrollRootRef,
  preserveScrollOnFetch = false,
  ...props
}: InfiniteListLoaderProps) {
  const { hasNextPage, isFetchingNextPage } = props;
  return (
    <KeptPlace
      scrollRootRef={preserveScrollOnFetch ? scrollRootRef : undefined}
      isFetching={isFetchingNextPage}
    >
      {(hasNextPage || isFetchingNextPage) && <ListEnd {...props} scrollRootRef={scrollRootRef} />}
    </KeptPlace>
  );
}

type Load = "idle" | "loading" | "failed";

function ListEnd({
  hasNextPage,
  isFetchingNextPage,
  fetchNextPage,
  loadingText = "Loading more...",
  scrollRootRef,
  rootMargin = "150px 0px",
}: InfiniteListLoaderProps) {
  const end = useRef<HTMLDivElement>(null);
  const [load, setLoad] = useState<Load>("idle");
  const isLoading = isFetchingNextPage || load === "loading";

  const loadNextPage = async () => {
    setLoad("loading");
    setLoad((await hasLoaded(fetchNextPage)) ? "idle" : "failed");
  };
  const handleInView = useEffectEvent(loadNextPage);

  // Watched anew after each page, because the new rows may have pushed the end out of view.
  useEffect(() => {
    if (!end.current || !hasNextPage || isLoading) return;
    // After a failure the reader has to ask again, by the button or by coming back: the next try would fail at once.
    let isWaiting = load === "failed";
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.at(-1)?.isIntersecting) isWaiting = false;
        else if (!isWaiting) void handleInView();
      },
      { root: scrollRootRef?.current ?? null, rootMargin },
    );
    observer.observe(end.current);
    return () => observer.disconnect();
  }, [hasNextPage, isLoading, load, scrollRootRef, rootMargin]);

  return (
    <div
      ref={end}
      data-slot="infinite-list-loader"
      className="flex h-8 shrink-0 items-center justify-center text-muted-foreground text-sm"
    >
      {isLoading && (
        <span role="status" className="transition-opacity delay-300 starting:opacity-0">
          {loadingText}
        </span>
      )}
      {load === "failed" && !isLoading && (
        <Button
          variant="ghost"
          size="xs"
          onClick={() => void loadNextPage()}
          analyticsId="retry"
          analyticsCategory="infinite-list"
        >
          Try again
        </Button>
      )}
    </div>
  );
}

async function hasLoaded(fetchNextPage: () => Promise<unknown>): Promise<boolean> {
  try {
    const result = (await fetchNextPage()) as { isError?: boolean } | undefined;
    return result?.isError !== true;
  } catch {
    // The list's query reports it.
    return false;
  }
}
