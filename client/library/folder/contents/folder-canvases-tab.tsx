/*
 * Lists what lies directly in a folder: cards for its subfolders, then a table of canvases that
 * loads more pages as needed. The search from the page's address shapes the request for canvases,
 * while the subfolders are picked from the list of all folders and ignore that search. From the
 * state of the canvas request follows which one of spinner, error or content is drawn. The column
 * and link settings are built once, outside the component, so that they keep their identity
 * between renders.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import type { RefObject } from "react";
import type { Canvas } from "@/api/types";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { CardGrid } from "@/client/kit/basics/card";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { DataTable, type DataTableProps } from "@/client/kit/table/data-table";
import { useCanvasBulkActions } from "@/client/library/bulk/use-canvas-bulk-actions";
import { type FolderPageSearch, folderCanvasesRequest } from "@/client/library/folder/folder-search";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";
import { type CanvasTableMeta, canvasTableColumns } from "@/client/library/table/canvas-table-columns";
import { canvasTableRows } from "@/client/library/table/canvas-table-rows";
import { awaitsCanvases, listedCanvases } from "@/client/library/table/listed-canvases";
import { SubfolderCard } from "./subfolder-card";
import { TabLoadingBar } from "./tab-loading-bar";

/** Beside the sidebar there is less room than on other pages: all columns, and so each row's menu, fit a small laptop. */
const COLUMN_WIDTHS_PX: Readonly<Record<string, number>> = {
  action_items: 84,
  created_by: 84,
  shared_with: 108,
};
/**
 * Only a starting size, without the minimum and maximum that fix the narrow columns. Together they
 * ask for 180 + 84 + 84 + 108 = 456 pixels.
 */
const TITLE_WIDTH_PX = 180;

// All stay the same objects: rows are drawn again when theirs change.
const META: CanvasTableMeta = { hideFolderBreadcrumbs: true };
/**
 * The path comes after the spread and so replaces the one of the shared table, while the other
 * link properties stay. Those must still supply the canvasId that this path needs.
 */
const getRowLinkProps: DataTableProps<Canvas>["getRowLinkProps"] = (row) => ({
  ...canvasTableRows.getRowLinkProps(row),
  to: "/canvas/$canvasId",
});

/**
 * Makes copies, since other tables may share these column objects.
 */
const columns = canvasTableColumns.map((column) => {
  if (column.id === "title") return { ...column, size: TITLE_WIDTH_PX };
  // A column without an id looks up the empty string, finds no width and stays as it is. One with
  // a width gets it as size, minimum and maximum: created_by is held at 84 pixels.
  const width = COLUMN_WIDTHS_PX[column.id ?? ""];
  return width ? { ...column, size: width, minSize: width, maxSize: width } : column;
});

interface FolderCanvasesTabProps {
  readonly folderId: string;
  readonly canEdit: boolean;
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

/** The folders and the canvases in a folder. */
export function FolderCanvasesTab({ folderId, canEdit, scrollRootRef }: FolderCanvasesTabProps) {
  const { search } = useFolderSearch();
  // When the search changes, the former rows stay as placeholder data until the new ones arrive.
  // The request isn't pending then, so the bar at the top shows the loading and not the spinner.
  const list = useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query: folderCanvasesRequest(folderId, search) } },
    { placeholderData: keepPreviousData },
  );
  const canvases = listedCanvases(list.data?.pages);
  const { bulkActions, moveToFolderDialog, shareDialog } = useCanvasBulkActions({
    folderId,
    canEditFolder: canEdit,
  });
  // While the folders load, or when they can't be read, the list is empty and the section is left
  // out. The canvases don't wait for it.
  const { data: subfolders = [] } = useQuery({
    ...allFoldersQueryOptions,
    // Keeps direct children only, and no restricted folders. The selection is made for this
    // component, so the cached list remains whole for others.
    select: ({ data }) =>
      data.filter(({ type, parent_id }) => type !== "restricted" && parent_id === folderId),
  });

  const isEmpty = canvases.length === 0;
  const isLoading = awaitsCanvases(canvases, list);
  // An error counts only when there is nothing to show. If a later page or a refresh fails, the
  // canvases that were already read stay on the screen.
  const isUnread = isEmpty && list.isError;
  // Spinner, error and content exclude one another: pending means neither data nor an error, and
  // the content needs data and no unread state. An empty list whose refresh fails gives way to the
  // error, as it may no longer be true.
  return (
    <>
      {moveToFolderDialog}
      {shareDialog}
      <TabLoadingBar isLoading={list.isPlaceholderData} />
      {list.isPending && (
        <div className="flex flex-1 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner />
        </div>
      )}
      {isUnread && (
        <ErrorState
          error={list.error}
          title="Failed to load canvases"
          onRetry={() => void list.refetch()}
          isRetrying={list.isFetching}
          analyticsCategory="folder-canvases-error-state"
          className="flex-1"
        />
      )}
      {list.data && !isUnread && (
        <>
          {subfolders.length > 0 && (
            <>
              <SectionHeader title="Folders" />
              <CardGrid minCardWidth={220} className="mt-1 mb-4 gap-2">
                {subfolders.map((folder) => (
                  <SubfolderCard key={folder.id} folder={folder} />
                ))}
              </CardGrid>
              <SectionHeader title="Canvases" />
            </>
          )}
          <DataTable
            {...canvasTableRows}
            columns={columns}
            data={canvases}
            isLoading={isLoading}
            meta={META}
            getRowLinkProps={getRowLinkProps}
            bulkActions={bulkActions}
            // Over the composer.
            bulkActionBarClassName="bottom-31"
            tableHeaderClassName={isEmpty && !isLoading ? "hidden" : undefined}
            emptyState={<EmptyState icon="IconPageSearch" title={emptyTitle(search)} className="min-h-60" />}
          />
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
        </>
      )}
    </>
  );
}

/**
 * Speaks of canvases alone, as subfolders may well stand above an empty table. The first reason
 * that fits wins, so a query together with a filter is explained by the query.
 */
function emptyTitle({ query, view = "all", created_at_from, created_at_to }: FolderPageSearch): string {
  const { canvases, folder } = entityLabels;
  if (query) return `No ${canvases} found for "${query}"`;
  // One end of the date range is enough to count as a filter. With an empty query and only
  // created_at_from set, this title is chosen; with nothing set, view is "all" and the last one
  // is.
  if (view !== "all" || created_at_from || created_at_to) return `No ${canvases} match your filters`;
  return `No ${canvases} in this ${folder} yet`;
}
