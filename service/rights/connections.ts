import { type ConnectionSource, findConnectionSource } from "../connections/connection-source";
import { notFound } from "../contract/service-error";
import { type McpServerRecord, mcpServers } from "../records/mcp-servers";
import { type OrgConnectionRecord, orgConnections } from "../records/org-connections";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { checkIsAdmin } from "./admins";

/** Who added a server decides over it; over one for everyone, admins do too. */
export function canManageServer(person: Person, server: McpServerRecord): boolean {
  if (server.organization_id !== person.organization_id) return false;
  return server.creator_id === person.id || (server.shared_with_org && person.role === "admin");
}

export function canUseServer(person: Person, server: McpServerRecord): boolean {
  if (server.organization_id !== person.organization_id) return false;
  return server.creator_id === person.id || server.shared_with_org;
}

export function managedServerFor(store: Store, person: Person, id: string): McpServerRecord {
  const server = mcpServers(store).get(id);
  if (!server || !canManageServer(person, server)) throw notFound("MCP server");
  return server;
}

/** An account or server that a person connected themselves. Others don't learn that it exists. */
export function ownConnectionFor(store: Store, person: Person, id: string): ConnectionSource {
  const source = findConnectionSource(store, id);
  if (source?.ownerId !== person.id) throw notFound("Connection");
  return source;
}

/** Only what works with the owner's credentials alone, and isn't there for everyone already. */
export function isShareable(source: ConnectionSource): boolean {
  if (source.kind === "account") {
    const { setup } = source.connector;
    return setup.kind === "sign_in" && setup.data !== "native";
  }
  const { oauth, command, shared_with_org } = source.server;
  return !oauth && command === null && !shared_with_org;
}

/** An installation for the whole organisation. Members see it, and admins change it. */
export function orgConnectionFor(
  store: Store,
  person: Person,
  id: string,
  wanted: "read" | "change",
): OrgConnectionRecord {
  const found = orgConnections(store).get(id);
  if (found?.organization_id !== person.organization_id) throw notFound("Connection");
  if (wanted === "change") checkIsAdmin(person, "manage the organization's connections");
  return found;
}
