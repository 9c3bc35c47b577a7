/*
 * Turns the state of a paged version query into one of four views: a skeleton while nothing has
 * arrived, an error with a retry, an empty notice, or the rows with a button for earlier pages.
 * The query belongs to the caller and comes in whole, so retrying and loading more act on the same
 * query the caller reads. What a row is asked to do goes back up through the callbacks, with its
 * revision bound to them.
 */
import type { AttachmentRevision } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Spinner } from "@/client/kit/feedback/spinner";
import { FileVersionRow } from "./file-version-row";
import type { useAttachmentVersions } from "./use-attachment-versions";

const ANALYTICS_CATEGORY = "canvas-attachment-version-history";

interface FileHistoryListProps {
  readonly versions: ReturnType<typeof useAttachmentVersions>;
  /**
   * Comes from outside the query, so for a moment there may be no loaded row that matches it and
   * none is marked as current.
   */
  readonly currentVersion: number;
  readonly canRestore: boolean;
  readonly onPreview: (revision: AttachmentRevision) => void;
  readonly onDownload: (revision: AttachmentRevision) => void;
  readonly onRestore: (revision: AttachmentRevision) => void;
}

/** The versions themselves, or what there is to say while there are none. */
export function FileHistoryList({
  versions,
  currentVersion,
  canRestore,
  onPreview,
  onDownload,
  onRestore,
}: FileHistoryListProps) {
  const { data, error, hasNextPage, isFetchingNextPage } = versions;
  // Data is looked at before the error, so a refetch that fails once versions are loaded leaves
  // them in view. The error view is for a first load that brought nothing.
  if (!data) {
    if (!error) return <FileHistorySkeleton />;
    return (
      <ErrorState
        title="Failed to load file history"
        error={error}
        onRetry={() => void versions.refetch()}
        isRetrying={versions.isFetching}
        analyticsCategory={ANALYTICS_CATEGORY}
        className="flex-1"
      />
    );
  }

  // Pages are joined in the order they were fetched: a page of 20 and one of 5 make a single list
  // of 25, and the index below runs over all of it.
  const revisions = data.pages.flatMap((page) => page.data);
  if (revisions.length === 0) {
    return (
      <EmptyState
        icon="IconHistory"
        title="No file history yet"
        description="Versions will appear here when this file is updated."
        className="flex-1"
      />
    );
  }
  // A failed request is read from the result, as fetchNextPage resolves with it rather than
  // rejecting. The failure goes to a toast because the rows already loaded stay on screen.
  const loadMore = async () => {
    const { isFetchNextPageError, error: failure } = await versions.fetchNextPage();
    if (isFetchNextPageError) showErrorToast(failure, "Failed to load file history");
  };
  // The connecting line ends at the oldest version, not at the last one loaded. With 20 rows and
  // more to fetch, the row at index 19 isn't last and its line runs on. The button stays focusable
  // while disabled, so keyboard users don't lose their place during a fetch.
  return (
    <div className="min-h-0 flex-1 overflow-y-auto p-2">
      <ol className="flex flex-col">
        {revisions.map((revision, index) => (
          <FileVersionRow
            key={revision.id}
            revision={revision}
            isCurrent={revision.version === currentVersion}
            isLast={index === revisions.length - 1 && !hasNextPage}
            canRestore={canRestore}
            onPreview={() => onPreview(revision)}
            onDownload={() => onDownload(revision)}
            onRestore={() => onRestore(revision)}
          />
        ))}
      </ol>
      {hasNextPage && (
        <Button
          variant="ghost"
          size="compact"
          disabled={isFetchingNextPage}
          focusableWhenDisabled
          analyticsId="load-more-canvas-attachment-versions"
          analyticsCategory={ANALYTICS_CATEGORY}
          onClick={() => void loadMore()}
          className="mt-1 w-full text-secondary-foreground"
        >
          {isFetchingNextPage && <Spinner size="xs" aria-label={undefined} />}
          Load earlier versions
        </Button>
      )}
    </div>
  );
}

/** Keeps the shape of the first versions. */
function FileHistorySkeleton() {
  // The fade-in waits 300 ms, so a quick answer doesn't make the placeholders flash up.
  return (
    <div
      role="status"
      aria-label="Loading file history"
      className="flex flex-col gap-5 p-5 transition-opacity delay-300 starting:opacity-0"
    >
      {["first", "second", "third"].map((row) => (
        <div key={row} className="flex gap-3">
          <Skeleton className="mt-1 size-2 rounded-full" />
          <div className="flex flex-1 flex-col gap-2">
            <Skeleton className="h-3.5 w-20" />
            <Skeleton className="h-3 w-52" />
            <Skeleton className="h-3 w-32" />
          </div>
        </div>
      ))}
    </div>
  );
}
