import { type ReactNode, useRef } from "react";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";

/** How far a list of publications is loaded. */
export interface PublicationsQuery {
  readonly isPending: boolean;
  readonly isFetching: boolean;
  readonly error: unknown;
  readonly refetch: () => unknown;
  readonly hasNextPage: boolean;
  readonly isFetchingNextPage: boolean;
  readonly fetchNextPage: () => Promise<unknown>;
}

interface PublicationsListProps {
  readonly list: PublicationsQuery;
  readonly errorTitle: string;
  readonly emptyState: ReactNode;
  /** `PublicationListItem`s. */
  readonly children: readonly ReactNode[];
}

/** A list of what was submitted, with what stands there before and instead of it. */
export function PublicationsList({ list, errorTitle, emptyState, children }: PublicationsListProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const isEmpty = children.length === 0;
  if (list.isPending) {
    return <Spinner size="sm" aria-label="Loading Marketplace reviews" className="mx-auto mt-12" />;
  }
  if (list.error && isEmpty) {
    return (
      <ErrorState
        error={list.error}
        title={errorTitle}
        onRetry={() => void list.refetch()}
        isRetrying={list.isFetching}
        className="flex-1"
        analyticsCategory={REVIEWS_CATEGORY}
      />
    );
  }
  return (
    <div ref={scroller} className="flex min-h-0 flex-1 flex-col gap-0.5 overflow-y-auto px-2.5 pb-4">
      {/* A page may hold nothing that still waits, and the next one does. */}
      {isEmpty && !list.hasNextPage ? emptyState : children}
      <InfiniteListLoader
        hasNextPage={list.hasNextPage}
        isFetchingNextPage={list.isFetchingNextPage}
        fetchNextPage={list.fetchNextPage}
        scrollRootRef={scroller}
      />
    </div>
  );
}
