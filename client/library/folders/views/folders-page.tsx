/*
 * Shows the user's folders as one table in tree order, narrowed by the view in the address. The
 * view goes into the query of an infinite request; the pages that have come in are joined,
 * flattened into rows and handed to the table, while a loader below it, tied to the scroll area,
 * can fetch the next page. Loading, failure and emptiness are told through the table as well, and
 * a row's context menu depends on what the user may do with the folder.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useRef } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { DataTable } from "@/client/kit/table/data-table";
import { CreateFolderButton } from "@/client/library/folders/dialogs/create-folder-button";
import { type FlattenedFolder, flattenFolderTree } from "@/client/library/folders/model/flatten-folder-tree";
import { folderShareSummary } from "@/client/library/folders/sharing/folder-share-summary";
import { FolderRowMenuItems, folderTableColumns } from "./folder-table-columns";
import { FolderViewFilter, useFolderListView } from "./folder-view-filter";

/** The whole tree of nearly everybody: what a later page brings goes in between the rows that are read already. */
const PAGE_SIZE = 200;

/** Every folder that the user can see, each above what lies in it. */
export function FoldersPage() {
  usePageTitle("Folders");
  const { user } = useSession();
  const scrollArea = useRef<HTMLDivElement>(null);
  const view = useFolderListView();
  // Spreading false adds nothing, so "all" sends just the size, while "private" sends size 200 and
  // view=private.
  const query = { size: PAGE_SIZE, ...(view !== "all" && { view }) };
  // A change of view is a change of query key. The former rows stay as a placeholder until the new
  // answer arrives, so the table doesn't fall back to its loading state.
  const folders = useApiInfiniteQuery(
    "get",
    "/folders",
    { params: { query } },
    { placeholderData: keepPreviousData },
  );
  // Pages are joined before flattening, so that a folder can find its parent even when the two
  // came in different pages. Before the first answer this is an empty list.
  const rows = flattenFolderTree(folders.data?.pages.flatMap(({ data }) => data) ?? []);
  // A record without permissions counts as having an empty list; the user's current level on the
  // folder is passed along beside it.
  const canEdit = ({ permissions = [], current_permission_level: level }: FlattenedFolder) =>
    folderShareSummary(permissions, user?.id, "", level).canEdit;
  // True after a failed first load as well as after an empty answer, but not while the first
  // answer is pending. It hides the column headers above the error or empty state.
  const isEmpty = rows.length === 0 && !folders.isPending;

  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <PageHeader>
        <PageHeaderTitle>Folders</PageHeaderTitle>
        <CreateFolderButton variant="button" />
      </PageHeader>
      <div className="@container">
        <ListToolbar>
          <FolderViewFilter />
        </ListToolbar>
      </div>
      <div ref={scrollArea} className="min-h-0 flex-1 overflow-y-auto px-4.5">
        <DataTable
          columns={folderTableColumns}
          data={rows}
          getRowId={({ id }) => id}
          getRowLinkProps={({ original: { id, name } }) => ({
            to: "/folders/$folderId",
            params: { folderId: id },
            "data-tab-title": name || "Untitled folder",
          })}
          buildContextMenuContent={(folder) =>
            canEdit(folder) && <FolderRowMenuItems folder={folder} type="contextMenu" />
          }
          isLoading={folders.isPending}
          emptyState={
            folders.isError ? (
              <ErrorState
                error={folders.error}
                title="Failed to load folders"
                onRetry={() => void folders.refetch()}
                isRetrying={folders.isFetching}
                showHomeLink
                analyticsCategory="folders-error-state"
              />
            ) : (
              <FoldersEmptyState hasActiveFilters={view !== "all"} />
            )
          }
          tableHeaderClassName={isEmpty ? "hidden" : undefined}
          enableColumnResizing
        />
        {rows.length > 0 && (
          <InfiniteListLoader
            hasNextPage={folders.hasNextPage}
            isFetchingNextPage={folders.isFetchingNextPage}
            fetchNextPage={folders.fetchNextPage}
            loadingText="Loading more folders..."
            scrollRootRef={scrollArea}
          />
        )}
      </div>
    </div>
  );
}

/**
 * Used when the request hasn't failed. A filter without matches suggests changing the filter; the
 * unfiltered list suggests creating a folder.
 */
function FoldersEmptyState({ hasActiveFilters }: { readonly hasActiveFilters: boolean }) {
  return hasActiveFilters ? (
    <EmptyState
      icon="IconFolder2"
      title="No folders match your filters"
      description="Try adjusting your filters to find what you're looking for."
    />
  ) : (
    <EmptyState
      icon="IconFolder2"
      title="No folders yet"
      description="Create a folder to organize your canvases and collaborate with your team."
    />
  );
}
