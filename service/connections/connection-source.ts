/*
 * Brings stored accounts and MCP servers into one shape, so that code which shares, restricts or
 * asks a connection can treat them alike. A lookup by id tries the accounts first, then the
 * servers, and hands the record it found to the matching builder. The builders look up the
 * connector in the catalogue at each call and keep nothing. `kind` tells which record a source
 * carries.
 */
import { type ConnectionAccount, connectionAccounts } from "../records/connection-accounts";
import { type McpServerRecord, mcpServers } from "../records/mcp-servers";
import type { Store } from "../store/store";
import { type Connector, findConnector } from "./catalogue";

/** What stands behind a connection's id, and may be shared: an account or a server. */
export type ConnectionSource = {
  readonly id: string;
  readonly ownerId: string;
  readonly organizationId: string;
  readonly name: string;
  /** What policies call it. */
  readonly systemKey: string;
  /**
   * Null while no trouble is noted. `describeServer` doesn't ask for an account that has a text
   * here.
   */
  readonly trouble: string | null;
} & (
  | { readonly kind: "account"; readonly account: ConnectionAccount; readonly connector: Connector }
  | {
      readonly kind: "server";
      readonly server: McpServerRecord;
      readonly connector: Connector | undefined;
    }
);

export function findConnectionSource(store: Store, id: string): ConnectionSource | undefined {
  const account = connectionAccounts(store).get(id);
  if (account) return accountSource(account);
  const server = mcpServers(store).get(id);
  return server && serverSource(server);
}

export function accountSource(account: ConnectionAccount): ConnectionSource | undefined {
  // An account whose connector isn't in the catalogue yields no source, and `sourcesOf` leaves it
  // out of its list.
  const connector = findConnector(account.connector_key);
  return (
    connector && {
      kind: "account",
      id: account.id,
      ownerId: account.user_id,
      organizationId: account.organization_id,
      name: connector.name,
      systemKey: connector.key,
      trouble: account.trouble ?? null,
      account,
      connector,
    }
  );
}

export function serverSource(server: McpServerRecord): ConnectionSource {
  // A server is a system by its own id, so two servers of one listing can be restricted apart,
  // while two accounts of one connector share its key.
  return {
    kind: "server",
    id: server.id,
    ownerId: server.creator_id,
    organizationId: server.organization_id,
    name: server.name,
    systemKey: server.id,
    trouble: server.trouble,
    server,
    connector: findConnector(server.listing_id),
  };
}
