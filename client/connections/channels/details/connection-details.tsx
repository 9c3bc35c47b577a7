/*
 * Shows the indexed data of one connection, with buttons to close the view and, where allowed, to
 * refresh the data. It starts from the context that came with the connection and moves to the
 * answer of the details query once that arrives. That context, together with the query's state,
 * decides between a spinner, an error with a retry, and the data itself.
 */
import { useQuery } from "@tanstack/react-query";
import type { OrgConnection } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { DialogFooter } from "@/client/kit/overlays/dialog";
import { orgConnectionDetailsQuery } from "@/client/things/connection/connection-queries";
import { IndexedData } from "./indexed-data";
import { useIndexedDataRefresh } from "./use-indexed-data-refresh";

interface ConnectionDetailsProps {
  readonly connection: OrgConnection;
  /**
   * Governs the refresh button alone; the counts are shown either way.
   */
  readonly canSync: boolean;
  readonly onClose: () => void;
}

/** What Korvel has indexed from an organisation's connection: as the list has it, until its own answer is there. */
export function ConnectionDetails({ connection, canSync, onClose }: ConnectionDetailsProps) {
  const { id, data } = connection;
  const details = useQuery(orgConnectionDetailsQuery(id));
  const { refresh, isRefreshing } = useIndexedDataRefresh(id);
  // The choice falls on the whole connection before its context is read. Once the query has
  // answered, a null context in the answer therefore counts, and the older one from the list isn't
  // brought back.
  const context = (details.data?.data ?? connection).persisted_context;
  // The spinner is only for having nothing to show. With a context from the list, the data appears
  // at once while the query runs, and if the query fails it stays and is marked as outdated. The
  // error view needs both a failure and no context; with neither of them, `IndexedData` is given
  // the empty context.
  const isLoading = details.isLoading && !context;
  return (
    <div className="flex flex-col gap-4">
      {isLoading && (
        <div role="status" className="flex items-center gap-2 py-6 text-secondary-foreground text-sm">
          <Spinner />
          Loading indexed data
        </div>
      )}
      {!isLoading && !context && details.error ? (
        <ErrorState
          title="Failed to load indexed data"
          subMessage="Korvel could not load the details for this connection."
          error={details.error}
          onRetry={() => void details.refetch()}
          isRetrying={details.isFetching}
          analyticsCategory="connection-details-error"
        />
      ) : (
        !isLoading && (
          <IndexedData context={context} isFetching={details.isFetching} isOutdated={details.isError} />
        )
      )}
      <DialogFooter>
        <Button
          variant="outline"
          size="sm"
          analyticsId={`${data.type}-${id}-close-details`}
          analyticsCategory="settings"
          onClick={onClose}
        >
          Close
        </Button>
        {canSync && !isLoading && (
          <Button
            size="sm"
            disabled={isRefreshing}
            focusableWhenDisabled
            aria-busy={isRefreshing}
            analyticsId={`${data.type}-${id}-sync-context`}
            analyticsCategory="settings"
            onClick={refresh}
          >
            {isRefreshing ? <Spinner /> : <Icon name="IconArrowRotateRightLeft" />}
            Refresh data
          </Button>
        )}
      </DialogFooter>
    </div>
  );
}
