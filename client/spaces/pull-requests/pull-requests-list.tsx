import { useRef, useState } from "react";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { LoadingBar } from "@/client/kit/feedback/loading-bar";
import { useSmoothedFlag } from "@/client/kit/feedback/use-smoothed-flag";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ScrollShield } from "@/client/kit/lists/scroll-shield";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { DataTable } from "@/client/kit/table/data-table";
import type { Sort } from "@/client/kit/table/sort-header";
import { PullRequestsToolbar } from "@/client/spaces/pull-requests/filters/pull-requests-toolbar";
import { PULL_REQUEST_COLUMNS, PullRequestSortContext } from "./pull-request-columns";
import type { PullRequestsFilters } from "./pull-request-filters";
import { type PullRequestRow, pullRequestRowId } from "./pull-request-rows";
import { usePullRequests } from "./use-pull-requests";

const NO_FILTERS: PullRequestsFilters = {};
const NO_ROWS: readonly PullRequestRow[] = [];

interface PullRequestsListProps {
  /** Without them the list keeps its filters itself. */
  readonly filters?: PullRequestsFilters;
  readonly onFiltersChange?: (filters: PullRequestsFilters) => void;
  /** False while the list waits behind something else: it isn't kept fresh then. */
  readonly isInView?: boolean;
}

/** The branches that coding agents worked on, with their pull requests. Fills the column it stands in. */
export function PullRequestsList({
  filters: givenFilters,
  onFiltersChange,
  isInView = true,
}: PullRequestsListProps) {
  const [ownFilters, setOwnFilters] = useState(NO_FILTERS);
  const filters = givenFilters ?? ownFilters;
  // Taken apart: the table is drawn again only when what it shows changes, not whenever the list is asked for.
  const {
    data: rows = NO_ROWS,
    error,
    isPending,
    isFetching,
    refetch,
    hasNextPage,
    isFetchingNextPage,
    fetchNextPage,
  } = usePullRequests(filters, isInView);
  const isBusy = useSmoothedFlag(isFetching, 0, 1000);
  const scroller = useRef<HTMLElement>(null);

  const replaceFilters = (next: PullRequestsFilters) => {
    // Another list begins at its top.
    scroller.current?.scrollTo({ top: 0 });
    (onFiltersChange ?? setOwnFilters)(next);
  };
  const changeFilters = (change: PullRequestsFilters) => replaceFilters(withChange(filters, change));
  const changeSort = ({ sortBy, sortDirection }: Sort) =>
    changeFilters({
      sort_by: sortBy as PullRequestsFilters["sort_by"],
      sort_direction: sortDirection,
    });

  const isEmpty = rows.length === 0;
  // What was read so far may hold no branch in the wanted states, and the rest is on its way.
  const isLoading = isPending || (isEmpty && hasNextPage);
  const isRetrying = error !== null && isFetching;
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      {isBusy && <LoadingBar duration={1200} className="absolute inset-x-0 top-0" />}
      <PullRequestsToolbar filters={filters} onChange={changeFilters} onReplace={replaceFilters} />
      <FadeScroll scrollRef={scroller} fadeDistance="xl" className="min-h-0 flex-1 px-4.5 pb-8">
        <ScrollShield scrollRootRef={scroller} />
        <PullRequestSortContext
          value={{
            sort: { sortBy: filters.sort_by, sortDirection: filters.sort_direction },
            onSortChange: changeSort,
          }}
        >
          <DataTable
            columns={PULL_REQUEST_COLUMNS}
            data={rows}
            getRowId={pullRequestRowId}
            enableColumnResizing
            isLoading={isLoading}
            tableHeaderClassName={isEmpty && !isLoading ? "hidden" : undefined}
            emptyState={
              error ? (
                <ErrorState
                  error={error}
                  title="Failed to load pull requests"
                  onRetry={() => void refetch()}
                  isRetrying={isRetrying}
                  showHomeLink
                  className="min-h-96"
                  analyticsCategory="pull-requests-error-state"
                />
              ) : (
                <PullRequestsEmptyState />
              )
            }
          />
        </PullRequestSortContext>
        {/* Always there: a table that became the last element would have the browser style all its cells anew. */}
        <div>
          <InfiniteListLoader
            hasNextPage={hasNextPage}
            isFetchingNextPage={isFetchingNextPage}
            fetchNextPage={fetchNextPage}
            loadingText="Loading more pull requests..."
            scrollRootRef={scroller}
            rootMargin="600px 0px"
          />
        </div>
      </FadeScroll>
    </div>
  );
}

function PullRequestsEmptyState() {
  return (
    <EmptyState
      icon="IconPullRequest"
      title="No pull requests yet"
      description="Pull requests created by coding agents will appear here."
      className="min-h-96"
    />
  );
}

/** What a change says nothing of stays, and what it empties goes. */
function withChange(filters: PullRequestsFilters, change: PullRequestsFilters): PullRequestsFilters {
  return Object.fromEntries(
    Object.entries({ ...filters, ...change }).filter(([, value]) => value !== undefined),
  );
}
