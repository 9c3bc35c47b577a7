import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../../context";
import { connectionAccounts } from "../../records/connection-accounts";
import { mcpServers } from "../../records/mcp-servers";
import { decrypt, encrypt } from "../../store/encryption";
import { type ConnectionSource, findConnectionSource } from "../connection-source";
import { type OauthGrant, refreshGrant } from "./oauth-client";
import { connectorProvider, serverProvider } from "./oauth-providers";

/** What a sign-in brought, as it is kept: unreadable, under the connection's id. */
interface SignInToken {
  readonly access_token: string;
  readonly refresh_token?: string | undefined;
  readonly expires_at?: number | undefined;
}

/** A request takes a moment, too. */
const MARGIN_MS = MINUTE_MS;

export function encryptToken(
  service: ServiceContext,
  connectionId: string,
  {
    access_token,
    refresh_token,
    expires_in,
  }: Pick<OauthGrant, "access_token" | "refresh_token" | "expires_in">,
): string {
  const expires_at = expires_in && service.clock.now() + expires_in * 1000;
  const token: SignInToken = { access_token, refresh_token, expires_at: expires_at || undefined };
  return encrypt(service, JSON.stringify(token), connectionId);
}

const renewing = new Map<string, Promise<string>>();

/** The token that opens a connection now. One that ran out is renewed first, if the provider lets it. */
export async function currentToken(
  service: ServiceContext,
  connectionId: string,
): Promise<string | undefined> {
  const source = findConnectionSource(service.store, connectionId);
  const encrypted = source && encryptedToken(source);
  if (!encrypted) return undefined;
  const token: SignInToken = JSON.parse(decrypt(service, encrypted, connectionId));
  const isOver = token.expires_at !== undefined && token.expires_at - MARGIN_MS < service.clock.now();
  if (!isOver || !token.refresh_token) return token.access_token;
  // Providers take each refresh token once: whoever needs it meanwhile waits for the same answer.
  const key = `${service.dataFolder} ${connectionId}`;
  const answer = renewing.get(key) ?? renew(service, source, token).finally(() => renewing.delete(key));
  renewing.set(key, answer);
  return answer;
}

async function renew(service: ServiceContext, source: ConnectionSource, token: SignInToken): Promise<string> {
  const provider =
    source.kind === "account"
      ? connectorProvider(service, source.connector.key)
      : serverProvider(service, source.server);
  const grant =
    provider && (await refreshGrant(service, source.organizationId, provider, token.refresh_token ?? ""));
  // The server will say that it is over.
  if (!grant) return token.access_token;
  const encrypted = encryptToken(service, source.id, { refresh_token: token.refresh_token, ...grant });
  if (source.kind === "account") {
    connectionAccounts(service.store).patch(source.id, { encrypted_credentials: encrypted });
  } else mcpServers(service.store).patch(source.id, { encrypted_token: encrypted });
  return grant.access_token;
}

function encryptedToken(source: ConnectionSource): string | null {
  if (source.kind === "server") return source.server.encrypted_token;
  return source.connector.setup.kind === "sign_in" ? source.account.encrypted_credentials : null;
}
