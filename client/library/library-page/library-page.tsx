import { keepPreviousData } from "@tanstack/react-query";
import { useSearch } from "@tanstack/react-router";
import { useRef, useState } from "react";
import type { Canvas } from "@/api/types";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { LoadingBar } from "@/client/kit/feedback/loading-bar";
import { Icon } from "@/client/kit/icons/icon";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ScrollShield } from "@/client/kit/lists/scroll-shield";
import { DataTable } from "@/client/kit/table/data-table";
import { useCanvasBulkActions } from "@/client/library/bulk/use-canvas-bulk-actions";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { canvasTableRows } from "@/client/library/table/canvas-table-rows";
import { type LibrarySearch, libraryRequest } from "./library-search";

const NO_CANVASES: readonly Canvas[] = [];

/** All canvases that the user can reach. */
export function LibraryPage() {
  usePageTitle("Library");
  const search: LibrarySearch = useSearch({ strict: false });
  const scroller = useRef<HTMLDivElement>(null);
  const list = useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query: libraryRequest(search) } },
    { placeholderData: keepPreviousData },
  );
  const canvases = allRows(list.data?.pages);
  const isEmpty = canvases.length === 0;
  const { bulkActions, moveToFolderDialog, shareDialog } = useCanvasBulkActions();

  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      {moveToFolderDialog}
      {shareDialog}
      <PageHeader>
        <PageHeaderTitle>Library</PageHeaderTitle>
        <NewCanvasButton />
      </PageHeader>
      <div className="relative">
        {list.isPlaceholderData && <LoadingBar duration={1200} className="absolute inset-x-0 top-0 z-20" />}
      </div>
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-4.5 pb-18">
        <ScrollShield scrollRootRef={scroller} />
        <DataTable
          {...canvasTableRows}
          bulkActions={bulkActions}
          data={canvases}
          isLoading={list.isPending}
          tableHeaderClassName={isEmpty && !list.isPending ? "hidden" : undefined}
          emptyState={
            list.error ? (
              <ErrorState
                error={list.error}
                title="Failed to load the library"
                onRetry={() => void list.refetch()}
                isRetrying={list.isFetching}
                showHomeLink
                className="min-h-96"
                analyticsCategory="library-error-state"
              />
            ) : (
              <EmptyState icon="IconFiles" title="No canvases yet" className="min-h-96" />
            )
          }
        />
        {!isEmpty && (
          <InfiniteListLoader
            hasNextPage={list.hasNextPage}
            isFetchingNextPage={list.isFetchingNextPage}
            fetchNextPage={list.fetchNextPage}
            loadingText="Loading more canvases..."
            scrollRootRef={scroller}
            rootMargin="600px 0px"
          />
        )}
      </div>
    </div>
  );
}

/** A canvas may come twice when others were edited between two pages. */
function allRows(pages: readonly { readonly data: readonly Canvas[] }[] | undefined): readonly Canvas[] {
  return pages
    ? [...new Map(pages.flatMap(({ data }) => data).map((canvas) => [canvas.id, canvas])).values()]
    : NO_CANVASES;
}

function NewCanvasButton() {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);
  const create = () => {
    setIsCreating(true);
    // The user has been told of a failure.
    createCanvasAndNavigate({ focusChatInput: true }).catch(() => setIsCreating(false));
  };
  return (
    <Button
      size="xs"
      disabled={isCreating}
      analyticsId="library-create-canvas"
      analyticsCategory="library"
      onClick={create}
    >
      <Icon name="IconPlusSmall" />
      New canvas
    </Button>
  );
}
