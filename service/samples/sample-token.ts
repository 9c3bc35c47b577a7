import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { isSignedToken, signedToken } from "../files/signatures";

const YEARS_MS = 10 * 365 * 24 * HOUR_MS;

/** Opens one sample service, as the token of a real one would. */
export function sampleToken(service: ServiceContext, key: string, lifetimeMs = YEARS_MS): string {
  return signedToken(service, "sample", key, lifetimeMs);
}

export function isSampleToken(service: ServiceContext, key: string, token: string): boolean {
  return token.startsWith(`${key}.`) && isSignedToken(service, "sample", token);
}

/** A token for an hour, and what the next one is had for. */
export function sampleGrant(service: ServiceContext, key: string) {
  return {
    access_token: sampleToken(service, key, HOUR_MS),
    refresh_token: sampleToken(service, refreshKey(key)),
    token_type: "Bearer",
    expires_in: HOUR_MS / 1000,
  };
}

export function mayRefresh(service: ServiceContext, key: string, refreshToken: string): boolean {
  return isSampleToken(service, refreshKey(key), refreshToken);
}

function refreshKey(key: string): string {
  return `refresh-${key}`;
}
