/*
 * Shows the pages of a wiki as cards and loads more of them while the reader scrolls. The outer
 * component owns the scrolling element and the toolbar; the inner one reads section and sort order
 * from the address, fetches, and picks what to draw. The sort menu and the list share no props,
 * since the address is where the list finds its order. The ref to the scrolling element goes down
 * to the loader at the end of the cards.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useSearch } from "@tanstack/react-router";
import { type RefObject, useRef } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { CardGrid } from "@/client/kit/basics/card";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { ListToolbar } from "@/client/kit/lists/list-toolbar";
import { WikiPageCard } from "@/client/library/wiki/blocks/wiki-page-card";
import type { WikiSearch } from "./wiki-search";
import { WikiSortMenu } from "./wiki-sort-menu";

/**
 * How many pages one request asks for; the loader fetches the next batch when more exist.
 */
const PAGE_SIZE = 48;

interface WikiPageListProps {
  /** Nothing for the default wiki. */
  readonly wikiKey: string | undefined;
  readonly title: string;
  /** Of the section that is listed, for pages without an icon of their own. */
  readonly defaultIcon: string | undefined;
}

/** All pages of a wiki, or of one of its sections. */
export function WikiPageList({ title, ...props }: WikiPageListProps) {
  // The list scrolls inside this element and not with the window, so the loader needs it as its
  // root for the 600px margin to count from the right edge.
  const scroller = useRef<HTMLDivElement>(null);
  return (
    <div
      ref={scroller}
      className="col-start-1 row-start-1 min-w-0 overflow-y-auto scroll-pb-(--wiki-chat-height) pb-[calc(var(--wiki-chat-height)+1.25rem)]"
    >
      <ListToolbar end={<WikiSortMenu />}>
        <h1 className="font-medium text-sm">{title}</h1>
      </ListToolbar>
      <div className="px-4.5 pt-1">
        <Pages {...props} scrollRootRef={scroller} />
      </div>
    </div>
  );
}

interface PagesProps extends Omit<WikiPageListProps, "title"> {
  readonly scrollRootRef: RefObject<HTMLDivElement | null>;
}

function Pages({ wikiKey, defaultIcon = "IconFileText", scrollRootRef }: PagesProps) {
  // The address is read without naming a route, so the annotation supplies the type of the
  // parameters.
  const search: WikiSearch = useSearch({ strict: false });
  const { sort_by, sort_direction } = search;
  const query = { wiki: wikiKey, section: search.section, sort_by, sort_direction, size: PAGE_SIZE };
  // The query is part of what identifies the result, so a new sort order is a new fetch. Until it
  // answers, keepPreviousData leaves the old cards in place and isPending false, which spares the
  // reader the skeleton.
  const list = useApiInfiniteQuery(
    "get",
    "/wiki/pages",
    { params: { query } },
    { placeholderData: keepPreviousData },
  );
  const pages = list.data?.pages.flatMap(({ data }) => data) ?? [];
  if (list.isPending) {
    return (
      <CardGrid className="transition-opacity delay-300 starting:opacity-0">
        {[1, 2, 3, 4, 5, 6].map((place) => (
          <Skeleton key={place} className="h-44 rounded-lg" />
        ))}
      </CardGrid>
    );
  }
  // An error takes over the view only if no page was loaded. When a later batch fails, the cards
  // that are already there remain.
  if (list.isError && pages.length === 0) {
    return (
      <ErrorState
        error={list.error}
        title="Failed to load pages"
        onRetry={() => void list.refetch()}
        isRetrying={list.isFetching}
        analyticsCategory="wiki-error-state"
        className="min-h-96"
      />
    );
  }
  // Comes after the pending and error checks, since the list is empty in those cases too and would
  // wrongly be reported as having no pages.
  if (pages.length === 0) return <EmptyState icon="IconBooks" title="No pages yet" className="min-h-96" />;
  return (
    <>
      <CardGrid minCardWidth={220}>
        {pages.map((page) => (
          <WikiPageCard key={page.id} page={page} defaultIcon={defaultIcon} analyticsId="wiki-page-list" />
        ))}
      </CardGrid>
      <InfiniteListLoader
        hasNextPage={list.hasNextPage}
        isFetchingNextPage={list.isFetchingNextPage}
        fetchNextPage={list.fetchNextPage}
        loadingText="Loading more pages..."
        scrollRootRef={scrollRootRef}
        rootMargin="600px 0px"
      />
    </>
  );
}
