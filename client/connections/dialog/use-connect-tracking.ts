import type { Connection } from "@/api/types";
import { useIntegrationConnection } from "@/client/things/connection/use-integration-connection";

/** The word under which connects of a connector are followed. Servers that people add aren't in the catalogue. */
export function connectedSystem({ known_listing_id, data }: Connection): string {
  return known_listing_id || data?.type || "unknown";
}

/** Follows a connection whose connect address somebody opens, so that its views change by themselves once that has ended. */
export function useConnectTracking(connection: Connection) {
  const { id, known_listing_id } = connection;
  const { startConnectionStatusPolling, isConnectionStatusPolling } = useIntegrationConnection(
    "user",
    connectedSystem(connection),
    known_listing_id ? undefined : { filter: (each) => each.id === id },
  );
  return { startTracking: startConnectionStatusPolling, isConnecting: isConnectionStatusPolling };
}
