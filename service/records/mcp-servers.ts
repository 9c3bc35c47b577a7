import type { McpTool } from "@/api/types";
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
  /** What it said of itself when it was last asked. */
  readonly described: McpDescription | null;
}

export interface McpOauthClient {
  readonly client_id: string | null;
  readonly encrypted_client_secret: string | null;
  readonly authorization_endpoint: string | null;
  readonly token_endpoint: string | null;
  readonly scopes: string | null;
}

export interface McpDescription {
  readonly instructions: string | null;
  readonly tools: readonly McpTool[];
  /** When the list of tools last changed. */
  readonly tools_changed_at: string;
}

export const mcpServers = collection<McpServerRecord>("mcp-servers");

export const mcpServersOf = lookup(mcpServers, ({ organization_id }) => organization_id);
