/*
 * Lays out the filter bar, the table of runs and the loader for further pages. It holds no state:
 * the runs, the filters and the progress of loading come in as props, and changes go back through
 * callbacks. `isOfMany` decides the set of columns, the hidden heading and the wording of the
 * empty text. An error takes the place of that text, so a failed request doesn't read as an
 * automation that never ran.
 */
import type { RefObject } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { DataTable, type DataTableProps } from "@/client/kit/table/data-table";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { agentRunColumns, namedRunColumns } from "./agent-run-columns";
import type { AgentRunFilters } from "./run-search";
import type { BlueprintRun } from "./run-status";
import { RunsFilterBar } from "./runs-filter-bar";

// All stay the same objects: rows are drawn again when theirs change.
const rows = {
  // The run's own id, not its position, so that a row remains the same one when sorting or new
  // runs move it.
  getRowId: ({ id }) => id,
  // A run opens as a canvas under its id. The title goes along as an attribute, with the same
  // substitute that the name column shows.
  getRowLinkProps: ({ original: { id, title } }) => ({
    to: "/m/$canvasId",
    params: { canvasId: id },
    "data-tab-title": title || "Untitled run",
  }),
  buildContextMenuContent: (run) => <CanvasItemMenuItems canvas={run} type="contextMenu" />,
  enableColumnResizing: true,
} satisfies Omit<DataTableProps<BlueprintRun>, "columns" | "data">;

interface AgentRunsListProps {
  /** Whether the runs are of more than one automation. */
  readonly isOfMany: boolean;
  readonly runs: readonly BlueprintRun[];
  /**
   * Tells an empty list that is still loading from one that has no runs, which `runs` alone can't
   * do.
   */
  readonly isRunsLoading: boolean;
  /**
   * Any truthy value makes the table's empty state an error with a way to retry.
   */
  readonly runsError: unknown;
  /**
   * Separate from `isRunsLoading`, so that the error can stay on screen while the retry it offered
   * is under way.
   */
  readonly isRetrying: boolean;
  readonly onRetry: () => void;
  readonly hasNextPage: boolean;
  readonly isFetchingNextPage: boolean;
  readonly fetchNextPage: () => Promise<unknown>;
  readonly filters: AgentRunFilters;
  /**
   * Gets a change, not necessarily a full set of filters: a key that is present but undefined
   * clears that filter.
   */
  readonly onFiltersChange: (change: AgentRunFilters) => void;
  /**
   * The element that scrolls. The loader gets it along with a margin of 600px, so the next page
   * can be fetched before the end of the list comes into view.
   */
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

/** What automations did, run by run. */
export function AgentRunsList({
  isOfMany,
  runs,
  isRunsLoading,
  runsError,
  isRetrying,
  onRetry,
  hasNextPage,
  isFetchingNextPage,
  fetchNextPage,
  filters,
  onFiltersChange,
  scrollRootRef,
}: AgentRunsListProps) {
  // Also true during the first load, so the header is hidden only once loading is over. The loader
  // is left out in both cases, as there is no page yet for another to follow.
  const isEmpty = runs.length === 0;
  return (
    <section aria-label="Runs">
      <RunsFilterBar isHeadingHidden={isOfMany} filters={filters} onFiltersChange={onFiltersChange} />
      <DataTable
        {...rows}
        columns={isOfMany ? namedRunColumns : agentRunColumns}
        data={runs}
        isLoading={isRunsLoading}
        tableHeaderClassName={isEmpty && !isRunsLoading ? "hidden" : undefined}
        emptyState={
          runsError ? (
            <ErrorState
              error={runsError}
              title="Failed to load runs"
              onRetry={onRetry}
              isRetrying={isRetrying}
              showHomeLink
              className="min-h-[calc(100vh-14rem)]"
              analyticsCategory="agent-detail-runs-error-state"
            />
          ) : (
            <EmptyState
              icon="IconHistory"
              title="No runs yet"
              description={`Runs will appear here once ${isOfMany ? "an" : "this"} ${entityLabels.automation} runs.`}
              className="min-h-60"
            />
          )
        }
      />
      {/* Always there: a table that became the last element would have the browser style all its cells anew. */}
      <div>
        {!isEmpty && (
          <InfiniteListLoader
            hasNextPage={hasNextPage}
            isFetchingNextPage={isFetchingNextPage}
            fetchNextPage={fetchNextPage}
            loadingText="Loading more runs..."
            scrollRootRef={scrollRootRef}
            rootMargin="600px 0px"
          />
        )}
      </div>
    </section>
  );
}
