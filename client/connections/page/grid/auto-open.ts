import type { Connection } from "@/api/types";
import { getConnectorKind, getConnectorLinkKey } from "@/client/things/connection/connection";

/** A connector whose dialog a link opens. */
export interface AutoOpenRequest {
  readonly slug: string;
  /** Of its accounts, this one. */
  readonly connectionId?: string | undefined;
}

/** The connection that a link means: only those that are connected from their dialog open by themselves. */
export function findAutoOpened(
  connections: readonly Connection[],
  request: AutoOpenRequest | undefined,
): Connection | undefined {
  if (!request) return undefined;
  return connections.find(
    (connection) =>
      getConnectorLinkKey(connection) === request.slug &&
      (!request.connectionId || connection.id === request.connectionId) &&
      getConnectorKind(connection) === "details",
  );
}
