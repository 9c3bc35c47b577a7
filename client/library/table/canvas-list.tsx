import type { ReactNode, RefObject } from "react";
import type { Canvas } from "@/api/types";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { DataTable, type DataTableProps } from "@/client/kit/table/data-table";
import { canvasTableRows } from "./canvas-table-rows";
import { awaitsCanvases, listedCanvases } from "./listed-canvases";

interface CanvasListProps extends Pick<DataTableProps<Canvas>, "bulkActions"> {
  /** The list as its query gives it, page by page. */
  readonly list: Parameters<typeof awaitsCanvases>[1] & {
    readonly data: { readonly pages: readonly { readonly data: readonly Canvas[] }[] } | undefined;
    readonly error: unknown;
    readonly refetch: () => Promise<unknown>;
    readonly isFetchingNextPage: boolean;
    readonly fetchNextPage: () => Promise<unknown>;
  };
  readonly scrollRootRef: RefObject<HTMLElement | null>;
  readonly errorTitle: string;
  readonly errorAnalyticsCategory: string;
  /** Stands where there is nothing to list. */
  readonly emptyState: ReactNode;
}

/** The table of a page that lists canvases, with what stands there while it is empty or can't be read. */
export function CanvasList({
  list,
  scrollRootRef,
  errorTitle,
  errorAnalyticsCategory,
  emptyState,
  bulkActions,
}: CanvasListProps) {
  const canvases = listedCanvases(list.data?.pages);
  const isEmpty = canvases.length === 0;
  const isLoading = awaitsCanvases(canvases, list);
  return (
    <>
      <DataTable
        {...canvasTableRows}
        bulkActions={bulkActions}
        data={canvases}
        isLoading={isLoading}
        tableHeaderClassName={isEmpty && !isLoading ? "hidden" : undefined}
        emptyState={
          list.error ? (
            <ErrorState
              error={list.error}
              title={errorTitle}
              onRetry={() => void list.refetch()}
              isRetrying={list.isFetching}
              showHomeLink
              className="min-h-96"
              analyticsCategory={errorAnalyticsCategory}
            />
          ) : (
            emptyState
          )
        }
      />
      {/* Always there: a table that became the last element would have the browser style all its cells anew. */}
      <div>
        {!isEmpty && (
          <InfiniteListLoader
            hasNextPage={list.hasNextPage}
            isFetchingNextPage={list.isFetchingNextPage}
            fetchNextPage={list.fetchNextPage}
            loadingText="Loading more canvases..."
            scrollRootRef={scrollRootRef}
            rootMargin="600px 0px"
          />
        )}
      </div>
    </>
  );
}
