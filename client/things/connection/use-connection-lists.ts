import { useQuery } from "@tanstack/react-query";
import type { Connection, OrgConnection, User } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { connectedConnectionsQuery, orgConnectionsQuery, userConnectionsQuery } from "./connection-queries";

const NOTHING: readonly never[] = [];

/** All connectors that the user is offered, and what the organization has installed. */
export function useAllConnections() {
  const user = useQuery(userConnectionsQuery);
  const org = useQuery(orgConnectionsQuery);
  const userConnections: readonly Connection[] = user.data?.data ?? NOTHING;
  const orgConnections: readonly OrgConnection[] = org.data?.data ?? NOTHING;
  return {
    userConnections,
    orgConnections,
    /** A service that both lists name is there once, as the user has it. */
    uniqueConnections: uniqueByName([...userConnections, ...orgConnections]),
    isLoading: user.isLoading || org.isLoading,
  };
}

function uniqueByName(connections: readonly (Connection | OrgConnection)[]) {
  const byName = new Map<string, Connection | OrgConnection>();
  for (const connection of connections) {
    const name = connection.name.toLowerCase();
    if (!byName.has(name)) byName.set(name, connection);
  }
  return [...byName.values()];
}

/** A connection that somebody else set up: for some people, or for the whole organization. */
export type SharedConnection =
  | { readonly via: "share"; readonly connection: Connection; readonly owner: User }
  | { readonly via: "org"; readonly connection: Connection; readonly ownerId: string };

/** What the user can work with, their own apart from others'. */
export function usePersonalConnections(): {
  readonly personalConnections: readonly Connection[];
  readonly sharedConnections: readonly SharedConnection[];
} {
  const { user } = useSession();
  const { data } = useQuery(connectedConnectionsQuery);
  return splitByOwner(data?.data ?? NOTHING, user?.id);
}

export function splitByOwner(connections: readonly Connection[], userId: string | undefined) {
  const personalConnections: Connection[] = [];
  const sharedConnections: SharedConnection[] = [];
  for (const connection of connections.toSorted((a, b) => a.name.localeCompare(b.name))) {
    const { share, connection_owner_id: ownerId } = connection;
    if (share) sharedConnections.push({ via: "share", connection, owner: share.owner });
    else if (ownerId && ownerId !== userId) sharedConnections.push({ via: "org", connection, ownerId });
    else personalConnections.push(connection);
  }
  return { personalConnections, sharedConnections };
}
