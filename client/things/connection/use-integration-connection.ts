import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import type { Connection, OrgConnection } from "@/api/types";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { connectionDependentQuery } from "@/client/core/queries/spaces";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { connectionListingQueries } from "./connection-listing-queries";
import { orgConnectionsQuery, userConnectionsQuery } from "./connection-queries";
import { disconnectOrgConnection } from "./org-connection-disconnect";
import { type ConnectionScope, usePendingConnect } from "./pending-connects";
import { pollConnections } from "./poll-connections";
import { disconnectUserListing } from "./user-connection-listing-disconnect";

const NOTHING: readonly never[] = [];

interface ConnectionRecords {
  readonly user: Connection;
  readonly org: OrgConnection;
}

interface IntegrationOptions<Record> {
  /** A connect that began here or in another view has ended well. */
  readonly onConnected?: () => void;
  readonly onDisconnected?: () => void;
  /** Of the system's connections, only these. */
  readonly filter?: (connection: Record) => boolean;
}

/**
 * Follows the connections with one system, and the way there: connecting happens outside the client, so the list is read
 * again and again until the new connection is in it.
 * @param system The catalogue's key of a user's connection, such as "google_calendar", or an installation's provider.
 */
export function useIntegrationConnection<Scope extends ConnectionScope>(
  scope: Scope,
  system: string,
  { onConnected, onDisconnected, filter }: IntegrationOptions<ConnectionRecords[Scope]> = {},
) {
  type Record = ConnectionRecords[Scope];
  const queryClient = useQueryClient();
  const { pending, startConnect, startDisconnect, end } = usePendingConnect(scope, system);
  const isConnecting = pending?.kind === "connect";
  // The compiler doesn't see that the scope decides here and there alike: the records say below what they are.
  const query = (scope === "user" ? userConnectionsQuery : orgConnectionsQuery) as typeof orgConnectionsQuery;
  const { data, isLoading: isLoadingConnections } = useQuery(query);
  useEffect(() => {
    return isConnecting ? pollConnections(query, queryClient) : undefined;
  }, [isConnecting, query, queryClient]);
  const records = (data?.data ?? NOTHING) as readonly Record[];
  const connections = records.filter(
    (connection) => systemOf(connection) === system && (!filter || filter(connection)),
  );
  const connection = connections.at(0);

  const approvals = connections.filter(isWorking).map(approvalOf);
  const complete = useEffectEvent(() => {
    if (pending?.kind !== "connect" || approvals.every((each) => pending.approvals.has(each))) return;
    if (end(pending)) {
      // Of the user's connectors there are many lists, and only one of them was read meanwhile.
      const dependent = scope === "org" ? connectionDependentQuery : connectionListingQueries;
      void queryClient.invalidateQueries(dependent);
    }
    onConnected?.();
  });
  const approvalsText = approvals.join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a connect has ended when something was approved.
  useEffect(() => complete(), [approvalsText]);

  const disconnectOrg = async (installation: OrgConnection) => {
    const mark = startDisconnect();
    try {
      await disconnectOrgConnection(installation, queryClient);
      return true;
    } catch (error) {
      reportException(error);
      showErrorToast(`Failed to disconnect the ${system} integration. Please try again.`);
      return false;
    } finally {
      end(mark);
    }
  };

  return {
    /** The first one. */
    connection,
    connections,
    /** To be called when somebody follows the connect address. Answers what gives up waiting for them. */
    startConnectionStatusPolling: () => startConnect(approvals),
    isConnectionStatusPolling: isConnecting,
    isLoadingConnections,
    isLoading: pending !== undefined || isLoadingConnections,
    /** Says itself how it went, and never rejects. */
    async disconnectConnection(record: Record | undefined = connection): Promise<void> {
      if (!record) {
        showErrorToast(`No ${system} integration to disconnect. Please try again.`);
        return;
      }
      if (scope === "user") await disconnectUserListing(record as Connection, queryClient);
      else if (!(await disconnectOrg(record as OrgConnection))) return;
      onDisconnected?.();
    },
  };
}

export function useUserIntegrationConnection(system: string) {
  return useIntegrationConnection("user", system);
}

export function useOrgIntegrationConnection(
  provider: OrgConnection["data"]["type"],
  options?: IntegrationOptions<OrgConnection>,
) {
  return useIntegrationConnection("org", provider, options);
}

function systemOf(connection: Connection | OrgConnection): string | null | undefined {
  return "known_listing_id" in connection ? connection.known_listing_id : connection.data?.type;
}

/** Installations are listed only while they are connected. What must be connected again counts from then on. */
function isWorking(connection: Connection | OrgConnection): boolean {
  return (!("connected" in connection) || connection.connected) && !connection.should_reauthorize;
}

/** Tells an approval from an earlier one of the same workspace or account. */
function approvalOf(connection: Connection | OrgConnection): string {
  const time = "connected_at" in connection ? connection.connected_at : null;
  return `${connection.id} ${time ?? ("authorized_at" in connection ? connection.authorized_at : "")}`;
}
