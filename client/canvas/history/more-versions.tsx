/*
 * Renders a status row that loads the next page of versions when it scrolls into sight. An
 * observer exists only while there is a next page, nothing is being fetched and no failure is
 * waiting; each change of these sets it up anew or takes it down. A failed page pauses this for
 * some seconds.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Spinner } from "@/client/kit/feedback/spinner";
import type { useCanvasHistory } from "./use-canvas-history";

const RETRY_MS = 5000;
const VISIBLE_SHARE = 0.1;

type History = ReturnType<typeof useCanvasHistory>;

/** The end of the loaded list. In sight it loads the next page; a failed one is tried again some seconds later. */
export function MoreVersions({ history }: { readonly history: History }) {
  const { hasNextPage, isFetching, isFetchingNextPage, fetchNextPage } = history;
  const end = useRef<HTMLDivElement>(null);
  const [hasFailed, setHasFailed] = useState(false);
  const load = useEffectEvent(async () => {
    const { isFetchNextPageError } = await fetchNextPage();
    if (isFetchNextPageError) setHasFailed(true);
  });

  useEffect(() => {
    // Clearing the flag is the whole retry: it lets the other effect observe again, which loads if
    // the row is still in sight.
    if (!hasFailed) return;
    const timer = setTimeout(() => setHasFailed(false), RETRY_MS);
    return () => clearTimeout(timer);
  }, [hasFailed]);

  useEffect(() => {
    if (!end.current || !hasNextPage || isFetching || hasFailed) return;
    // A new observer reports the present state right after it starts. So if the row is still in
    // sight after a page has arrived, the next one loads without any scrolling.
    const observer = new IntersectionObserver(
      (entries) => {
        // Several entries may have queued up for the one element; the last is the newest.
        if (entries.at(-1)?.isIntersecting) void load();
      },
      { threshold: VISIBLE_SHARE },
    );
    observer.observe(end.current);
    return () => observer.disconnect();
  }, [hasNextPage, isFetching, hasFailed]);

  if (!hasNextPage) return null;
  return (
    <div
      ref={end}
      role="status"
      className="flex h-12 items-center justify-center gap-2 text-muted-foreground text-sm"
    >
      {isFetchingNextPage && <Spinner size="xs" aria-label={undefined} />}
      Loading more versions...
    </div>
  );
}
