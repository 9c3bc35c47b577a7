/*
 * Keeps one search state (words, chosen tab, category ids) and turns it into a paged request for
 * connections, whose flattened pages go to the section under the controls. Typing, pressing a tab
 * and picking categories each replace that one object, so the request, the active tab and the view
 * below follow from the same value. While a changed search loads, the previous answer stays on
 * screen. The request is off on the channels tab.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { ConnectorCategoriesSelect } from "@/client/connections/admin/connector-categories-select";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { useUsersByIds } from "@/client/core/queries/users";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { useSmoothedFlag } from "@/client/kit/feedback/use-smoothed-flag";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { FilterTab } from "@/client/kit/table/filter-tabs";
import { shownUserIds } from "@/client/things/connection/connection";
import { connectFlow } from "@/client/things/connection/integration-utils";
import {
  type ConnectStepFilter,
  type ConnectStepSearch,
  connectorsQuery,
  connectStepFilters,
} from "./connect-step-filters";
import { OnboardingConnectorsSection } from "./onboarding-connectors-section";

const PAGE_SIZE = 100;
/** People watch the list while they type: it follows at once. */
const TYPING_REST_MS = 25;
/** A short search shows no spinner. */
const SPINNER_DELAY_MS = 300;

/** The tools that somebody can connect, to look through and to search. */
export function ConnectStepTools() {
  const isAdmin = useIsOrgAdmin();
  const [search, setSearch] = useState<ConnectStepSearch>({
    text: "",
    filter: "recommended",
    categories: [],
  });
  const { text, filter, categories } = search;
  const connectorsTab = useRef<HTMLButtonElement>(null);

  // The channels tab needs no connectors, so nothing is asked for there. Elsewhere connectorsQuery
  // adds what the search narrows: at the start that is just recommended: true, and with "git"
  // typed it is just query: "git".
  const list = useApiInfiniteQuery(
    "get",
    "/connections",
    { params: { query: { flow: connectFlow, first: PAGE_SIZE, shared: false, ...connectorsQuery(search) } } },
    { enabled: filter !== "channels", placeholderData: keepPreviousData },
  );
  const connections = list.data?.pages.flatMap(({ data }) => data) ?? [];
  const { usersById } = useUsersByIds(connections.flatMap(shownUserIds));
  // Both halves are needed. On the channels tab the query is off but may still hold the previous
  // answer as a placeholder, so isPlaceholderData alone would leave the spinner running there.
  const isSearching = useSmoothedFlag(list.isPlaceholderData && list.isFetching, SPINNER_DELAY_MS);

  // Clears the words but keeps the categories, so those picked earlier apply again on return to
  // the connectors tab.
  const choose = (next: ConnectStepFilter) => setSearch({ ...search, filter: next, text: "" });
  // The Connectors tab is rendered for members too, so the ref is already set when this runs.
  const viewAll = () => {
    choose("connectors");
    // The button that was pressed is gone then.
    connectorsTab.current?.focus();
  };

  // A failed refetch or later page leaves the loaded data in place, and the list stays. A failed
  // new search does end here, because a placeholder is dropped once its query has failed.
  if (list.error && !list.data) {
    return (
      <ErrorState
        title="Failed to load connections"
        error={list.error}
        onRetry={() => void list.refetch()}
        isRetrying={list.isFetching}
        analyticsCategory="onboarding-connect"
        className="min-h-72"
      />
    );
  }
  // Words typed on the recommended tab leave the filter as it is, so clearing them brings the
  // recommended view back. The tabs test whether the key isForAdmins is there, not its value: an
  // entry with isForAdmins: false would be hidden from members as well.
  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <ListSearchInput
          placeholder="Search 3,000+ tools..."
          initialValue={text}
          // Channels are too few to be searched: words are looked for among the connectors.
          onSearch={(next) =>
            setSearch({
              ...search,
              text: next,
              filter: next && filter === "channels" ? "connectors" : filter,
            })
          }
          debounceTime={TYPING_REST_MS}
          isLoading={isSearching}
          analyticsId="onboarding-connections-search"
          analyticsCategory="onboarding"
          className="min-w-56 flex-1"
        />
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look and role. */}
        <div role="group" aria-label="Which tools" className="flex items-center gap-1">
          {connectStepFilters.map(
            ({ value, label, ...options }) =>
              (isAdmin || !("isForAdmins" in options)) && (
                <FilterTab
                  key={value}
                  ref={value === "connectors" ? connectorsTab : undefined}
                  label={label}
                  isActive={filter === value}
                  onClick={() => choose(value)}
                  analyticsId={`onboarding-connections-filter-${value}`}
                  analyticsCategory="onboarding"
                />
              ),
          )}
        </div>
      </div>
      {filter === "connectors" && (
        <div className="mt-2 flex">
          <ConnectorCategoriesSelect
            categories={categories}
            onCategoriesChange={(ids = []) => setSearch({ ...search, categories: ids })}
            placeholder="Filter categories..."
          />
        </div>
      )}
      <OnboardingConnectorsSection
        search={search}
        connections={connections}
        usersById={usersById}
        isLoading={list.isPending}
        hasNextPage={list.hasNextPage}
        isFetchingNextPage={list.isFetchingNextPage}
        fetchNextPage={list.fetchNextPage}
        onViewAll={viewAll}
      />
    </>
  );
}
