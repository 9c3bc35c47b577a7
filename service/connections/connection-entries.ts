import { accountsOf, type ConnectionAccount } from "../records/connection-accounts";
import { type ConnectionShareRecord, sharesWith } from "../records/connection-shares";
import { type McpServerRecord, mcpServersOf } from "../records/mcp-servers";
import type { Person } from "../records/people";
import { canUseServer } from "../rights/connections";
import type { Store } from "../store/store";
import { type Connector, connectors, findConnector } from "./catalogue";

/** One line of somebody's list of connectors. */
export type ConnectionEntry =
  | { readonly kind: "offer"; readonly id: string; readonly connector: Connector }
  | {
      readonly kind: "account";
      readonly id: string;
      readonly connector: Connector;
      readonly account: ConnectionAccount;
    }
  | {
      readonly kind: "server";
      readonly id: string;
      readonly connector: Connector | undefined;
      readonly server: McpServerRecord;
    }
  | { readonly kind: "share"; readonly id: string; readonly share: ConnectionShareRecord };

/** As many connectors are offered before people's own servers, and all others below them. */
const FIRST_OFFERS = 8;

/** What a person has or is offered: each connector with their accounts in its place, and among them their own servers. */
export function ownEntries(store: Store, person: Person): ConnectionEntry[] {
  const accounts = accountsOf(store, person.id);
  const servers = serversFor(store, person);
  const entriesOf = (connector: Connector): ConnectionEntry[] => {
    const mine = [
      ...accounts.filter((account) => account.connector_key === connector.key).map(accountEntry),
      ...servers.filter((server) => server.listing_id === connector.key).map(serverEntry),
    ].filter((entry) => entry !== undefined);
    return mine.length > 0 ? mine : [offerEntry(connector)];
  };
  return [
    ...connectors.slice(0, FIRST_OFFERS).flatMap(entriesOf),
    ...servers.filter((server) => !findConnector(server.listing_id)).map(serverEntry),
    ...connectors.slice(FIRST_OFFERS).flatMap(entriesOf),
  ];
}

/** What others share with a person; they may have added it or not. */
export function sharedEntries(store: Store, person: Person): ConnectionEntry[] {
  return sharesWith(store, person).map((share) => ({ kind: "share", id: share.id, share }));
}

export function offerEntry(connector: Connector): ConnectionEntry {
  return { kind: "offer", id: connector.key, connector };
}

export function accountEntry(account: ConnectionAccount): ConnectionEntry | undefined {
  const connector = findConnector(account.connector_key);
  return connector && { kind: "account", id: account.id, connector, account };
}

function serverEntry(server: McpServerRecord): ConnectionEntry {
  return { kind: "server", id: server.id, connector: findConnector(server.listing_id), server };
}

/** A person's own servers and those for everyone. */
export function serversFor(store: Store, person: Person): McpServerRecord[] {
  return mcpServersOf(store, person.organization_id).filter((server) => canUseServer(person, server));
}
