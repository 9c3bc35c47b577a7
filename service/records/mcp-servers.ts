import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";

/** A server that somebody added, for themselves or for everyone. */
export interface McpServerRecord extends StoredRecord {
  readonly organization_id: string;
  readonly creator_id: string;
  readonly created_at: string;
  readonly name: string;
  readonly description: string | null;
  /** The connector that it was added through. */
  readonly listing_id: string | null;
  /** Of a remote server; one that is started from a command has none. */
  readonly url: string | null;
  readonly command: string | null;
  readonly shared_with_org: boolean;
  /** Header or variable names with their values, as JSON made unreadable for this record's id. */
  readonly encrypted_headers: string | null;
  readonly encrypted_env: string | null;
  readonly oauth: McpOauthClient | null;
  /** What the sign-in at its OAuth2 provider brought. */
  readonly encrypted_token: string | null;
  /** Why it can't be used until somebody acts. */
  readonly trouble: string | null;
}

export interface McpOauthClient {
  /** Korvel got it from the provider by itself; nobody typed it. */
  readonly is_found: boolean;
  readonly client_id: string | null;
  readonly encrypted_client_secret: string | null;
  readonly authorization_endpoint: string | null;
  readonly token_endpoint: string | null;
  readonly scopes: string | null;
}

export const mcpServers = collection<McpServerRecord>("mcp-servers");

export const mcpServersOf = lookup(mcpServers, ({ organization_id }) => organization_id);
