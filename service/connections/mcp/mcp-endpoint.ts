import type { ServiceContext } from "../../context";
import { sampleServerAddress } from "../../samples/sample-address";
import { decrypt } from "../../store/encryption";
import type { ConnectionSource } from "../connection-source";

/** Where a connection's MCP server answers, and the headers that it wants: never log or answer them. */
export interface McpEndpoint {
  readonly connectionId: string;
  readonly organizationId: string;
  readonly url: URL;
  readonly headers: Readonly<Record<string, string>>;
}

/** Nothing for connections without a remote MCP server. */
export function mcpEndpoint(service: ServiceContext, source: ConnectionSource): McpEndpoint | undefined {
  const common = { connectionId: source.id, organizationId: source.organizationId };
  if (source.kind === "account") {
    const { setup, key } = source.connector;
    if (setup.kind !== "sign_in" || setup.data !== "mcp") return undefined;
    return { ...common, url: new URL(sampleServerAddress(service, key)), headers: {} };
  }
  const { url, encrypted_headers, encrypted_env } = source.server;
  if (!url || !URL.canParse(url)) return undefined;
  const read = (text: string | null) => (text ? JSON.parse(decrypt(service, text, source.id)) : {});
  // Servers without a process of their own read their settings from headers of that name.
  return { ...common, url: new URL(url), headers: { ...read(encrypted_env), ...read(encrypted_headers) } };
}
