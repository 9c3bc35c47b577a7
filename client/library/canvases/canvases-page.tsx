/*
 * Lays out the canvas library: views bar, filter bar, and a scrolling list with its bulk actions
 * and empty state. The address is the shared state: the page, the redirect for old links and the
 * empty state read it through the same search hook, and changes go back through that hook's
 * setters. From the search and the current user comes one query, whose key decides both what is
 * fetched and when the scroller returns to the top. While a new key loads, the previous rows stay
 * on screen as placeholder data.
 */
import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query";
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ScrollShield } from "@/client/kit/lists/scroll-shield";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { useCanvasBulkActions } from "@/client/library/bulk/use-canvas-bulk-actions";
import { NewCanvasButton } from "@/client/library/creation/new-canvas-button";
import { CanvasList } from "@/client/library/table/canvas-list";
import { builtInCanvasListViews } from "@/client/library/views/bar/canvas-list-view-items";
import { CanvasListViewsBar } from "@/client/library/views/bar/canvas-list-views-bar";
import { SavedViewSaveControls, shouldOfferSaveView } from "@/client/library/views/saved-view-save-controls";
import { type CanvasListView, useCanvasListView } from "@/client/library/views/use-canvas-list-view";
import { activeCanvasFilters, withoutFilters } from "./filters/canvas-filter-kinds";
import { CanvasListFilterBar } from "./filters/canvas-list-filter-bar";
import { canvasListQueryOptions } from "./search/canvas-list-query";
import { useCanvasListSearch } from "./search/use-canvas-list-search";

/** Every canvas that the user can see, searched, narrowed and sorted as the address says. */
export function CanvasesPage() {
  const { search, currentUserId } = useCanvasListSearch();
  // An address with the view "created" is rewritten after the render that first sees it, so the
  // rest of the page must cope with the old form for a moment.
  useAddressOfCreator();
  const view = useCanvasListView();
  usePageTitle(viewTitle(view));
  const scroller = useRef<HTMLDivElement>(null);
  // Kept in a variable because its key is needed twice: by the query itself and by the scroll
  // reset, which must agree on what counts as another list.
  const listQuery = canvasListQueryOptions(search, currentUserId);
  const list = useInfiniteQuery({ ...listQuery, placeholderData: keepPreviousData });
  // The key is passed as text because a key array may be rebuilt on a render. Equal strings
  // compare as equal, so the effect doesn't run again for the same list.
  useScrollToTop(scroller, JSON.stringify(listQuery.queryKey), list.isPlaceholderData);
  const { bulkActions, moveToFolderDialog, shareDialog } = useCanvasBulkActions();

  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      {moveToFolderDialog}
      {shareDialog}
      <PageHeader>
        <PageHeaderTitle>Canvases</PageHeaderTitle>
        <NewCanvasButton analyticsId="create-canvas" analyticsCategory="canvases" />
      </PageHeader>
      <CanvasListViewsBar view={view} />
      <CanvasListFilterBar
        isFetching={list.isFetching}
        saveControls={shouldOfferSaveView(view, currentUserId) && <SavedViewSaveControls view={view} />}
      />
      <FadeScroll scrollRef={scroller} fadeDistance="xl" className="min-h-0 flex-1 px-4.5 pb-18">
        <ScrollShield scrollRootRef={scroller} />
        <CanvasList
          list={list}
          scrollRootRef={scroller}
          errorTitle={`Failed to load ${entityLabels.canvases}`}
          errorAnalyticsCategory="canvases-error-state"
          emptyState={<NoCanvases />}
          bulkActions={bulkActions}
        />
      </FadeScroll>
    </div>
  );
}

/** Another list begins at its top, wherever somebody was in the last one. */
function useScrollToTop(
  scroller: RefObject<HTMLElement | null>,
  listKey: string,
  /** Whether the last list still stands there: its top would be drawn only to be replaced. */
  isAwaited: boolean,
): void {
  // Starts as the first key, so mounting scrolls nothing.
  const shownKey = useRef(listKey);
  // A layout effect runs before the browser paints, so the new rows aren't seen at the old scroll
  // offset first.
  useLayoutEffect(() => {
    // The way back to the page leads to where one was.
    if (isAwaited || shownKey.current === listKey) return;
    // Recorded only when the scroll happens. Going from list A to B, the ref still holds A while B
    // is awaited, so the run after B arrives sees a difference and scrolls. Going back to A before
    // that leaves the position alone.
    shownKey.current = listKey;
    scroller.current?.scrollTo({ top: 0 });
  }, [scroller, listKey, isAwaited]);
}

/** Without one the window stays unnamed, until the view's name is known. */
function viewTitle({ saved, isSavedLoading, builtIn }: CanvasListView): string | undefined {
  // Stops here so that a built-in label isn't shown first and then swapped for the saved view's
  // name.
  if (isSavedLoading) return undefined;
  return saved?.name ?? builtInCanvasListViews.find(({ id }) => id === builtIn)?.label;
}

/** Older links ask for what "I" created. The address names the person instead, like the filter does. */
function useAddressOfCreator(): void {
  const { search, creatorId, currentUserId, changeSearch } = useCanvasListSearch();
  // Turns false once the view becomes "all", so the rewrite doesn't repeat itself. Until the
  // current user is known, the old address stays.
  const isOldLink = search.view === "created" && currentUserId !== undefined;
  // An effect event reads the latest search and creator when it fires, without making them
  // dependencies. The effect below therefore runs on a change of isOldLink alone.
  const nameCreator = useEffectEvent(() => changeSearch({ view: "all", creator_id: creatorId }));
  useEffect(() => {
    if (isOldLink) nameCreator();
  }, [isOldLink]);
}

function NoCanvases() {
  const { search, creatorId, replaceSearch } = useCanvasListSearch();
  const { canvases } = entityLabels;
  // A query of nothing but spaces becomes an empty string and counts as no search.
  const query = search.query?.trim();
  // The query is checked apart because activeCanvasFilters doesn't look at it. The button below
  // removes both, since withoutFilters leaves the query out too.
  const isNarrowed = Boolean(query) || activeCanvasFilters(search, creatorId).size > 0;
  const narrowedTitle = query ? `No ${canvases} found for "${query}"` : `No ${canvases} match your filters`;
  return (
    <EmptyState
      icon={isNarrowed ? "IconPageSearch" : "IconFiles"}
      title={isNarrowed ? narrowedTitle : `No ${canvases} yet`}
      className="min-h-96"
    >
      {isNarrowed && (
        <Button
          variant="ghost"
          size="xs"
          analyticsId="canvases-empty-state-clear-filters"
          analyticsCategory="canvases"
          onClick={() => replaceSearch(withoutFilters(search))}
        >
          Clear filters
        </Button>
      )}
    </EmptyState>
  );
}
