import type { Connection } from "@/api/types";
import { getDisabledText } from "@/client/things/connection/connection";

/** An account in an outside service, whoever's it is in the list of connections. */
const SERVICE_ACCOUNT = "oauth_acc_";
/** Somebody's sign-in at an MCP server. */
const SERVER_ACCOUNT = "mcp_oat_";
const MCP_SERVER = "mcp_s_";

/** Whether the connection works with credentials that are this person's own to lend. */
export function isOwnerManagedConnection(
  { connected, id, data }: Connection,
  userId: string | undefined,
): boolean {
  if (!connected || !id || !userId) return false;
  if (data?.type === "pipedream") return id.startsWith(SERVICE_ACCOUNT);
  if (data?.type !== "mcp") return false;
  if (!id.startsWith(MCP_SERVER)) return id.startsWith(SERVER_ACCOUNT);
  const { creator_id, auth_type, protocol, shared_with_org } = data.mcp_server;
  return creator_id === userId && auth_type === "custom" && protocol !== "stdio" && !shared_with_org;
}

/** The id by which a person may share a connection; null when it isn't theirs to share. */
export function shareableConnectionId(connection: Connection, userId: string | undefined): string | null {
  return (isOwnerManagedConnection(connection, userId) && connection.id) || null;
}

/** A connection that can be shared: its id is known. */
export type ShareableConnection = Pick<Connection, "name" | "enabled" | "disabled_reason"> & {
  readonly id: string;
};

/** Why nobody further can use the connection; null while it is enabled. */
export function disabledReasonOf(connection: Pick<Connection, "enabled" | "disabled_reason">): string | null {
  return connection.enabled ? null : getDisabledText(connection);
}
