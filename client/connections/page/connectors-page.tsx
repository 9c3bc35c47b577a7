/*
 * Builds the connectors' page from the search that its caller reads from the address. The search
 * is the one source of truth: the controls only propose a changed search through onSearchChange,
 * and the new one comes back as a prop and determines the request, the grid's filter and the empty
 * text. The list query is made once at the top, because both the search field and the list below
 * need its state.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { useUserFeatures } from "@/client/core/features/features-store";
import { useUsersByIds } from "@/client/core/queries/users";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { shownUserIds } from "@/client/things/connection/connection";
import { connectFlow } from "@/client/things/connection/integration-utils";
import { useConnectionRefetch } from "@/client/things/connection/use-connection-refetch";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { AddCustomMcpServerButton } from "./add-custom-mcp-server-button";
import { ConnectorCategoryFilter } from "./connector-category-filter";
import {
  NoConnectedConnectorsState,
  NoRecommendedConnectorsState,
  NoReconnectNeededState,
} from "./connectors-empty-states";
import {
  type ConnectorsPageSearch,
  type ConnectorsView,
  connectorsViewOf,
  connectorsViews,
} from "./connectors-search";
import { ConnectorsViewSelect } from "./connectors-view-select";
import type { CardOpens } from "./grid/connection-card";
import { ConnectionsGrid } from "./grid/connections-grid";
import { McpServerInfo } from "./mcp-server-info";
import { SharedConnectionsSections } from "./shared/shared-connections-sections";

/**
 * Connectors per request. Further pages are fetched through the grid, which receives
 * fetchNextPage.
 */
const PAGE_SIZE = 100;

interface NavigateOptions {
  /** Leaves no step back to the search before. */
  readonly replace?: boolean;
}

interface ConnectorsPageProps {
  readonly search: ConnectorsPageSearch;
  /**
   * Takes the complete next search, not just the changes, so whoever calls it must spread the
   * current one first.
   */
  readonly onSearchChange: (search: ConnectorsPageSearch, options?: NavigateOptions) => void;
  /**
   * Decides how cards open, and also whether the top bar reads "Customize" or "Settings".
   */
  readonly cardOpens: CardOpens;
  /** Whether this place has a view of what the user has connected. */
  readonly showConnectedFilter: boolean;
}

/** The services and servers that Korvel can work with for the user. */
export function ConnectorsPage(props: ConnectorsPageProps) {
  usePageTitle("Connectors");
  useConnectionRefetch();
  const { search, onSearchChange, cardOpens, showConnectedFilter } = props;
  const list = useConnectorsList(search);
  const { query, categories = [] } = search;
  // Merges the changes over the current search. With query "li" and the change { filter:
  // "connected" }, both are kept; a key set to undefined clears that part. It replaces the history
  // entry, so typing and filtering leave no trail of steps back.
  const change = (changes: ConnectorsPageSearch) =>
    onSearchChange({ ...search, ...changes }, { replace: true });
  return (
    <SettingsPage topbarTitle={cardOpens === "page" ? "Customize" : "Settings"}>
      <SettingsSectionTitle
        title="Connectors"
        description={
          <>
            Services that Korvel can read and act in for you. <McpServerInfo />
          </>
        }
      />
      <div className="flex w-full flex-wrap items-center gap-1.5">
        <ListSearchInput
          placeholder="Search connectors..."
          initialValue={query}
          onSearch={(text) => change({ query: text || undefined })}
          isLoading={list.isPlaceholderData}
          analyticsId="connections-search"
          analyticsCategory="connections"
          className="min-w-48 flex-1"
        />
        <ConnectorsViewSelect
          view={connectorsViewOf(search)}
          onViewChange={(view) => change({ filter: view === "all" ? undefined : view })}
          showConnected={showConnectedFilter}
        />
        <ConnectorCategoryFilter
          categories={categories}
          onCategoriesChange={(ids) => change({ categories: ids.length > 0 ? ids : undefined })}
        />
        <AddCustomMcpServerButton />
      </div>
      <Connectors {...props} list={list} />
      <SharedConnectionsSections query={query} cardOpens={cardOpens} />
    </SettingsPage>
  );
}

/**
 * Turns the search into the paged request. The view adds its own parameters, for instance
 * connected: true for "connected" and nothing for "all".
 */
function useConnectorsList(search: ConnectorsPageSearch) {
  const { query, categories } = search;
  const { request } = connectorsViews[connectorsViewOf(search)];
  // Shared connections are listed below the others, where there are any.
  const shared = useUserFeatures()?.connection_sharing ? false : undefined;
  // On a change of search, the former list stays as placeholder data until the new answer arrives.
  // The grid thus doesn't fall back to its loading state, and the search field shows the wait by
  // isPlaceholderData.
  return useApiInfiniteQuery(
    "get",
    "/connections",
    { params: { query: { flow: connectFlow, first: PAGE_SIZE, shared, query, categories, ...request } } },
    { placeholderData: keepPreviousData },
  );
}

interface ConnectorsProps extends ConnectorsPageProps {
  readonly list: ReturnType<typeof useConnectorsList>;
}

function Connectors({ list, search, onSearchChange, cardOpens, showConnectedFilter }: ConnectorsProps) {
  const { query, categories, connect, connectionId } = search;
  const view = connectorsViewOf(search);
  const { gridFilter } = connectorsViews[view];
  // Joins all pages loaded so far into one list; it is empty before the first answer.
  const connections = list.data?.pages.flatMap(({ data }) => data) ?? [];
  // A hook, so it has to run before the early return for errors below, in the same order on every
  // render.
  const { usersById } = useUsersByIds(connections.flatMap(shownUserIds));

  // Only a failure that leaves nothing to show replaces the grid. If a later page or a refetch
  // fails, the connectors already loaded stay in view.
  if (list.error && !list.data) {
    return (
      <ErrorState
        title="Failed to load connectors"
        error={list.error}
        onRetry={() => void list.refetch()}
        isRetrying={list.isFetching}
        analyticsCategory="connectors-error-state"
        className="min-h-72 w-full"
      />
    );
  }
  // An empty category array would count as narrowed too, which is why the page passes undefined
  // when the last category is removed.
  const isNarrowed = Boolean(query) || categories !== undefined;
  // Views without a gridFilter, namely recommended and reconnect, give the grid "all" and turn
  // shouldInjectClaudeCode off. A connector named in the address is opened by autoOpen; once that
  // is consumed, connect and connectionId are removed while the rest of the search stays. A
  // narrowed list gets no emptyState, as texts such as "No connected connectors yet." would be
  // untrue for a search without matches.
  return (
    <ConnectionsGrid
      connections={connections}
      cardOpens={cardOpens}
      isLoading={list.isPending}
      query={query}
      activeFilter={gridFilter ?? "all"}
      activeCategories={categories}
      usersById={usersById}
      autoOpen={connect ? { slug: connect, connectionId } : undefined}
      onAutoOpenConsumed={() =>
        onSearchChange({ ...search, connect: undefined, connectionId: undefined }, { replace: true })
      }
      shouldInjectClaudeCode={gridFilter !== undefined}
      hasNextPage={list.hasNextPage}
      isFetchingNextPage={list.isFetchingNextPage}
      fetchNextPage={list.fetchNextPage}
      emptyState={isNarrowed ? undefined : <EmptyView view={view} linkToConnected={showConnectedFilter} />}
    />
  );
}

interface EmptyViewProps {
  readonly view: ConnectorsView;
  readonly linkToConnected: boolean;
}

function EmptyView({ view, linkToConnected }: EmptyViewProps) {
  // Needed for the recommended view only, but hooks can't be called conditionally, so it stands
  // before the switch.
  const isAdmin = useIsOrgAdmin();
  switch (view) {
    case "connected":
      return <NoConnectedConnectorsState />;
    case "reconnect":
      return <NoReconnectNeededState linkToConnected={linkToConnected} />;
    case "recommended":
      return <NoRecommendedConnectorsState isAdmin={isAdmin} />;
    // Reached by "all" and "available".
    default:
      return (
        <p className="w-full py-12 text-center text-secondary-foreground text-sm">No connectors here.</p>
      );
  }
}
