import { createHash } from "node:crypto";
import { z } from "zod";
import type { ServiceContext } from "../../context";
import { newSecret } from "../../sessions/secrets";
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
  account: named
    .extend({ email: z.string().max(320).optional() })
    .optional()
    .catch(undefined),
  workspace: named.optional().catch(undefined),
});

export interface AuthorizationRequest {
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
    code_challenge: createHash("sha256").update(request.verifier).digest("base64url"),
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
export async function redeemCode(
  service: ServiceContext,
  organizationId: string,
  provider: OauthProvider,
  { code, verifier, redirectUri }: { code: string; verifier: string; redirectUri: string },
): Promise<OauthGrant | undefined> {
  const url = new URL(provider.tokenEndpoint);
  const form = new URLSearchParams({
    grant_type: "authorization_code",
    code,
    code_verifier: verifier,
    redirect_uri: redirectUri,
    client_id: provider.clientId,
    ...(provider.resource && { resource: provider.resource }),
    ...(provider.clientSecret && { client_secret: provider.clientSecret }),
  });
  try {
    const response = await typedFetch(
      service,
      organizationId,
      AbortSignal.timeout(PATIENCE_MS),
    )(url, {
      method: "POST",
      headers: { "content-type": "application/x-www-form-urlencoded", accept: "application/json" },
      body: form.toString(),
    });
    return response.ok ? grantSchema.safeParse(await response.json()).data : undefined;
  } catch (error) {
    // Its words could hold the code or the client's secret.
    console.error(
      `The token address at ${url.hostname} failed: ${error instanceof Error ? error.name : "unknown"}`,
    );
    return undefined;
  }
}
