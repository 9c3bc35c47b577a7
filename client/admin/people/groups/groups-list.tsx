/*
 * Lists groups under a search field, with a pager below when there is more than one page. The
 * search text becomes part of the query, useTurnedPages picks the rows of the current page, and
 * GroupsTable draws them. While a new search loads, the earlier rows stay as placeholder data and
 * the search field shows that it is busy. The first load and failures take the place of the table,
 * never of the search.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { ListPager } from "@/client/kit/lists/list-pager";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { useTurnedPages } from "@/client/kit/lists/use-turned-pages";
import { GROUPS_CATEGORY } from "./groups-category";
import { GroupsTable, type GroupsTableProps } from "./groups-table";

/**
 * Goes to both the request and the pager, which have to agree for a range such as 11–20 to match
 * the rows.
 */
const PAGE_SIZE = 10;

interface GroupsListProps extends Omit<GroupsTableProps, "groups"> {
  /** Stands at the right of the search. */
  readonly headerAction: ReactNode;
}

/** Groups to search and to turn through. */
export function GroupsList({ headerAction, emptyMessage, ...tableProps }: GroupsListProps) {
  const [searchText, setSearchText] = useState("");
  const query = useApiInfiniteQuery(
    "get",
    "/groups",
    { params: { query: { size: PAGE_SIZE, ...(searchText && { query: searchText }) } } },
    { placeholderData: keepPreviousData },
  );
  const pages = useTurnedPages(query);

  const search = (text: string) => {
    // Spaces alone become "", which leaves the query parameter out and lists every group again.
    setSearchText(text.trim());
    // The page number belongs to the earlier result: somebody on page 3 may search for something
    // that fills only one page.
    pages.showFirst();
  };
  return (
    <>
      <div className="flex items-center justify-between gap-3 p-4">
        <ListSearchInput
          placeholder="Search groups by name..."
          initialValue={searchText}
          onSearch={search}
          isLoading={query.isPlaceholderData}
          analyticsId="org-groups-search"
          clearAnalyticsId="org-groups-clear-search"
          className="w-64"
          analyticsCategory={GROUPS_CATEGORY}
        />
        {headerAction}
      </div>
      {drawGroups()}
    </>
  );

  function drawGroups() {
    // A failed refetch of rows already loaded isn't caught here, so they stay on screen. After a
    // failed next page, the retry asks for that page alone.
    if (query.isLoadingError || query.isFetchNextPageError) {
      return (
        <ErrorState
          title="Failed to load groups"
          error={query.error}
          onRetry={() => void (query.isFetchNextPageError ? query.fetchNextPage() : query.refetch())}
          isRetrying={query.isFetching}
          analyticsCategory="org-groups-error-state"
        />
      );
    }
    // The spinner fades in after 300 ms, so a quick answer comes without a flicker.
    if (!query.data) {
      return (
        <div className="flex h-40 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner size="sm" />
        </div>
      );
    }
    return (
      <>
        <GroupsTable
          {...tableProps}
          groups={pages.rows}
          emptyMessage={searchText ? "No groups match your search." : emptyMessage}
        />
        {(pages.index > 0 || pages.hasNext) && (
          <ListPager
            {...pages}
            pageSize={PAGE_SIZE}
            analyticsId="org-groups"
            analyticsCategory={GROUPS_CATEGORY}
          />
        )}
      </>
    );
  }
}
