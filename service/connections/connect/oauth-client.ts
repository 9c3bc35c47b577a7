import { z } from "zod";
import type { ServiceContext } from "../../context";
import { digest, newSecret } from "../../sessions/secrets";
import { typedFetch } from "../typed-fetch";

/** Where an outside service lets people allow things, and as whom Korvel is known there. */
export interface OauthProvider {
  readonly authorizationEndpoint: string;
  readonly tokenEndpoint: string;
  readonly clientId: string;
  readonly clientSecret?: string | undefined;
  readonly scopes?: string | null;
  /** The server that the token is for, where one provider serves several. */
  readonly resource?: string | null;
}

/** What the provider gave: the token, and what it tells of the account. */
export type OauthGrant = z.output<typeof grantSchema>;

const PATIENCE_MS = 10_000;

const named = z.object({ name: z.string().max(200).optional(), url: z.string().max(2000).optional() });
const grantSchema = z.object({
  access_token: z.string().min(1),
  refresh_token: z.string().optional(),
  /** Seconds. */
  expires_in: z.coerce.number().positive().optional().catch(undefined),
  account: named
    .extend({ email: z.string().max(320).optional() })
    .optional()
    .catch(undefined),
  workspace: named.optional().catch(undefined),
});

interface AuthorizationRequest {
  readonly state: string;
  readonly redirectUri: string;
  readonly verifier: string;
  readonly loginHint: string | null;
}

/** The address at which somebody allows Korvel to use their account. */
export function authorizationAddress(provider: OauthProvider, request: AuthorizationRequest): string {
  const url = new URL(provider.authorizationEndpoint);
  const parameters = {
    response_type: "code",
    client_id: provider.clientId,
    redirect_uri: request.redirectUri,
    state: request.state,
    code_challenge: digest(request.verifier),
    code_challenge_method: "S256",
    ...(provider.scopes && { scope: provider.scopes }),
    ...(provider.resource && { resource: provider.resource }),
    ...(request.loginHint && { login_hint: request.loginHint }),
  };
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);
  return url.href;
}

export const newVerifier = newSecret;

/** Trades the code for a token. Nothing when the provider refuses it or doesn't answer in time. */
export function redeemCode(
  service: ServiceContext,
  organizationId: string,
  provider: OauthProvider,
  { code, verifier, redirectUri }: { code: string; verifier: string; redirectUri: string },
): Promise<OauthGrant | undefined> {
  return askForToken(service, organizationId, provider, {
    grant_type: "authorization_code",
    code,
    code_verifier: verifier,
    redirect_uri: redirectUri,
  });
}

/** Trades what came with a token for the next one. */
export function refreshGrant(
  service: ServiceContext,
  organizationId: string,
  provider: OauthProvider,
  refreshToken: string,
): Promise<OauthGrant | undefined> {
  const fields = { grant_type: "refresh_token", refresh_token: refreshToken };
  return askForToken(service, organizationId, provider, fields);
}

async function askForToken(
  service: ServiceContext,
  organizationId: string,
  { tokenEndpoint, clientId, clientSecret, resource }: OauthProvider,
  fields: Readonly<Record<string, string>>,
): Promise<OauthGrant | undefined> {
  const send = typedFetch(service, organizationId, AbortSignal.timeout(PATIENCE_MS));
  const form = new URLSearchParams({
    ...fields,
    client_id: clientId,
    ...(resource && { resource }),
    ...(clientSecret && { client_secret: clientSecret }),
  });
  try {
    const response = await send(tokenEndpoint, {
      method: "POST",
      headers: { "content-type": "application/x-www-form-urlencoded", accept: "application/json" },
      body: form.toString(),
    });
    return response.ok ? grantSchema.safeParse(await response.json()).data : undefined;
  } catch (error) {
    // Its words could hold the code or the client's secret, and the rest of the address a key.
    console.error(
      `${new URL(tokenEndpoint).origin} gave no token: ${error instanceof Error ? error.name : "unknown"}`,
    );
    return undefined;
  }
}
