import type { ApiError } from "@/api/types";
import type { Log } from "@/host/logging/log";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { Clock } from "@/shared/clock";
import type { FetchClient } from "@/shared/service-client/create-api-client";
import { codeChallengeOf, createCodeVerifier } from "./pkce";

export interface TokenExchangeOptions {
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly clock: Clock;
  readonly client: FetchClient;
  readonly onCodeChallenge: (challenge: string) => void;
}

/** Trades the one-time token that a sign-in in the browser brought for an access token. */
export async function exchangeAuthToken(
  code: string,
  { settings, log, clock, client, onCodeChallenge }: TokenExchangeOptions,
): Promise<{ accessToken: string; userId: string }> {
  const start = clock.now();
  log.info("Starting OAuth token exchange", { codeLength: code.length });
  const verifier = settings.getEncryptedStoreValue("codeVerifier");
  if (!verifier) {
    log.error("Code verifier missing from store during token exchange");
    throw new Error("Code verifier not found in store");
  }
  log.debug("Retrieved code verifier from store", { verifierLength: verifier.length });

  const { data, error } = await client.POST("/auth/exchange_token", {
    body: { token: code, code_verifier: verifier },
  });
  const duration = clock.now() - start;
  if (!data) {
    log.error("OAuth token exchange failed", { duration, error: withoutInput(error) });
    throw new Error(refusalText(error));
  }
  const { access_token: accessToken, user_id: userId } = data.data;
  log.info("OAuth token exchange completed successfully", {
    duration,
    hasAccessToken: Boolean(accessToken),
    accessTokenLength: accessToken.length,
    userId,
  });

  settings.deleteEncryptedStoreValue("codeVerifier");
  log.debug("Cleared old code verifier from store");
  onCodeChallenge(currentCodeChallenge(settings));
  log.debug("Generated new code challenge for next auth flow");
  return { accessToken, userId };
}

/** The challenge for the next login address. Its verifier waits in the store until an exchange uses it up. */
export function currentCodeChallenge(settings: SettingsStore): string {
  let verifier = settings.getEncryptedStoreValue("codeVerifier");
  if (!verifier) {
    verifier = createCodeVerifier();
    settings.setEncryptedStoreValue("codeVerifier", verifier);
  }
  return codeChallengeOf(verifier);
}

function refusalText(error: ApiError | undefined): string {
  const reason = Array.isArray(error?.detail) ? error.detail[0]?.msg : undefined;
  return reason ?? JSON.stringify(withoutInput(error));
}

/** A validation item quotes what was sent: here the token and its verifier. */
function withoutInput(error: ApiError | undefined): unknown {
  if (!Array.isArray(error?.detail)) return error;
  return { ...error, detail: error.detail.map(({ msg }) => ({ msg })) };
}
