import type { Connection } from "@/api/types";
import { useIntegrationConnection } from "@/client/connections/model/use-integration-connection";

/**
 * Follows a connection whose connect address somebody opens, so that its views change by themselves once that has
 * ended. Servers that people add aren't in the catalogue: they are found by their ids.
 */
export function useConnectTracking({ id, known_listing_id, data }: Connection) {
  const { startConnectionStatusPolling, isConnectionStatusPolling } = useIntegrationConnection(
    "user",
    known_listing_id || data?.type || "unknown",
    known_listing_id ? undefined : { filter: (connection) => connection.id === id },
  );
  return { startTracking: startConnectionStatusPolling, isConnecting: isConnectionStatusPolling };
}
