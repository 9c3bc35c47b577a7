/*
 * Finds out where an MCP server has people sign in, and registers this service there as a client.
 * Discovery comes first, since registration needs the authorization server and the metadata that
 * it found. Both go through one fetch function, so a single limit of ten seconds covers them
 * together. A failure on the way, the time limit included, ends as undefined, just like a server
 * without a sign-in.
 */
import type { ServiceContext } from "../../context";
import type { McpOauthClient } from "../../records/mcp-servers";
import { encrypt } from "../../store/encryption";
import { checkTypedAddress, typedFetch } from "../typed-fetch";
import type { McpEndpoint } from "./mcp-endpoint";

const PATIENCE_MS = 10_000;

/** Asks a server that wants a sign-in where it happens, and makes Korvel known there. */
export async function findOauth(
  service: ServiceContext,
  { url, organizationId, connectionId }: McpEndpoint,
): Promise<McpOauthClient | undefined> {
  const fetchFn = typedFetch(service, organizationId, AbortSignal.timeout(PATIENCE_MS));
  try {
    const { discoverOAuthServerInfo, registerClient } = await import(
      "@modelcontextprotocol/sdk/client/auth.js"
    );
    const found = await discoverOAuthServerInfo(url, { fetchFn });
    const metadata = found.authorizationServerMetadata;
    // Without this endpoint there is no way here to get a client id, so no sign-in can be offered.
    if (!metadata?.registration_endpoint) return undefined;
    const { client_id, client_secret } = await registerClient(found.authorizationServerUrl, {
      metadata,
      fetchFn,
      clientMetadata: {
        client_name: "Korvel",
        // People open Korvel under either name of their machine.
        redirect_uris: ["localhost", "127.0.0.1"].map((host) => {
          return `http://${host}:${new URL(service.address).port}/integrations/mcp/callback`;
        }),
        grant_types: ["authorization_code", "refresh_token"],
        response_types: ["code"],
        token_endpoint_auth_method: "none",
      },
    });
    // A server may issue a secret although the registration asked for a client without one, so it
    // is kept if it comes. The two addresses were chosen by the other side and are checked before
    // anybody is sent there; if a check throws, the whole result is dropped.
    return {
      is_found: true,
      client_id,
      encrypted_client_secret: client_secret ? encrypt(service, client_secret, connectionId) : null,
      authorization_endpoint: checkTypedAddress(metadata.authorization_endpoint, "The sign-in's address"),
      token_endpoint: checkTypedAddress(metadata.token_endpoint, "The token's address"),
      scopes: found.resourceMetadata?.scopes_supported?.join(" ") ?? null,
    };
  } catch {
    // Such servers are common: they want a key, and say nothing of sign-ins.
    return undefined;
  }
}
