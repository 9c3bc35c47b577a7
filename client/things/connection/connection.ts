import type { Connection, McpServer } from "@/api/types";
import { env } from "@/shared/env/page-env";

/**
 * How a connector is set up that isn't connected yet: not at all, through the address in its dialog, by a key, or in one
 * of the dialogs for MCP servers. What is connected opens its dialog too, to be reconnected or disconnected there.
 */
export type ConnectorKind = "disabled" | "details" | "api_key" | "datadog_mcp" | "custom_mcp";

/** Stands for the card of Claude Code among a grid's connections. */
export const claudeCodeGridItem = "_claude_code_";

const DATADOG = "datadog";
const CALENDARS: readonly string[] = ["google_calendar", "outlook_calendar"];

export function getConnectorKind(connection: Connection): ConnectorKind {
  const { connected, enabled, share, data, connect_redirect_url } = connection;
  if (connected || share) return "details";
  if (!enabled) return "disabled";
  if (data?.type === "api_key") return "api_key";
  if (data?.type !== "mcp") return "details";
  // Somebody's server stands already: what it lacks is a sign-in, not a second server.
  if (data.can_edit || data.can_delete) return "details";
  if ([connection.known_listing_id, data.mcp_server.listing_id].includes(DATADOG)) return "datadog_mcp";
  return connect_redirect_url ? "details" : "custom_mcp";
}

export function isCalendarConnection({ known_listing_id }: Connection): boolean {
  return CALENDARS.includes(known_listing_id ?? "");
}

/** Why a connector that is switched off can't be used. */
export function getDisabledText({ disabled_reason }: Pick<Connection, "disabled_reason">): string {
  return disabled_reason || "This connection is disabled.";
}

/** What a connection that must be connected again says of that. */
export function getReauthorizeText({ reauthorize_description }: Connection): string {
  return formatReauthorizeDescription(reauthorize_description) || "Needs reconnecting";
}

/** Markdown as one line of plain text, without the full stop of a single sentence. */
export function formatReauthorizeDescription(description: string | null | undefined): string {
  return (description ?? "")
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, "$1")
    .replace(/^[ \t]*(?:#{1,6}|[-*+>]|\d+\.)[ \t]+/gm, "")
    .replace(/[*`~]|(?<!\w)_|_(?!\w)/g, "")
    .replace(/\s+/g, " ")
    .trim()
    .replace(/^([^.]*)\.$/, "$1");
}

/** The name of a connector in links: `connect` in an address opens what has it. */
export function getConnectorLinkKey({ slug }: Connection): string {
  return slug;
}

/** An address that shows the connector to whoever opens it, each with their own accounts. */
export function buildConnectorLink(connection: Connection): string {
  const address = new URL("/customize/connectors", env.KORVEL_WEB_BASE_URL);
  address.searchParams.set("connect", getConnectorLinkKey(connection));
  return address.href;
}

/** The account whose calendars can be chosen. */
export function getCalendarAccountId(connection: Connection): string | null {
  return (connection.connected && isCalendarConnection(connection) && connection.id) || null;
}

export function getConnectionMcpServer({ data }: Connection): McpServer | null {
  return data?.type === "mcp" ? data.mcp_server : null;
}

/** Everyone in the organization uses the same server, set up by one of them. */
export function isConnectionSharedWithOrg(connection: Connection): boolean {
  return getConnectionMcpServer(connection)?.shared_with_org === true;
}

/** A connector that people know from the catalogue, and that goes for everyone when one person deletes it. */
export function isOrgWideConnector(connection: Connection): boolean {
  return isConnectionSharedWithOrg(connection) && Boolean(getConnectionMcpServer(connection)?.listing_id);
}

export function getConnectionSetupUserId(connection: Connection): string | null {
  return connection.connection_owner_id || getConnectionMcpServer(connection)?.creator_id || null;
}

/** Who has connected it, and who set it up. */
export function shownUserIds(connection: Connection): string[] {
  const setupUserId = getConnectionSetupUserId(connection);
  return [...(connection.connected_user_ids ?? []), ...(setupUserId ? [setupUserId] : [])];
}

/** A share is removed by its recipient, not disconnected: the account is its owner's. */
export function canDisconnectConnection({ connected, share, disconnect_url }: Connection): boolean {
  return connected && !share && Boolean(disconnect_url);
}

export function isReadOnlyConnection({ read_only }: Connection): boolean {
  return read_only === true;
}

/** The address behind a QR code, for services that are connected with a phone. */
export function getConnectQrInfo({ connect_qr_url }: Connection): { readonly url: string } | null {
  return connect_qr_url ? { url: connect_qr_url } : null;
}

/** Markdown that says what must be done outside before connecting works. */
export function getConnectionSetupHelp({ setup_help }: Connection): string | null {
  return setup_help || null;
}

/** How the outside service knows the person, as far as it tells. */
export function getConnectionAccountFields({ data, connected_account_label }: Connection): {
  readonly account?: string | undefined;
  readonly name?: string | undefined;
  readonly email?: string | undefined;
} {
  const user = data?.type === "native" ? data.user : null;
  const account = connected_account_label || undefined;
  // The label of many accounts is the name or the address: once is enough.
  const unlessSaid = (text: string | null | undefined) => (text && text !== account ? text : undefined);
  return { account, name: unlessSaid(user?.name), email: unlessSaid(user?.email) };
}

export function getConnectorBuiltBy({ built_by }: Connection): string | null {
  return built_by || null;
}

export function getConnectorTypeLabel({ data }: Connection): string {
  if (data?.type === "mcp") return "MCP server";
  return data?.type === "api_key" ? "API key" : "Integration";
}
