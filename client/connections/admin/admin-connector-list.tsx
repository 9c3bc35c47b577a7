/*
 * Shows the connector settings loaded so far as one grid and fetches further pages at its end. The
 * users of all rows are looked up together here and passed down as a map, so a row needs no
 * request of its own. The order of the checks decides what is drawn: an error without data, then
 * loading, then an empty result, then the grid.
 */
import { useUsersByIds } from "@/client/core/queries/users";
import { CardGrid } from "@/client/kit/basics/card";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { connectorGridSkeletons } from "@/client/things/connection/cards/connector-card";
import { AdminConnectorRow, connectorSettingId } from "./admin-connector-row";
import type { useConnectorSettings } from "./use-connector-settings";

/** Two columns on a settings page, one in a narrow window. */
const GRID = { minCardWidth: 320, className: "gap-2" };

interface AdminConnectorListProps {
  readonly list: ReturnType<typeof useConnectorSettings>;
}

export function AdminConnectorList({ list }: AdminConnectorListProps) {
  const settings = list.data?.pages.flatMap(({ data }) => data) ?? [];
  // Stands above the early returns because hooks must run on each render; before the first page
  // arrives it gets an empty list.
  const { usersById } = useUsersByIds(settings.flatMap((setting) => setting.connected_user_ids ?? []));

  // When a refetch or a further page fails, the data loaded earlier is still there, so the rows
  // stay instead of giving way to the error.
  if (list.error && !list.data) {
    return (
      <ErrorState
        title="Failed to load connectors"
        error={list.error}
        onRetry={() => void list.refetch()}
        isRetrying={list.isFetching}
        analyticsCategory="admin-connections-error-state"
        className="min-h-72 w-full"
      />
    );
  }
  if (list.isPending) {
    return (
      <CardGrid {...GRID} aria-busy>
        {connectorGridSkeletons}
      </CardGrid>
    );
  }
  // Must follow the loading check, since `settings` is empty then too.
  if (settings.length === 0) {
    return (
      <p className="w-full py-12 text-center text-secondary-foreground text-sm">
        No connectors match your search.
      </p>
    );
  }
  return (
    <>
      <CardGrid {...GRID}>
        {settings.map((setting) => (
          <AdminConnectorRow
            key={`admin-${connectorSettingId(setting)}`}
            setting={setting}
            usersById={usersById}
          />
        ))}
      </CardGrid>
      <InfiniteListLoader
        hasNextPage={list.hasNextPage}
        isFetchingNextPage={list.isFetchingNextPage}
        fetchNextPage={list.fetchNextPage}
        loadingText="Loading more connectors..."
      />
    </>
  );
}
