/*
 * Shows the library as a sortable list that loads page by page. The sorting comes from the
 * address, `libraryRequest` turns it into a query, and the resulting infinite query is handed
 * whole to the list, which also gets the texts for failure and emptiness. Bulk actions go to the
 * list as well, while their dialogs are placed at the top of the page.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useSearch } from "@tanstack/react-router";
import { useRef } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { LoadingBar } from "@/client/kit/feedback/loading-bar";
import { ScrollShield } from "@/client/kit/lists/scroll-shield";
import { useCanvasBulkActions } from "@/client/library/bulk/use-canvas-bulk-actions";
import { NewCanvasButton } from "@/client/library/creation/new-canvas-button";
import { CanvasList } from "@/client/library/table/canvas-list";
import { type LibrarySearch, libraryRequest } from "./library-search";

/** All canvases that the user can reach. */
export function LibraryPage() {
  usePageTitle("Library");
  // Not bound to one route, so the type is stated here and not derived. Both fields may be
  // missing; a direction without a field is dropped by `libraryRequest`.
  const search: LibrarySearch = useSearch({ strict: false });
  // Must stay on the element that scrolls, since both the shield and the list are given it as
  // their scroll root.
  const scroller = useRef<HTMLDivElement>(null);
  // Another sorting is another query. The previous rows stay as placeholder until its answer
  // comes, and `isPlaceholderData` shows the loading bar above them for that time.
  const list = useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query: libraryRequest(search) } },
    { placeholderData: keepPreviousData },
  );
  // The dialogs come as elements that have to be rendered somewhere; without them in the page, the
  // actions that need them would have nothing to show.
  const { bulkActions, moveToFolderDialog, shareDialog } = useCanvasBulkActions();

  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      {moveToFolderDialog}
      {shareDialog}
      <PageHeader>
        <PageHeaderTitle>Library</PageHeaderTitle>
        <NewCanvasButton analyticsId="library-create-canvas" analyticsCategory="library" />
      </PageHeader>
      <div className="relative">
        {list.isPlaceholderData && <LoadingBar duration={1200} className="absolute inset-x-0 top-0 z-20" />}
      </div>
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto px-4.5 pb-18">
        <ScrollShield scrollRootRef={scroller} />
        <CanvasList
          list={list}
          scrollRootRef={scroller}
          errorTitle="Failed to load the library"
          errorAnalyticsCategory="library-error-state"
          emptyState={<EmptyState icon="IconFiles" title="No canvases yet" className="min-h-96" />}
          bulkActions={bulkActions}
        />
      </div>
    </div>
  );
}
