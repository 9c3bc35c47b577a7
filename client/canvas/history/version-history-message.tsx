/*
 * Stands in for the list and the preview as long as the history has no entries, choosing one of
 * three messages from the state of its query.
 */
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import type { useCanvasHistory } from "./use-canvas-history";

/** Says why there is no version to show: still loading, failed, or none stored yet. */
export function VersionHistoryMessage({
  history,
}: {
  readonly history: ReturnType<typeof useCanvasHistory>;
}) {
  const { error, isFetching, refetch } = history;
  // The error is looked at before isFetching: while both hold, the error stays in view and its
  // retry button shows the progress.
  if (error) {
    return (
      <ErrorState
        title="Failed to load version history"
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="version-history"
      />
    );
  }
  if (isFetching) {
    // The text starts transparent and appears after 300 ms, so a quick answer doesn't make it
    // flash.
    return (
      <div
        role="status"
        className="flex h-40 items-center justify-center gap-2 text-secondary-foreground text-sm transition-opacity delay-300 starting:opacity-0"
      >
        <Spinner size="xs" aria-label={undefined} />
        Loading version history...
      </div>
    );
  }
  return (
    <EmptyState
      icon="IconHistory"
      title="No versions yet"
      description="Versions appear as this document is edited."
    />
  );
}
