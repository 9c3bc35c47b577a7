/*
 * Draws grey blocks in the same grid places and with the same width query as the loaded page, so
 * that the columns don't move when the data arrives.
 */
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { useHasWikiPane, WikiPane } from "./wiki-pane";

/**
 * Begins transparent and waits 300 ms before it fades in, so a faster load never shows the blocks.
 */
const LATE_CLASSES = "transition-opacity delay-300 starting:opacity-0";

/** Keeps the places of a wiki's first page while it loads. */
export function WikiLandingSkeleton() {
  // Without a pane one more block stands on top, where the narrow page has its activity panel.
  const hasPane = useHasWikiPane();
  return (
    <>
      <div className="col-start-1 row-start-1 min-w-0 overflow-hidden">
        <div className={`mx-auto flex max-w-189 flex-col gap-8 px-4.5 py-5 ${LATE_CLASSES}`}>
          {!hasPane && <Skeleton className="h-72 rounded-lg" />}
          <Skeleton className="h-32 rounded-lg" />
          <div className="grid grid-cols-2 gap-3">
            {[1, 2, 3, 4].map((place) => (
              <Skeleton key={place} className="h-44 rounded-lg" />
            ))}
          </div>
        </div>
      </div>
      {hasPane && (
        <WikiPane>
          <div className={`flex flex-1 pb-5 ${LATE_CLASSES}`}>
            <Skeleton className="flex-1 rounded-lg" />
          </div>
        </WikiPane>
      )}
    </>
  );
}
