/*
 * Builds the answers that list connections for one reader: connectors on offer, the reader's
 * accounts, servers, and shares of other people's connections. connectionAnswer picks the builder
 * by the entry's kind, and the builders lay their own fields over what connectorAnswer gives for
 * the connector. The same connection can look different to two people, because rights decide about
 * addresses to sign in, edit rights and the details of a server. Stored credentials are left out,
 * or reduced to their names with masked values. Nothing here writes to the store.
 */
import type { ConnectFlow, Connection, McpServer } from "@/api/types";
import { MASKED_VALUE } from "@/shared/connections/masked-value";
import type { ServiceContext } from "../context";
import { accountsAt, type ConnectionAccount } from "../records/connection-accounts";
import { isGranted } from "../records/connection-shares";
import { connectorSetting } from "../records/connector-settings";
import type { McpServerRecord } from "../records/mcp-servers";
import { type Person, people, userAnswer } from "../records/people";
import { canManageServer } from "../rights/connections";
import { sampleServerAddress } from "../samples/sample-address";
import { decrypt } from "../store/encryption";
import { type Connector, findConnector } from "./catalogue";
import type { ConnectionEntry } from "./connection-entries";
import type { ConnectionSource } from "./connection-source";
import { sharedSource } from "./left-shares";

/** Who reads a list, and where: addresses lead back to the origin that the browser is signed in at. */
export interface Reader {
  readonly service: ServiceContext;
  readonly person: Person;
  readonly origin: string;
  /**
   * Goes unchanged into the connect addresses as a query parameter.
   */
  readonly flow: ConnectFlow;
}

export function connectionAnswer(reader: Reader, entry: ConnectionEntry): Connection {
  switch (entry.kind) {
    case "offer":
      return offerAnswer(reader, entry.connector);
    case "account":
      return accountAnswer(reader, entry.connector, entry.account);
    case "server":
      return serverAnswer(reader, entry.connector, entry.server);
    case "share":
      return shareAnswer(reader, entry);
  }
}

function offerAnswer(reader: Reader, connector: Connector): Connection {
  const { setup } = connector;
  const common = connectorAnswer(reader, connector);
  // A disabled connector is still listed, but without an address, in line with planConnect, which
  // would refuse the sign-in anyway.
  const address = setup.kind === "sign_in" && common.enabled ? connectAddress(reader, connector) : null;
  // The same address goes into just one of two fields: connect_qr_url for connectors with a code,
  // connect_redirect_url for the others.
  const hasCode = setup.kind === "sign_in" && setup.hasCode;
  return {
    ...common,
    id: null,
    connected: false,
    should_reauthorize: false,
    connect_redirect_url: hasCode ? null : address,
    connect_qr_url: hasCode ? address : null,
    data: connectorData(reader.service, connector, undefined),
  };
}

function accountAnswer(reader: Reader, connector: Connector, account: ConnectionAccount): Connection {
  // A record without the field counts as free of trouble. The default turns undefined into null,
  // which the strict comparisons below rely on.
  const { trouble = null } = account;
  const common = connectorAnswer(reader, connector);
  // An account in trouble still counts as connected. It gets an address to sign in again only if
  // its connector is enabled and uses a sign-in. That address carries the account's id, by which
  // storeAccount finds this record again instead of adding a second one.
  const canReconnect = trouble !== null && common.enabled && connector.setup.kind === "sign_in";
  return {
    ...common,
    id: account.id,
    connected: true,
    connected_at: account.connected_at,
    connected_account_label: account.label,
    connection_owner_id: account.user_id,
    should_reauthorize: trouble !== null,
    reauthorize_description: trouble,
    connect_redirect_url: canReconnect ? connectAddress(reader, connector, account.id) : null,
    disconnect_url: `${reader.origin}/api/connections/${account.id}/account`,
    data: connectorData(reader.service, connector, account),
  };
}

function serverAnswer(reader: Reader, connector: Connector | undefined, server: McpServerRecord): Connection {
  const isManaged = canManageServer(reader.person, server);
  // A server without OAuth needs no sign-in and counts as connected at once. One with OAuth counts
  // as connected from its first token on, even while it has trouble.
  const isConnected = server.oauth === null || server.encrypted_token !== null;
  const isOwn = server.creator_id === reader.person.id;
  // Only the creator is sent to sign in, since planServer refuses everyone else, including others
  // who may manage the server. For example, a server with OAuth but no token gives its creator an
  // address and other readers null.
  const needsSignIn = isOwn && server.oauth !== null && (!isConnected || server.trouble !== null);
  // The server's own name and description come after the connector's, so they win. A server that
  // belongs to no listed connector gets its id as slug.
  return {
    ...(connector
      ? connectorAnswer(reader, connector)
      : { slug: server.id, enabled: true, logo_url: null, built_by: null }),
    id: server.id,
    name: server.name,
    description: server.description ?? connector?.description ?? null,
    connected: isConnected,
    connected_at: isConnected ? server.created_at : null,
    connected_user_ids: [server.creator_id],
    connection_owner_id: server.creator_id,
    should_reauthorize: server.trouble !== null,
    reauthorize_description: server.trouble,
    connect_redirect_url: needsSignIn ? serverConnectAddress(reader, server) : null,
    delete_url: isManaged ? `${reader.origin}/api/mcp/servers/${server.id}` : null,
    data: {
      type: "mcp",
      mcp_server: mcpServerAnswer(reader.service, server, reader.person),
      can_edit: isManaged,
      can_delete: isManaged,
    },
  };
}

/** The owner's connection as others see it. Its id is the share's. */
function shareAnswer(
  reader: Reader,
  { share }: Extract<ConnectionEntry, { readonly kind: "share" }>,
): Connection {
  const { service, person } = reader;
  const source = sharedSource(service.store, share);
  const owner = people(service.store).get(share.owner_id);
  // For a share, connected means that this reader has installed it, not that the owner's
  // connection works. The latter is told by share.available.
  const isInstalled = share.installed_user_ids.includes(person.id);
  // The source may be undefined. The entry then still appears, with the connection's id as slug
  // and a general name, and isAvailable answers false. The fields after the connector's replace
  // its list of connected people and its recommendation, and data stays null, so nothing of the
  // owner's account or server is shown there.
  return {
    ...(source?.connector
      ? connectorAnswer(reader, source.connector)
      : { slug: share.connection_id, enabled: true, logo_url: null }),
    id: share.id,
    name: source?.name ?? "Connection",
    connected: isInstalled,
    connected_user_ids: [...share.installed_user_ids],
    connection_owner_id: share.owner_id,
    is_recommended: false,
    should_reauthorize: false,
    share: {
      owner: owner ? userAnswer(service, owner) : { id: share.owner_id },
      label: share.label,
      granted: isGranted(service.store, share, person),
      available: isAvailable(service, source),
    },
    data: null,
  };
}

/** Whether the owner's connection works: they are still there, and it needs nothing of them. */
export function isAvailable({ store }: ServiceContext, source: ConnectionSource | undefined): boolean {
  // The comparison with null is strict on purpose: a missing source gives undefined, which isn't
  // null, so it counts as unavailable and the owner is never looked up.
  return source?.trouble === null && people(store).get(source.ownerId)?.status === "active";
}

/** What is the same for everyone's entries of a connector. */
function connectorAnswer({ service, person }: Reader, connector: Connector) {
  const setting = connectorSetting(service.store, person.organization_id, connector.key);
  // One person can have several accounts at a connector, so ids may repeat here. The set below
  // drops the repeats: a, a, b becomes a, b.
  const users = accountsAt(service.store, person.organization_id, connector.key).map(
    ({ user_id }) => user_id,
  );
  return {
    slug: connector.key,
    name: connector.name,
    description: connector.description,
    ...logosOf(service, connector),
    known_listing_id: connector.key,
    enabled: setting.is_enabled,
    disabled_reason: setting.is_enabled ? null : disabledReason(connector.name, setting.disabled_reason),
    is_recommended: setting.is_recommended,
    connected_user_ids: [...new Set(users)],
    built_by: connector.builtBy ?? connector.name,
    setup_help: connector.help ?? null,
    read_only: connector.isReadOnly ?? false,
  };
}

/**
 * Shared with planConnect, so the list and a refused sign-in give the same words. The general
 * sentence stands in only for null or undefined.
 */
export function disabledReason(name: string, reason: string | null | undefined): string {
  return reason ?? `Your organization has disabled ${name}.`;
}

/**
 * Logos are served from the service's own address, unlike the connect and disconnect addresses,
 * which use the reader's origin.
 */
export function logosOf({ address }: ServiceContext, { logo, darkLogo }: Connector) {
  return {
    logo_url: logo ? `${address}/assets/${logo}` : null,
    logo_url_dark: darkLogo ? `${address}/assets/${darkLogo}` : null,
  };
}

/**
 * The account is undefined for a connector on offer. Then a native connector answers null for user
 * and workspace, and an MCP one gets an id made from its key, such as listing_linear for the key
 * linear. With an account, its id takes that place.
 */
function connectorData(
  service: ServiceContext,
  connector: Connector,
  account: ConnectionAccount | undefined,
): Connection["data"] {
  const { setup, key, name } = connector;
  switch (setup.kind) {
    case "api_key":
      return { type: "api_key", api_key: { key_type: setup.keyType } };
    case "form":
      return {
        type: "mcp",
        mcp_server: {
          id: `listing_${key}`,
          name,
          protocol: "streamable_http",
          auth_type: "custom",
          listing_id: key,
          ...logosOf(service, connector),
          ...listedServerAnswer(connector),
        },
        can_edit: false,
        can_delete: false,
      };
    case "sign_in":
      if (setup.data === "pipedream") return { type: "pipedream" };
      if (setup.data === "native") {
        return { type: "native", user: account?.account ?? null, workspace: account?.workspace ?? null };
      }
      return {
        type: "mcp",
        mcp_server: {
          id: account?.id ?? `listing_${key}`,
          name,
          url: sampleServerAddress(service, key),
          protocol: "streamable_http",
          auth_type: "oauth2",
          listing_id: key,
          ...logosOf(service, connector),
        },
        can_edit: false,
        can_delete: false,
      };
  }
}

/** What the form for a connector's server begins with. */
function listedServerAnswer(connector: Connector | undefined): Partial<McpServer> {
  if (connector?.setup.kind !== "form") return {};
  // Only the names of variables are known here, not their values. A connector that declares an
  // empty list still counts as configured by variables, since just undefined means that it has
  // none.
  const { url, urlTemplate, headersTemplate, variables, docsUrl } = connector.setup.server;
  return {
    url: url ?? null,
    docs_url: docsUrl ?? null,
    url_template: urlTemplate ?? null,
    custom_headers_template: headersTemplate ? { ...headersTemplate } : null,
    configured_by_env: variables !== undefined,
    custom_env: variables ? Object.fromEntries(variables.map((name) => [name, ""])) : null,
  };
}

export function mcpServerAnswer(service: ServiceContext, server: McpServerRecord, person: Person): McpServer {
  // Where is_found is set, all the custom OAuth fields below stay null and
  // has_custom_oauth_client_secret is false, though auth_type still says oauth2.
  const custom = server.oauth?.is_found ? null : server.oauth;
  const connector = findConnector(server.listing_id);
  const isManaged = canManageServer(person, server);
  // Decrypts only for people who may manage the server, with the server's id, and passes on the
  // names alone. Everyone else gets null, the same answer as when nothing is stored.
  const masked = (encrypted: string | null) =>
    isManaged && encrypted ? maskedValues(decrypt(service, encrypted, server.id)) : null;
  // The connector's form values come first, so what the server itself stores wins for shared
  // fields such as url and custom_env. The template and docs fields remain from the connector. The
  // client's secret isn't given even to managers, who learn only whether there is one.
  return {
    ...listedServerAnswer(connector),
    id: server.id,
    name: server.name,
    url: isManaged || !server.url ? server.url : withoutQuery(server.url),
    command: server.command,
    protocol: server.command === null ? "streamable_http" : "stdio",
    auth_type: server.oauth ? "oauth2" : "custom",
    logo_url: connector ? logosOf(service, connector).logo_url : null,
    description_custom: server.description,
    shared_with_org: server.shared_with_org,
    creator_id: server.creator_id,
    listing_id: server.listing_id,
    custom_headers: masked(server.encrypted_headers),
    custom_env: masked(server.encrypted_env),
    custom_oauth_client_id: (isManaged && custom?.client_id) || null,
    custom_oauth_authorization_endpoint: (isManaged && custom?.authorization_endpoint) || null,
    custom_oauth_token_endpoint: (isManaged && custom?.token_endpoint) || null,
    custom_oauth_scopes: (isManaged && custom?.scopes) || null,
    has_custom_oauth_client_secret: Boolean(custom?.encrypted_client_secret),
  };
}

/** Many servers take their key there. */
function withoutQuery(address: string): string {
  // Cuts at the first question mark or hash, whichever comes earlier: host/mcp?key=1#top becomes
  // host/mcp. The s flag lets the dot match line breaks too, so nothing after one survives.
  return address.replace(/[?#].*$/s, "");
}

function maskedValues(json: string): Record<string, string> {
  // The decrypted text has to be a JSON object. Its keys stay readable so that a form can show
  // which entries exist, while each value becomes the same mask.
  return Object.fromEntries(Object.keys(JSON.parse(json)).map((name) => [name, MASKED_VALUE]));
}

function connectAddress({ origin, flow, person }: Reader, { key }: Connector, connectionId?: string): string {
  // With type=user, readTarget takes this for somebody's own account. Without it, the same key
  // would be looked up among the installations for the whole organization.
  const query = new URLSearchParams({ type: "user", flow, user_id: person.id });
  if (connectionId) query.set("connection_id", connectionId);
  return `${origin}/integrations/${key}/connect?${query}`;
}

/**
 * The server's id is part of the path here, so no connection_id is needed. Holding the address
 * gives no rights: planServer checks the creator when the sign-in starts.
 */
export function serverConnectAddress({ origin, flow, person }: Reader, { id }: McpServerRecord): string {
  const query = new URLSearchParams({ flow, user_id: person.id });
  return `${origin}/integrations/mcp/${id}/connect?${query}`;
}
