import type { ServiceContext } from "../../context";
import type { McpServerRecord } from "../../records/mcp-servers";
import { sampleOauthAddress } from "../../samples/sample-address";
import { decrypt } from "../../store/encryption";
import type { OauthProvider } from "./oauth-client";

/** Where people sign in to a connector's service. */
export function connectorProvider(service: ServiceContext, key: string): OauthProvider {
  const address = sampleOauthAddress(service, key);
  return {
    authorizationEndpoint: `${address}/authorize`,
    tokenEndpoint: `${address}/token`,
    clientId: "korvel",
  };
}

/** Where its creator signs in to a server, if everything that this takes is known. */
export function serverProvider(
  service: ServiceContext,
  { id, url, oauth }: McpServerRecord,
): OauthProvider | undefined {
  if (!oauth?.authorization_endpoint || !oauth.token_endpoint || !oauth.client_id) return undefined;
  const secret = oauth.encrypted_client_secret;
  return {
    authorizationEndpoint: oauth.authorization_endpoint,
    tokenEndpoint: oauth.token_endpoint,
    clientId: oauth.client_id,
    clientSecret: secret ? decrypt(service, secret, id) : undefined,
    scopes: oauth.scopes,
    resource: url,
  };
}
